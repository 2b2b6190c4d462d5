import dayjs from 'dayjs'
import type {
  ApplyPost, Candidate, CandidateChange, Communication, Decision, EvaluationTag, InterviewNode, InterviewStart,
  NodeFeedback, RecruitPost, StageCounts, Talent,
} from '../src/api/service/recruit.ts'
import { nameOf } from './dictionaries.ts'
import { addMember, unitAbove, unitById } from './organisation.ts'
import { accounts, type Account } from './people.ts'
import { detailsOf } from './resumes.ts'
import { rightsOf } from './rights.ts'
import { refuse } from './service.ts'
import { staffFiles, workDetails, workPlaces } from './staff-files.ts'
import { newId, seeding, table } from './store.ts'
import { departmentName, safetyCentre } from './tasks.ts'
import { hoursAgo, timeText } from './time.ts'
import { addTrainee, traineeKindIn } from './trainees.ts'

/**
 * One road from a résumé to the first day: a talent applies for posts, an application moves through the stages "1" to
 * "6" or rests in the pool, and its last step makes a staff file.
 */

const day = (days: number) => timeText(days).slice(0, 10)

// ---- posts -------------------------------------------------------------------------------------------------

/** What is to be reached is seeded, all else is counted. */
export interface PostRow extends Omit<RecruitPost, keyof StageCounts> {
  id: string
  deptId: string
  unitId: string
  positionType: string
  recruitmentNum: number
  /** Of these, in the present month of recruitment. */
  monthlyNum: number
  status: string
}
const postSeeds: [name: string, deptId: string, kind: string, num: number, urgency: string, status: string][] = [
  ['安全主管', '1602000000000000011', '2', 3, '5', '3'], ['消防工程师', '1602000000000000012', '2', 4, '3', '3'],
  ['安全督查经理', safetyCentre, '2', 2, '5', '3'], ['商户运营专员', '1602000000000000023', '2', 3, '3', '3'],
  ['安全管理实习生', '1602000000000000011', '3', 6, '1', '3'], ['机电值班工程师', '1602000000000000022', '2', 2, '1', '3'],
  ['商户服务实习生', '1602000000000000034', '3', 3, '3', '3'], ['活动安保协调员', '1602000000000000033', '1', 2, '3', '3'],
  ['工程经理', '1602000000000000042', '2', 1, '3', '5'], ['客服主管', '1602000000000000044', '2', 1, '1', '6'],
  ['能源管理专员', '1602000000000000032', '2', 1, '3', '1'], ['夜班安全员', '1602000000000000041', '1', 2, '1', '8'],
]
const recruiters = () => accounts.slice(0, 3)
export const recruitPosts = table((): PostRow[] =>
  postSeeds.map(([positionName, deptId, positionType, recruitmentNum, urgencyLevel, status], at) => {
    const people = at % 4 === 0 ? recruiters() : [recruiters()[at % 2]!]
    return {
      id: newId(), positionName, deptId, deptName: departmentName(deptId), unitId: unitById(deptId)!.parentId,
      unitName: unitAbove(deptId, 1)?.name ?? '集团总部', positionType, recruitmentNum,
      monthlyNum: Math.ceil(recruitmentNum / 2),
      recruitmentTypeName: positionType === '3' ? '校园招聘' : '社会招聘', location: workPlaces[at % 4]!.workPlace,
      urgencyLevel,
      publiashedTime: `${day(-40 - at)} 09:00:00`, recruitmentEndTime: at % 3 === 2 ? '' : day(40 + at),
      commencementDate: at % 3 === 1 ? '' : day(55 + at),
      recruitingPersonnel: people.map(({ userId }) => userId).join(','),
      recruitingPersonnelName: people.map(({ fullName }) => fullName).join(','), status,
      lightStatus: ({ 5: 3, 6: 4, 8: 4 }[status] ?? (urgencyLevel === '5' ? 1 : 2)),
    }
  }))
const postById = (id: string) => recruitPosts.find(post => post.id === id)!

