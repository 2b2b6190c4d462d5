import dayjs from 'dayjs'
import type { DailyEvaluation, HireEvaluation, InternRecord, TraineeKind } from '../src/api/service/intern.ts'
import { chance, seedOf } from './chance.ts'
import { members } from './organisation.ts'
import { type Account, accounts } from './people.ts'
import { fileRefs } from './pictures.ts'
import { certificateNames, detailsOf } from './resumes.ts'
import { newId, table } from './store.ts'
import { departmentName } from './tasks.ts'
import { hoursAgo, timeText } from './time.ts'

export interface TraineeRow extends InternRecord {
  /** "1": has been taken on for good. */
  isHire?: string
}

const dayIn = (days: number) => timeText(days).slice(0, 10)

/** By departments, in the order of their ids: an intern's post and a consultant's. */
const posts: [code: string, intern: string, consultant: string][] = [
  ['AQ', '安全管理实习生', '消防技术顾问'], ['GC', '工程实习生', '机电技术顾问'], ['YY', '运营实习生', '商业运营顾问'],
  ['SH', '商户服务实习生', '商户关系顾问'],
]
export const positions = posts.flatMap(([code, intern, consultant]) =>
  [{ code: `${code}01`, value: intern }, { code: `${code}02`, value: consultant }])
/** All of a plaza work in the same town. */
const workPlaceFor = (dept: string) => String(1 + (Math.floor(Number(dept.slice(-3)) / 10 - 1) % 5) % 4)
/** What somebody in this post is: nothing for a post that is no trainee's. */
export function traineeKindIn(post: { positionName: string; positionType?: string }): TraineeKind | '' {
  if (post.positionType === '3') return '3'
  return posts.some(([, , consultant]) => consultant === post.positionName) ? '4' : ''
}
const positionFor = (dept: string, userType: TraineeKind) =>
  positions[(Number(dept.slice(-1)) - 1) % posts.length * 2 + Number(userType) - 3]!

const dutyNames = { 1: '在职', 4: '离职', 5: '已录用' }
interface Seed {
  userId: string
  userName: string
  userNo: string
  dept: string
  userType: TraineeKind
  /** Days since he came. */
  since: number
  duty?: keyof typeof dutyNames
}

function recordOf({ userId, userName, userNo, dept, userType, since, duty = 1 }: Seed): TraineeRow {
  const { code: position, value: positionName } = positionFor(dept, userType)
  const isIntern = userType === '3'
  const draw = (turn: number, most: number) => Math.floor(chance(seedOf(userId), turn) * most)
  // Interns come for half a year, consultants for as long or for years.
  const years = isIntern ? 0 : draw(3, 3)
  const end = dayjs(dayIn(-since)).add(years * 12 || 6, 'month').subtract(1, 'day')
  return {
    id: newId(), userName, userType, dutyStatus: String(duty), dutyStatusName: dutyNames[duty], dept,
    deptName: departmentName(dept), position, positionName, workPlace: workPlaceFor(dept),
    salary: isIntern ? 3 + draw(2, 3) : 12 + draw(2, 9), entryTime: dayIn(-since),
    // Who has gone, or was taken on, was a trainee until some days ago.
    expirationTime: duty === 1 ? end.format('YYYY-MM-DD') : dayIn(-6),
    expirationNum: years || 6, ...(!isIntern && { expirationUnit: years ? 2 : 1 }),
    weekAvgScore: 80 + draw(4, 18), middlePlatformId: userId, middlePlatformName: userName, middlePlatformNo: userNo,
    ...(duty === 5 && { isHire: '1' }),
  }
}

/** Among the members of the organisation: interns, consultants, and interns who have been taken on. */
function kindOf(at: number): Pick<Seed, 'userType' | 'duty'> | undefined {
  if (at % 9 === 4 && at < 40) return { userType: '3', duty: 5 }
  const userType = ({ 7: '3', 2: '4' } as const)[at % 9]
  return userType && { userType }
}

/** Those who have left are in no other list. */
const former: [name: string, dept: string, userType: TraineeKind][] = [
  ['孟繁星', '1602000000000000011', '3'], ['邵子涵', '1602000000000000022', '3'], ['俞振华', '1602000000000000022', '4'],
  ['柏文静', '1602000000000000033', '4'],
]

/** The reserve team: interns and consultants. The account comes first, then those whom the organisation marks. */
export const trainees = table((): TraineeRow[] => {
  const { userId, fullName, deptId } = accounts.find(({ account }) => account === 'trainee')!
  const { userNo } = members.find(member => member.userId === userId)!
  const own = {
    ...recordOf({ userId, userName: fullName, userNo, dept: deptId, userType: '3', since: 46 }), salary: 4,
    age: 22, highestEducationLevelName: '本科', school: '江城理工大学', specialities: '安全工程',
  }
  const seeds = members.flatMap((member, at): Seed[] => {
    const { userId, fullName: userName, userNo, deptId: dept } = member
    const kind = at < 12 || at === members.length - 1 ? undefined : kindOf(at)
    return kind ? [{ userId, userName, userNo, dept, since: 40 + (at * 7) % 60, ...kind }] : []
  })
  const left = former.map(([userName, dept, userType], at): Seed => ({
    userId: `left${at}`, userName, userNo: `NV9000${at}`, dept, userType, since: 90 + at * 9, duty: 4,
  }))
  return [own, ...[...seeds, ...left].map(recordOf)]
})

