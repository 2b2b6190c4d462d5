/*
 * Keeps the log of shift handovers of each plaza and tells who is on duty on a day. Rows are
 * seeded once per plaza for past days, then handOver appends open ones and receive closes them.
 * Both state and names are worked out only when a row is read, so a row holds ids and an empty
 * receivedTime means that nobody has taken over yet.
 */
import dayjs from 'dayjs'
import type { Handover } from '../src/api/service/mechatronics.ts'
import { shiftNames, shiftsOf } from './duty.ts'
import { type Member, memberById, membersBelow, plazas } from './organisation.ts'
import type { Account } from './people.ts'
import { refuse } from './service.ts'
import { newId, table } from './store.ts'
import { timeText } from './time.ts'

/** Who has a shift on this day, "YYYY-MM-DD". */
export const onDuty = (plazaId: string, day: string) => membersBelow(plazaId).flatMap((member): [Member, string][] => {
  // shiftsOf works by month and its result is keyed by day, so "2026-03-09" asks for "2026-03" and
  // then picks that day. A day without shifts gives an empty list.
  const shifts = shiftsOf(member.userId, day.slice(0, 7))[day] ?? []
  return shifts.flatMap(({ dutyTypeName }) => (dutyTypeName ? [[member, dutyTypeName]] : []))
})
export const shiftTypes = Object.entries(shiftNames)
  .map(([shiftType, shiftName]) => ({ shiftType, shiftName: shiftName ?? '' }))

interface Row {
  id: string
  plazaId: string
  shiftType: string
  /** "YYYYMMDDHHmmss". */
  time: string
  by: string
  receivedTime: string
  receivedBy: string
  content: string
  alarm: string
  remark: string
  comments: Handover['comments']
}
const contents = [
  '冷源系统运行正常，2#冷却水泵盘根轻微渗水，已通知维保明日处理；请接班人员每两小时巡视一次并记录。', '各系统运行正常，无遗留事项。',
  '高压配电室照明已修复，配电室门禁卡交接两张。',
]

/** From the start of last month to yesterday, one to three a day; now and then one was never received. */
function seedRows(): Row[] {
  // Today is not counted. On 10 March of a common year the start is 1 February and days is 28 + 9
  // = 37, so the last offset, 36, is 9 March.
  const start = dayjs().subtract(1, 'month').startOf('month')
  const days = dayjs().startOf('day').diff(start, 'day')
  return plazas().flatMap(({ id: plazaId }, plaza) => {
    const staff = membersBelow(plazaId)
    return Array.from({ length: days }, (_, at) => at).flatMap(at =>
      Array.from({ length: 1 + ((at + plaza) % 3) }, (_, turn): Row => {
        // Turns start at 8, 14 and 20 o'clock, moved by 0 to 49 minutes. Day offset 9 gives 63 %
        // 50 = 13, so its first turn is at 08:13.
        const time = start.add(at, 'day').add(8 + turn * 6, 'hour').add((at * 7) % 50, 'minute')
        const isReceived = at % 11 !== 5 || turn > 0
        // The receiver is the next in staff after the giver, wrapping round at the end. A plaza
        // needs at least one member, or the lookup of userId fails.
        return {
          id: newId(), plazaId, shiftType: turn % 2 ? '2' : '1', time: time.format('YYYYMMDDHHmmss'),
          by: staff[(at + turn) % staff.length]!.userId,
          receivedTime: isReceived ? time.add(12, 'minute').format('YYYYMMDDHHmmss') : '',
          receivedBy: isReceived ? staff[(at + turn + 1) % staff.length]!.userId : '',
          content: contents[(at + turn) % contents.length]!, alarm: (at + turn) % 3 ? '' : '3#排污泵通讯中断，已复位。',
          remark: at % 4 ? '' : '对讲机一台送修。',
          comments: at % 6 === 2 ? [{
            personName: '林晓岚', commentTime: time.add(2, 'hour').format('YYYY-MM-DD HH:mm:ss'),
            commentDetail: '渗水点请拍照留存。',
          }] : [],
        }
      }))
  })
}
const rows = table(seedRows)

const nameOf = (userId: string) => memberById(userId)?.fullName ?? ''
/**
 * The state follows from receivedTime alone, so no separate flag can disagree with it.
 */
const recordOf = (row: Row): Handover => ({
  handoverShiftId: row.id, handoverState: row.receivedTime ? '1' : '0', shiftName: shiftNames[row.shiftType] ?? '',
  handoverTime: row.time, handoverPersonName: nameOf(row.by), recipientTime: row.receivedTime,
  recipientName: nameOf(row.receivedBy), handoverContent: row.content, handoverAlarm: row.alarm, remark: row.remark,
  comments: row.comments,
})
/** The latest first. The bounds have two digits more than the times. */
export const handoversOf = (plazaId: string, from: string, to: string) => rows
  .filter(row => row.plazaId === plazaId && row.time >= from.slice(0, 14) && row.time <= to.slice(0, 14))
  .sort((one, other) => other.time.localeCompare(one.time)).map(recordOf)

/**
 * Digits only, to match the seeded times: handoversOf compares and sorts times as strings, which
 * is right only while they share one fixed width.
 */
const now = () => timeText().replace(/\D/g, '')
export interface Written {
  shiftType?: string
  handoverContent: string
  handoverAlarm: string
  remark: string
}
/**
 * The row starts with both receiver fields empty, which is what lets receive accept it later.
 */
export function handOver({ userId }: Account, plazaId: string, written: Written) {
  rows.push({
    id: newId(), plazaId, shiftType: written.shiftType ?? '', time: now(), by: userId, receivedTime: '', receivedBy: '',
    content: written.handoverContent, alarm: written.handoverAlarm, remark: written.remark, comments: [],
  })
}
/**
 * The plaza must match as well as the id, so a handover cannot be taken over from another plaza. A
 * second attempt is refused before anything is written, and the first receiver stays.
 */
export function receive({ userId }: Account, plazaId: string, id: string) {
  const row = rows.find(one => one.id === id && one.plazaId === plazaId)
  if (!row) throw refuse('该交接班记录不存在')
  if (row.receivedTime) throw refuse(`该班次已由${nameOf(row.receivedBy)}接班`)
  Object.assign(row, { receivedTime: now(), receivedBy: userId })
}