// ---- talents and their applications ------------------------------------------------------------------------

export interface Application extends Partial<Candidate> {
  /** That of the interview; decisions name `applyPostId`. */
  id: string
  applyPostId: string
  talentId: string
  jobId: string
  /** "2" to "6" a stage, "1", "7", "8" and "11" the pool, "12": has joined. */
  interviewStatus: string
  /** The last stage that it has reached. */
  currentStage: string
  joinedOn?: string
}
export interface TalentRow extends Talent {
  createTime: string
}
const joined = '12'
export const isJoined = ({ interviewStatus }: Application) => interviewStatus === joined
const isInterview = (status: string) => ['2', '3', '4', '5'].includes(status)

const names = [
  '沈知远', '顾清和', '陆文博', '江晓彤', '许嘉宁', '韩立诚', '苏婉仪', '程子昂', '方若琳', '唐景行', '叶书瑶', '秦浩宇', '白雨桐', '邱明哲',
  '崔雅琴', '龚思齐', '万欣怡', '钟子豪', '尹秋月', '段承泽', '贺兰心', '欧阳静姝', '毛俊杰', '安语晨', '司徒嘉懿', '卢建平', '温如玉', '范德彪', '石敏',
]
/** Status, the stage reached, and for those who wait for their first day the entry step. */
const places: [status: string, reached: string, step?: string][] = [
  ['2', '2'], ['2', '2'], ['2', '2'], ['2', '2'], ['3', '3'], ['3', '3'], ['3', '3'], ['4', '4'], ['4', '4'],
  ['5', '5'], ['5', '5'],
  ['6', '6', '0'], ['6', '6', '0'], ['6', '6', '1'], ['6', '6', '2'], ['6', '6', '3'], ['6', '6', '4'],
  ['7', '3'], ['7', '1'], ['7', '5'], ['11', '5'], ['11', '4'], ['8', '2'], ['8', '3'], ['1', '1'], ['1', '1'],
  [joined, '6', '3'], [joined, '6', '3'], [joined, '6', '3'],
]
export const talents = table((): TalentRow[] => names.map((userName, at) => {
  const id = newId()
  const [status] = places[at]!
  return {
    ...detailsOf(id), id, refId: id, userName, isCloseContact: ['7', '11'].includes(status) && at % 2 ? 1 : 0,
    currentSalary: `${8 + (at % 9)}K`, expectSalary: `${10 + (at % 9)}K`, suggestedPosition: at % 2 ? '安全主管' : '',
    createByName: '周明远',
    updateByName: '周明远', createTime: timeText(-at),
  }
}))

const [admin, manager] = accounts as [Account, Account]
const entrySteps = ['salary', 'sign', 'offer', 'report'] as const
const entryDictionaries = {
  salary: 'rw_negotiate_salary', sign: 'rw_signature_leader', offer: 'rw_send_offer', report: 'rw_report_followup',
}
const passedValues = { salary: '2', sign: '1', offer: '1', report: '2' }
/** The first of them was taken up so many days ago. */
function entryFields(step: string, isOver = false, daysAgo = 8): Partial<Candidate> {
  const last = Math.min(Number(step), 3)
  const fields = entrySteps.slice(0, last + 1).map((key, at) => {
    const value = at < last || isOver ? passedValues[key] : { salary: '1', sign: '0', offer: '0', report: '1' }[key]
    return {
      [`${key}Status`]: value, [`${key}StatusName`]: nameOf(entryDictionaries[key], value),
      [`${key}Time`]: day(at * 2 - daysAgo).replaceAll('-', '/'),
    }
  })
  return Object.assign({ pendingEmploymentStage: step }, ...fields) as Partial<Candidate>
}

const reviewers = { firstTrialUser: manager.userId, firstTrialUserName: manager.fullName }
const interviewers = (user: Account) => ({ firstInterviewUser: user.userId, firstInterviewUserName: user.fullName })