/** His candidacy, what he has brought along, and who looks after him; `at` tells trainees apart. */
export function arrived(
  trainee: TraineeRow, at: number, candidacy: Record<'refId' | 'jobId' | 'applyPostId', string>,
): TraineeRow {
  const { userType, salary } = trainee
  const { responsibility: _, ...details } = detailsOf(candidacy.refId)
  const age = trainee.age ?? (userType === '3' ? 21 + (at % 4) : details.age)
  return {
    ...details, ...(userType === '3' && { maritalStatus: '未婚' }), ...trainee, ...candidacy, age,
    birthDay: dayjs().subtract(age, 'year').subtract(at * 9, 'day').format('YYYY-MM-DD'),
    associationCertificate: certificateNames(details.associationCertificate), empNo: `S${String(2001 + at)}`,
    groupLeaderName: accounts[1]!.fullName, teamDeputyManagerName: accounts[0]!.fullName, subject: '801',
    internshipAgreement: at % 3 === 2 ? '' : fileRefs('document', '实习协议.pdf'),
    ...(userType === '4' && { cooperationUnit: '安捷消防维保有限公司', currentSalary: salary }),
  }
}

export const traineeOf = ({ userId }: Pick<Account, 'userId'>) =>
  trainees.find(({ middlePlatformId }) => middlePlatformId === userId)
/** A name finds longer ones, too. */
export const traineesBy = (
  { userName, dept, userType, position }: { userName: string; dept: string; userType?: string; position?: string },
) => trainees.filter(record =>
  record.userName.includes(userName) && (!dept || record.dept === dept) && (!position || record.position === position)
    && (!userType || record.userType === userType))
/** The last day on which he was one, or today. */
export const lastDayOf = ({ dutyStatus, expirationTime }: TraineeRow) =>
  (dutyStatus === '1' ? dayIn(0) : expirationTime!)

// ---- what is said of them --------------------------------------------------------------------------------

const praise = ['细致认真', '执行力强', '主动学习', '沟通顺畅', '吃苦耐劳']
const blame = ['沟通偏少', '经验不足', '时间观念']
/** Half of the others have been spoken of. */
const otherEvaluations = () => trainees.slice(1).flatMap(({ id: refId }, at): DailyEvaluation[] => (at % 2 ? [] : [{
  id: newId(), refId, strengthsLabels: [praise[at % 5], praise[(at + 2) % 5]].join(), strengths: '现场工作踏实，交办的事都有回音。',
  weaknessesLabels: at % 4 ? '' : blame[at % 3], weaknesses: '', otherAreas: at % 3 ? '' : '可以安排参加下一次应急演练。',
  createByName: accounts[1 + (at % 4) / 2]!.fullName, updateTime: hoursAgo(24 * (3 + at)),
}]))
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
    ...otherEvaluations(),
  ]
})
export const evaluationsOf = (refId: string) => evaluations.filter(evaluation => evaluation.refId === refId)

/** Who evaluates an intern for hiring is named as he comes. */
const evaluatorsOf = (internId: string): HireEvaluation[] => accounts.slice(0, 2).map(({ userId, fullName }) =>
  ({ id: newId(), internId, evalutionId: userId, evalutionName: fullName }))
/** Of those who have been taken on all have spoken. */
export const hireEvaluations = table((): HireEvaluation[] => trainees.filter(({ userType }) => userType === '3')
  .flatMap(({ id, isHire }, at) => evaluatorsOf(id).map((row, turn) => ({
    ...row,
    ...((isHire || (!turn && at % 2 === 0)) && {
      evalutionScore: 82 + (at * 5 + turn) % 14, hiringRecommendation: '建议录用，试用岗位为现场安全员。',
      evalutionTime: hoursAgo(24 * (2 + turn)),
    }),
  }))))
/** Somebody who has been taken on for a trainee's post. */
export function addTrainee(
  seed: Omit<Seed, 'duty'>, workPlace: string, candidacy: Parameters<typeof arrived>[2],
) {
  const trainee = arrived({ ...recordOf(seed), workPlace }, trainees.length, candidacy)
  trainees.push(trainee)
  if (seed.userType === '3') hireEvaluations.push(...evaluatorsOf(trainee.id))
}
export const hireEvaluationsOf = (id: string) => hireEvaluations.filter(({ internId }) => internId === id)

const labelsOf = (rows: DailyEvaluation[], key: 'strengthsLabels' | 'weaknessesLabels') =>
  [...new Set(rows.flatMap(row => (row[key] ?? '').split(',')).filter(Boolean))]
export const allLabels = () =>
  [...new Set([...labelsOf(evaluations, 'strengthsLabels'), ...labelsOf(evaluations, 'weaknessesLabels')])]

/** The record with what its evaluations add up to. */
export function evaluated(record: TraineeRow): TraineeRow {
  const own = evaluationsOf(record.id)
  const scores = hireEvaluationsOf(record.id).flatMap(({ evalutionScore }) =>
    (evalutionScore === undefined ? [] : [Number(evalutionScore)]))
  const text = (key: 'strengthsLabels' | 'weaknessesLabels') => labelsOf(own, key).join() || null
  return {
    ...record, strengthsLabels: text('strengthsLabels'), weaknessesLabels: text('weaknessesLabels'),
    dailyEvaluationCount: own.length,
    evalutionScore: scores.length ? Math.round(scores.reduce((sum, score) => sum + score, 0) / scores.length) : null,
  } as TraineeRow
}
