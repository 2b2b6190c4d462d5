import type { DailyEvaluation, InternRecord } from '../src/api/service/intern.ts'
import { type Account, accounts } from './people.ts'
import { newId, table } from './store.ts'
import { hoursAgo, timeText } from './time.ts'

/** Since when the first trainee has been here, in days. */
const entryDays = 46

/** The reserve team: interns and consultants. */
export const trainees = table((): InternRecord[] => {
  const { userId, fullName, deptId, deptName } = accounts.find(({ account }) => account === 'trainee')!
  return [{
    id: newId(), userName: fullName, userType: '3', dutyStatus: '1', dutyStatusName: '在职', dept: deptId, deptName,
    position: 'AQ01', positionName: '安全管理实习生', age: 22, highestEducationLevelName: '本科', school: '江城理工大学',
    specialities: '安全工程', salary: 4, entryTime: timeText(-entryDays).slice(0, 10), expirationNum: 6,
    expirationTime: timeText(180 - entryDays).slice(0, 10), middlePlatformId: userId, middlePlatformName: fullName,
  }]
})
export const traineeOf = ({ userId }: Pick<Account, 'userId'>) =>
  trainees.find(({ middlePlatformId }) => middlePlatformId === userId)

export const evaluations = table((): DailyEvaluation[] => {
  const refId = trainees[0]!.id
  return [
    {
      id: newId(), refId, strengthsLabels: '细致认真,主动学习', strengths: '巡检记录完整，能独立完成消防泵房的点位核对。',
      weaknessesLabels: '沟通偏少', weaknesses: '发现问题后可以更早告诉现场的同事。', otherAreas: '建议下月跟随一次联动测试。',
      createByName: '林晓岚', updateTime: hoursAgo(24 * 5),
    },
    {
      id: newId(), refId, strengthsLabels: '执行力强', strengths: '三天内完成了地下车库42处标识的核对。',
      createByName: '陈大勇', updateTime: hoursAgo(24 * 19),
    },
  ]
})
export const evaluationsOf = (refId: string) => evaluations.filter(evaluation => evaluation.refId === refId)