export const applications = table((): Application[] => talents.map((talent, at): Application => {
  const [interviewStatus, currentStage, step] = places[at]!
  const { workPlace, workPlaceKey } = workPlaces[at % 4]!
  const isOffered = step !== undefined
  return {
    id: newId(), applyPostId: newId(), talentId: talent.id, jobId: recruitPosts[at % 8]!.id, interviewStatus,
    currentStage,
    // One has no place of work yet.
    ...(at === 1 ? { workPlace: '', workPlaceKey: '' } : { workPlace, workPlaceKey }), ...reviewers,
    ...interviewers(manager),
    firstInterviewType: String(1 + (at % 3)), firstInterviewTime: `${day(2)} 09:45`,
    finalInterviewType: String(1 + (at % 3)),
    finalInterviewTime: `${day(3)} 14:00`,
    ...(isOffered && {
      ...entryFields(step, interviewStatus === joined), probationarySalary: 10 + (at % 4),
      regularSalary: 12 + (at % 4), housingSubsidies: at % 3,
      plannedRegistrationDate: day(12), delayReportTime: step === '4' ? day(30) : '',
    }),
    ...(interviewStatus === joined && { joinedOn: day(-3 - (at % 5) * 9) }),
  }
}))

/** Whoever has joined is a colleague, with a staff file or, in a trainee's post, with an archive. */
function welcome(application: Application) {
  const { createTime: _, id: refId, ...talent } = talents.find(({ id }) => id === application.talentId)!
  const { id: jobId, deptId, deptName, positionName, positionType, location } = postById(application.jobId)
  const { applyPostId, joinedOn } = application
  const workPlace = application.workPlaceKey || workPlaces.find(place => place.workPlace === location)!.workPlaceKey
  const { userName, tel: mobile = '' } = talent
  const { userId, userNo, unitId } = addMember({ fullName: userName, mobile, deptId, positionName })
  const userType = traineeKindIn({ positionName, positionType })
  if (userType) {
    return addTrainee(
      { userId, userName, userNo, dept: deptId, userType, since: dayjs(day(0)).diff(joinedOn, 'day') },
      workPlace, { refId, jobId, applyPostId },
    )
  }
  staffFiles.unshift({
    ...talent, ...workDetails(900 + applications.indexOf(application), joinedOn), id: userId, refId, applyPostId,
    userId, userNo, deptId, deptName, positionName, dutyStatus: '1', workPlace,
    userUnit: unitById(unitId)?.name, birthDay: dayjs().subtract(talent.age ?? 0, 'year').format('YYYY-MM-DD'),
    currentSalary: application.probationarySalary ?? 0, housingSubsidies: application.housingSubsidies,
  })
}
seeding(() => applications.filter(isJoined).forEach(welcome))

/** That of a person on which his place in the pool depends: the one that moved last stands first. */
export const currentOf = (talentId: string) => applications.find(application => application.talentId === talentId)
function found<Row>(row: Row | undefined): Row {
  if (!row) throw refuse('候选人不存在或已移除')
  return row
}
export const applicationBy = (id: string) =>
  found(applications.find(application => [application.id, application.applyPostId].includes(id)) ?? currentOf(id))

// ---- what the user may do ----------------------------------------------------------------------------------

/** "6" and "11" both stand for the key reserve, "9" for another place of work. */
const codesAt: Record<string, string | undefined> = {
  2: '1,7,8,9', 3: '1,2,7,8,9', 4: '1,2,7,8,9', 5: '1,2,6,7,8,9,11', 6: '6,7,8,9,11',
}
function codesFor({ account }: Account, { interviewStatus }: Application) {
  const decides = account === 'admin' || (account === 'manager' && ['2', '3'].includes(interviewStatus))
  return decides ? codesAt[interviewStatus] ?? '' : ''
}

