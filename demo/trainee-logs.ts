import dayjs from 'dayjs'
import type { InternLog, LogTexts } from '../src/api/service/intern.ts'
import type { Account } from './people.ts'
import { refuse } from './service.ts'
import { newId, table } from './store.ts'
import { hoursAgo, timeText } from './time.ts'
import { trainees } from './trainees.ts'

export interface LogRow extends InternLog {
  userId: string
}

const texts: [string, string, string][] = [
  ['完成B1层消防泵房点位核对，共18处', '整理点位台账', '跟随林经理参加防火卷帘测试'],
  ['参加防火卷帘测试，记录3樘未一次到底', '汇总测试数据', '协助商户服务部核对餐饮后厨名单'],
  ['核对餐饮后厨名单42家，补齐联系人6家', '制作后厨检查表', '到三层复核排烟管道清洗情况'],
]
const weekDays = [...'日一二三四五六'].map(name => `星期${name}`)

/** A row for each day since somebody joined, written or not; the newest first. Yesterday's was forgotten. */
export const traineeLogs = table((): LogRow[] => trainees.flatMap(record => {
  const days = Math.max(0, dayjs(timeText().slice(0, 10)).diff(dayjs(record.entryTime), 'day'))
  const userId = record.middlePlatformId ?? record.id
  return Array.from({ length: days + 1 }, (_, back): LogRow => {
    const fillTime = timeText(-back).slice(0, 10)
    const week = weekDays[dayjs(fillTime).day()]
    const { userName, deptName, positionName } = record
    const row = { id: newId(), userId, userName, deptName, positionName, week, fillTime }
    const isWritten = back > 1 && ![0, 6].includes(dayjs(fillTime).day()) && back % 9 !== 5
    if (!isWritten) return { ...row, fillStatus: '0' }
    const [content1, content2, content3] = texts[back % texts.length]!
    const isLate = back % 9 === 7
    return {
      ...row, fillStatus: '1', content1, content2, content3, ...(isLate && { isComplement: '2' }),
      createTime: `${timeText(isLate ? 1 - back : -back).slice(0, 10)} 17:4${back % 10}:20`,
    }
  })
}))

const dayAgo = (days: number) => timeText(-days).slice(0, 10)
export const logsOf = ({ userId }: Pick<Account, 'userId'>) => traineeLogs.filter(row => row.userId === userId)
/** A day that began since the start has its row as soon as somebody asks. */
export function logOn(user: Account, back: 0 | 1) {
  const fillTime = dayAgo(back)
  const found = logsOf(user).find(row => row.fillTime === fillTime)
  if (found || !trainees.some(({ middlePlatformId }) => middlePlatformId === user.userId)) return found
  const row: LogRow = {
    id: newId(), userId: user.userId, userName: user.fullName, fillTime, fillStatus: '0',
    week: weekDays[dayjs(fillTime).day()],
  }
  traineeLogs.unshift(row)
  return row
}

const keep = (row: LogRow, { content1, content2, content3 }: LogTexts, more: Partial<LogRow> = {}) =>
  void Object.assign(row, { content1, content2, content3, fillStatus: '1', ...more })

export function writeLog(user: Account, { id, ...body }: LogTexts & { id?: string }, back: 0 | 1) {
  if (id) {
    const row = logsOf(user).find(one => one.id === id)
    if (!row) throw refuse('日志不存在')
    return keep(row, body, { createTime: row.createTime ?? hoursAgo() })
  }
  const row = logOn(user, back)
  if (!row) throw refuse('您不是预备队成员，无需填写日志')
  if (row.fillStatus === '1') throw refuse(back ? '昨日日志已经填报，无需补填' : '今日日志已经填报，请在列表中编辑')
  keep(row, body, { createTime: hoursAgo(), ...(back && { isComplement: '2' }) })
}