const poolRights: Record<string, string | undefined> = {
  6: 'external_talent_pool_interview', 7: 'external_talent_pool_reserve', 11: 'external_talent_pool_reserve',
  8: 'external_talent_pool_eliminate',
}
function demandStep(user: Account, application: Application, operate: string) {
  const { interviewStatus } = application
  // In the pipeline "6" is no step but a code for the key reserve.
  const isOffered = operate !== '6' && codesFor(user, application).split(',').includes(operate)
  const isOpen = operate !== '6' || interviewStatus === '11'
  const mayInPool = isOpen && rightsOf(user).includes(poolRights[operate] ?? 'none')
  if (isJoined(application) || !(isOffered || mayInPool)) throw refuse('您没有该操作的权限')
}

// ---- opinions ----------------------------------------------------------------------------------------------

export interface NodeRow extends InterviewNode {
  applyPostId: string
  nodeId: string
  nodeFeedbackList: NodeFeedback[]
}
const nodeOf = (
  { applyPostId }: Application, nodeId: string, { userId, fullName }: Account, interviewResult: string,
  feedbackContent: string, interviewTime = hoursAgo(),
): NodeRow => ({
  id: newId(), applyPostId, nodeId, nodeName: nameOf('rw_interview_status', nodeId), interviewResult, interviewTime,
  nodeFeedbackList: feedbackContent
    ? [{
      id: newId(), nodeId, feedbackType: 1, interviewUserId: userId, interviewUserName: fullName, interviewResult,
      feedbackContent,
    }]
    : [],
})
const opinions: Record<string, string> = {
  2: '履历与岗位要求吻合，建议安排初试。', 3: '现场问题回答清楚，动手能力强。', 4: '综合条件符合，同意进入终试。', 5: '价值观契合，建议录用。',
}
/** The newest first; the last one was held so many days ago. */
export const interviewsFor = (application: Application, daysAgo = 7) =>
  Object.entries(opinions).filter(([stage]) => stage < application.currentStage).reverse()
    .map(([stage, text]) =>
      nodeOf(application, stage, stage < '4' ? manager : admin, '1', text, timeText(Number(stage) - 5 - daysAgo)))
export const nodes = table((): NodeRow[] => applications.flatMap(application => interviewsFor(application)))
export const nodesOf = (applyPostId: string) => nodes.filter(node => node.applyPostId === applyPostId)
const latest = ({ applyPostId }: Application, stage: string) =>
  nodesOf(applyPostId).find(({ nodeId }) => nodeId === stage)?.nodeFeedbackList
const textOf = (feedback: NodeFeedback[] = []) => feedback.map(({ feedbackContent }) => feedbackContent).join('；')

export function correctOpinion(user: Account, id: string, feedbackContent: string) {
  const opinion = nodes.flatMap(({ nodeFeedbackList }) => nodeFeedbackList).find(one => one.id === id)
  if (opinion?.interviewUserId !== user.userId) throw refuse('只能修改本人的评价')
  opinion.feedbackContent = feedbackContent
}

// ---- as the app reads them ---------------------------------------------------------------------------------

export function candidateOf(application: Application, user: Account): Candidate {
  const { talentId: refId, jobId, joinedOn: _, ...record } = application
  const { userName, age, highestEducationLevelName, specialities, school, currentSalary, expectSalary, createByName } =
    talents.find(({ id }) => id === refId)!
  const { deptName, positionName: interviewPositionName } = postById(jobId)
  const feedback = latest(application, '3')
  return {
    ...record, refId, userName, age, highestEducationLevelName, specialities, school, currentSalary, expectSalary,
    createByName, deptName,
    interviewPositionName, approvalButton: codesFor(user, application),
    firstTrialEval: textOf(latest(application, '2')),
    firstInterviewEval: feedback?.length ? JSON.stringify(feedback) : '',
  }
}
export function talentOf(talent: TalentRow): Talent {
  const { applyPostId, jobId, interviewStatus, workPlace } = currentOf(talent.id)!
  const { positionName, positionType, deptName } = postById(jobId)
  return {
    ...talent, applyPostId, interviewStatus, interviewStatusName: nameOf('rw_interview_status', interviewStatus),
    positionName, positionType,
    deptName, workPlace,
  }
}
export const applyPostOf = (
  { applyPostId: id, talentId: refId, jobId, currentStage, interviewStatus }: Application,
): ApplyPost => {
  const { positionName, deptName, positionType, recruitmentTypeName } = postById(jobId)
  return {
    id, refId, positionName, deptName, jobId, recruitmentType: positionType, recruitmentTypeName, currentStage,
    currentStageName: nameOf('rw_interview_status', currentStage), interviewStatus,
  }
}

// ---- what happens to them ----------------------------------------------------------------------------------

/** Goes to the head of its lists. */
function move(application: Application, changes: Partial<Application>) {
  Object.assign(application, changes)
  applications.splice(applications.indexOf(application), 1)
  applications.unshift(application)
}

export function decide(user: Account, { applyPostId, operate, eval: text }: Decision) {
  const application = applicationBy(applyPostId)
  demandStep(user, application, operate)
  const { interviewStatus: stage } = application
  if (isInterview(stage) || text) nodes.unshift(nodeOf(application, stage, user, operate, text))
  const to = { 1: String(Number(stage) + 1), 2: String(Number(stage) - 1) }[operate] ?? operate
  move(application, {
    interviewStatus: to, revertedEvaluation: operate === '2' ? text : '',
    // Who leaves for the pool may be invited again where he stood, and to no more than the last interview.
    currentStage: Number(to) < 7 ? to : stage === '6' ? '5' : application.currentStage,
    ...(to === '6' && entryFields('0', false, 0)),
  })
}

export function changeCandidate(user: Account, { id, ...changes }: CandidateChange) {
  const application = applicationBy(id)
  if (!codesFor(user, application)) throw refuse('您没有该操作的权限')
  if (changes.reportStatus !== '4') return Object.assign(application, changes, 'pendingEmploymentStage' in changes && {
    pendingEmploymentStage: String(changes.pendingEmploymentStage),
  })
  if (changes.reportContent !== '已报到') throw refuse('请确认候选人已报到')
  move(application, { ...changes, interviewStatus: joined, joinedOn: day(0) })
  welcome(application)
}

export function startInterview(user: Account, start: InterviewStart) {
  if (!rightsOf(user).includes('external_talent_pool_interview')) throw refuse('您没有发起面试的权限')
  const application = applicationBy(start.applyPostId)
  const {
    interviewStatus: stage, firstInterviewUser, firstInterviewUserName, firstInterviewType, firstInterviewTime,
  } = start
  if (!isInterview(stage) || stage < application.currentStage) throw refuse('不能从该阶段发起面试')
  move(application, {
    interviewStatus: stage, currentStage: stage,
    ...(stage === '2' && { firstTrialUser: firstInterviewUser, firstTrialUserName: firstInterviewUserName }),
    ...(stage === '3' && { firstInterviewUser, firstInterviewUserName, firstInterviewType, firstInterviewTime }),
    ...(stage === '5' && { finalInterviewType: firstInterviewType, finalInterviewTime: firstInterviewTime }),
  })
}

export function adjustPost(talentId: string, jobId: string) {
  const application = applicationBy(talentId)
  if (application.jobId === jobId) throw refuse('该候选人已在此岗位')
  application.jobId = found(recruitPosts.find(({ id }) => id === jobId)).id
}

// ---- what is noted about them ------------------------------------------------------------------------------

type OfTalent<Row> = Row & { refId: string }
export const tags = table((): OfTalent<EvaluationTag>[] => talents.flatMap(({ id: refId }, at) => (at % 3 ? [] : [{
  id: newId(), refId, label: '做事踏实，适合现场管理岗位', createByName: '林晓岚', updateTime: timeText(-at - 1),
}])))
export const communications = table((): OfTalent<Communication>[] => talents
  .filter(({ isCloseContact }) => isCloseContact).map(({ id: refId }, at) => ({
    id: newId(), refId, intentLevel: 3 - (at % 3), communicationTime: timeText(-at * 3 - 2), recorderName: '周明远',
    content: '对岗位感兴趣，年后可以到岗，希望了解住房补贴政策。',
  })))
