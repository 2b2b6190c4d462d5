/*
 * Maps recruitment and staff records to typed POST calls under one service path, from approved
 * posts through interviews and entry steps to staff files. The interfaces describe what is sent
 * and answered, and `recruitApi` binds them to operation names through four small builders. `ask`
 * is the base: `page` and `entries` only narrow its argument and reply types, while `byId` wraps a
 * bare id in an object. Nothing is cached or converted here, so joined ids, JSON texts and numbers
 * that may be strings reach the caller as they come.
 */
import { postJson } from '@/api/http'
import type { PageQuery, PageReply } from '@/api/types'

/** One unit's posts: those approved and those that are filled. */
export interface EstablishmentRow {
  /**
   * The counts fall into approved, actual and part-time groups, each with its own number of empty
   * posts. Those vacancies are fields of the reply; nothing here derives them from the other two
   * numbers.
   */
  unitName: string
  establishmentPostNum: number
  establishmentIncumbentsNum: number
  establishmentEmptyNum: number
  actualNum: number
  actualIncumbentsNum: number
  /** "After": once those who wait have joined or left. */
  actualIncumbentsAfterNum: number
  actualEmptyNum: number
  actualEmptyAfterNum: number
  actualPendingNum: number
  actualAwaitingTransferNum: number
  partTimeNum: number
  partTimeIncumbentsNum: number
  partTimeEmptyNum: number
}

/** How many candidates stand at each stage and entry step. */
export interface StageCounts {
  /**
   * Both `PostOverview` and `RecruitPost` inherit these as required numbers, so a stage added here
   * is expected in both replies. The last four match the steps that `EntryKey` calls salary, sign,
   * offer and report, under different names.
   */
  resumeFirstTrial: number
  firstTrial: number
  resumeFinalTrial: number
  finalTrial: number
  salaryNegotiation: number
  signature: number
  sendOffer: number
  followReport: number
}
/**
 * Fetched as one whole list by `getPostOverviewList`, with every count required. `RecruitPost`
 * comes in pages instead and leaves its own `recruitmentNum` optional, so code shared by the two
 * has to allow for a missing number.
 */
export interface PostOverview extends StageCounts {
  id: string
  unitName: string
  postNum: number
  recruitmentNum: number
  finishRecruit: number
  stopRecruit: number
}
export interface RecruitPost extends StageCounts {
  id: string
  lightStatus?: string | number
  positionName: string
  unitName?: string
  deptName?: string
  /** "1" part-time, "2" full-time, "3" interns. */
  positionType?: string
  recruitmentTypeName?: string
  location?: string
  /**
   * This and the totals further down are optional, unlike the stage counts. Give them a default
   * before reckoning: with `recruitmentNum` absent and 2 employed, `undefined - 2` is NaN rather
   * than a number of open places.
   */
  recruitmentNum?: number
  urgencyLevel?: string | number
  /** When the recruitment began; spelt as the service spells it. */
  publiashedTime?: string
  recruitmentEndTime?: string
  commencementDate?: string
  /** Joined by commas. */
  recruitingPersonnel?: string
  recruitingPersonnelName?: string
  alreadyEmployed?: number
  reserve?: number
  eliminate?: number
  status?: string
}
/**
 * `getPostDetailPage` takes this as a `Partial`, so a condition that is not set can be left out
 * altogether. The talent and staff filters are not loosened in this way and need every field.
 */
export interface PostFilter {
  positionName: string
  urgencyLevel: string
  recruitingPersonnelName: string
  status: string
}

/** What somebody said of a candidate at one stage. */
export interface NodeFeedback {
  id: string
  /** The stage. */
  nodeId?: string
  /** "1" an opinion, "2" files, "4" an opinion with the role of who gave it. */
  feedbackType?: string | number
  interviewUserId?: string
  interviewUserName?: string
  interviewResult?: string
  feedbackContent?: string
}

/** The four steps between an offer and the first day, each with a value, its name and a date. */
export type EntryKey = 'salary' | 'sign' | 'offer' | 'report'
/**
 * The template key joins each step with each suffix: 4 steps times 3 suffixes give 12 optional
 * strings, such as `salaryStatus`, `salaryStatusName` and `salaryTime`. A new member of `EntryKey`
 * therefore adds three fields to `Candidate` and, through it, to `CandidateChange`.
 */
export type EntrySteps = Partial<Record<`${EntryKey}${'Status' | 'StatusName' | 'Time'}`, string>>

/** One person's application to one post. */
export interface Candidate extends EntrySteps {
  id: string
  refId?: string
  applyPostId: string
  /** Codes of what the user may do now, joined by commas. */
  approvalButton?: string
  interviewStatus?: string
  currentStage?: string
  userName: string
  age?: number
  highestEducationLevelName?: string
  specialities?: string
  school?: string
  currentSalary?: string | number
  expectSalary?: string | number
  deptName?: string
  interviewPositionName?: string
  createByName?: string
  workPlace?: string
  workPlaceKey?: string
  /** People stand as ids and names, each joined by commas. */
  firstTrialUser?: string
  firstTrialUserName?: string
  firstInterviewUser?: string
  firstInterviewUserName?: string
  screeningEvaluation?: string
  firstTrialEval?: string
  /** JSON text of a list of opinions, or plain text. */
  firstInterviewEval?: string
  revertedEvaluation?: string
  firstInterviewType?: string | number
  firstInterviewTime?: string
  finalInterviewType?: string | number
  finalInterviewTime?: string
  pendingEmploymentStage?: string | number
  /** In thousands. */
  probationarySalary?: number
  regularSalary?: number
  housingSubsidies?: number
  plannedRegistrationDate?: string
  delayReportTime?: string
}
/** What `updateInterviewInfo` changes. */
export type CandidateChange = { id: string } & Partial<Omit<Candidate, 'id'>> & {
  /**
   * These two exist only on the change. `Candidate` does not declare them, so what is sent here
   * cannot be read back from a candidate without extending that type.
   */
  reportUser?: string
  reportContent?: string
}
/**
 * All three are required, so a decision without a remark still has to carry `eval` as a string.
 * The reply is typed `unknown`: compare it with `true`, since another truthy answer does not mean
 * success.
 */
export interface Decision {
  applyPostId: string
  operate: string
  eval: string
}
/** Either the talent or the interview that an opinion belongs to. */
export interface FeedbackKey {
  /**
   * Both ids are required strings although an opinion belongs to one or the other, so a caller
   * must pass something for the one that does not apply. Saving and reading a cached opinion take
   * the same three-part key; `getFeedbackList` leaves out `etpId`.
   */
  etpId: string
  interviewId: string
  nodeId: string
}
/**
 * Key and name travel together: `getWorkPlaceList` offers such pairs, and `updateWorkPlace` sends
 * one back with the id of the record. Take both from the same entry, or the name shown will not
 * match its key.
 */
export interface WorkPlace {
  workPlaceKey: string
  workPlace: string
}

/** Somebody's résumé, in whatever part of the pipeline or the pool he stands. */
export interface Talent {
  id: string
  refId?: string
  applyPostId?: string
  userName: string
  interviewStatus?: string
  interviewStatusName?: string
  dutyStatus?: string
  positionName?: string
  deptName?: string
  positionType?: string
  workPlace?: string
  age?: number
  highestEducationLevel?: string
  highestEducationLevelName?: string
  maritalStatus?: string
  specialities?: string
  school?: string
  height?: number
  weight?: number
  healthIndex?: number | string
  isCloseContact?: string | number
  suggestedPosition?: string
  currentSalary?: string | number
  expectSalary?: string | number
  homeAddress?: string
  hometown?: string
  tel?: string
  certificate?: string
  /** Ids, joined by commas. */
  associationCertificate?: string
  personalStrengths?: string
  projectPerformance?: string
  /** JSON texts of lists of files. */
  resume?: string
  responsibility?: string
  createByName?: string
  updateByName?: string
}
/**
 * Every condition is a required string, even the bounds for age, height and weight, which are
 * numbers on `Talent`. A form can thus bind its inputs directly, but must keep a string in those
 * left blank.
 */
export interface TalentFilter {
  userName: string
  dept: string
  positionName: string
  positionType: string
  school: string
  highestEducationLevel: string
  specialities: string
  certificate: string
  startAge: string
  endAge: string
  startHeight: string
  endHeight: string
  startWeight: string
  endWeight: string
  isCloseContact: string
}
/**
 * Both fields admit only the literal 'desc', so ascending order cannot be asked for without
 * widening this type. A variable inferred as plain `string` is rejected too; it needs the literal
 * type.
 */
export interface Sorted {
  sortOrder: 'desc'
  sortType: 'desc'
}
/**
 * `queryTalentPoolTotal` answers a `Partial` of this, so any count may be missing and needs a
 * fallback before it is shown or added up.
 */
export interface TalentCounts {
  keyReservedTalent: number
  reserveTotal: number
  awaitingOnboardTotal: number
  interview: number
  resumeScreeningTotal: number
  eliminatedTotal: number
  allTotal: number
}

/**
 * Read through `entries`, which nests the key: `{ params: { refId } }`. Its job id and recruitment
 * type recur as optional fields of `InterviewStart`, under the same names.
 */
export interface ApplyPost {
  id: string
  refId: string
  positionName: string
  deptName?: string
  jobId?: string
  recruitmentType?: string
  recruitmentTypeName?: string
  currentStage?: string
  currentStageName?: string
  interviewStatus?: string
}
export interface Education {
  id: string
  schoolName?: string
  qualification?: string
  professionalName?: string
  enrollmentTime?: string
  graduationDate?: string
}
export interface FamilyMember {
  id: string
  relation?: string
  name?: string
  unit?: string
  jobName?: string
}
export interface WorkHistory {
  id: string
  unitName?: string
  jobName?: string
  entryTime?: string
  resignationTime?: string
}
export interface EvaluationTag {
  id: string
  label?: string
  createByName?: string
  updateTime?: string
}
/**
 * Even `id` is optional here, so an empty object fits the type. Test the single fields, not just
 * whether a reply came, before showing a delay.
 */
export interface ArrivalDelay {
  id?: string
  plannedRegistrationDate?: string
  delayReportTime?: string
  updateByName?: string
  delayReportReason?: string
}
/**
 * Two calls give these nodes, with differently shaped queries: by post the id lies at the top, `{
 * applyPostId }`, by talent it is nested, `{ params: { talentId } }`. The `id` of an entry in
 * `nodeFeedbackList`, not that of the node, is what `updateFeedback` needs.
 */
export interface InterviewNode {
  id: string
  nodeName?: string
  interviewResult?: string
  interviewTime?: string
  nodeFeedbackList?: NodeFeedback[]
}
/**
 * `listCommunications` takes `{ refId }` at the top level, unlike the lists built with `entries`,
 * which put it inside `params`.
 */
export interface Communication {
  id: string
  intentLevel?: string | number
  communicationTime?: string
  content?: string
  recorderName?: string
}

/** An interview as it is begun; who, how and when are named alike at every stage. */
export interface InterviewStart {
  /**
   * `saveInitInterView` also requires `interviewEntrance: '1'`, which is not declared here, so the
   * caller adds it when sending.
   */
  applyPostId: string
  interviewStatus: string
  interviewStatusName: string
  firstInterviewUser: string
  firstInterviewUserName: string
  firstInterviewType: string
  firstInterviewTypeName: string
  firstInterviewTime: string
  jobId?: string
  recruitmentType?: string
  recruitmentTypeName?: string
}

/** What is kept about somebody who works here. Lists carry the first part of it. */
export interface StaffFile {
  id: string
  refId?: string
  applyPostId?: string
  userName: string
  dutyStatus?: string
  dutyStatusName?: string
  positionName?: string
  deptName?: string
  workPlace?: string
  age?: number
  highestEducationLevel?: string
  highestEducationLevelName?: string
  maritalStatus?: string
  specialities?: string
  school?: string
  currentSalary?: string | number
  housingSubsidies?: number
  entryTime?: string
  compensationAgreement?: string
  beijinZhuhai?: string
  userId?: string
  userNo?: string
  expirationNum?: number
  expirationUnit?: string | number
  indefiniteTerm?: number | string
  salaryMethod?: string | number
  salaryEntityA?: string
  salaryEntityB?: string
  entityASalary?: number
  entityBSalary?: number
  partTimePosts?: { deptName: string; positionName: string }[]
  recruitmentProjectPerformances?: ProjectEntry[]
  personalStrengths?: string
  resume?: string
  responsibility?: string
  /**
   * Lets further details be read without declaring them, but as `unknown`, so they must be
   * narrowed before use. The price is that a misspelt field name also compiles and yields
   * `unknown` instead of an error.
   */
  [detail: string]: unknown
}
/**
 * The duty status is no part of this filter; `queryStaffFileList` demands it beside these fields
 * and the sort order, all within the same params.
 */
export interface StaffFilter {
  userName: string
  dept: string
  positionName: string
  workPlace: string
  highestEducationLevel: string
  specialities: string
  label: string
  homeAddress: string
  hometown: string
}
export interface ProjectEntry {
  id: string
  projectName?: string
  role?: string
  startTime?: string
  endTime?: string
  performance?: string
}
/**
 * Looked up by `userNo`, not by the id of the staff file, and answered inside an optional
 * `records`. `expirationUnit` is a string here but may be a number on `StaffFile`, so bring both
 * to one type before comparing them strictly.
 */
export interface Contract {
  id?: string
  /** The id of a contract subject. */
  subject?: string
  effectiveDate?: string
  contractEndDate?: string
  indefiniteTerm?: number | string
  expirationNum?: number
  expirationUnit?: string
  contractAttachment?: string
}
/**
 * With `lastCurrentSalary` 12 and `currentSalary` 15 the rise is 15 - 12 = 3, that is 3000. Either
 * may arrive as a string, and then `+` would join the digits instead of adding: "12" + 3 gives
 * "123".
 */
export interface SalaryAdjustment {
  id: string
  promotionTime?: string
  /** In thousands: after and before. */
  currentSalary?: number | string
  lastCurrentSalary?: number | string
  createByName?: string
  createByAccount?: string
  createTime?: string
  adjustmentReason?: string
}

const recruit = '/api/jpaas-task/task/core/recruit'
/**
 * The function given to `postJson` makes the request data from the call's arguments. Only the
 * first one is used, and a call without any sends `{}` instead of `undefined`; an `Args` tuple
 * with a second member would compile, but that member would be dropped.
 */
const ask = <Reply, Args extends unknown[] = []>(name: string) =>
  postJson<Reply, Args>(`${recruit}/${name}`, (...args) => args[0] ?? {})
/**
 * Callers pass the bare id and the object is built here: `getStaffFile('42')` sends `{ id: '42'
 * }`. `queryContract` does the same by hand because its key is `userNo`.
 */
const byId = <Reply>(name: string) => postJson<Reply, [id: string]>(`${recruit}/${name}`, id => ({ id }))
const page = <Row, Params>(name: string) => ask<PageReply<Row>, [query: PageQuery<Params>]>(name)
/** The entries of a résumé, or of a staff file. */
const entries = <Row>(name: string) => ask<Row[], [query: { params: { refId: string } }]>(name)

/** From an open post to the first day, and the files of those who work here. */
export const recruitApi = {
  getStagePendingCount: ask<Record<string, number | undefined>>('getStagePendingCount'),
  getEstablishmentList: ask<EstablishmentRow[]>('getEstablishmentList'),
  getPostOverviewList: ask<PostOverview[]>('getPostOverviewList'),
  getRecruitPost: byId<{ reviewCriteria?: string }>('getRecruitPost'),
  getPostDetailPage: page<RecruitPost, Partial<PostFilter>>('getPostDetailPage'),

  getInterviewPage: page<Candidate, { interviewStatus: string }>('getInterviewPage'),
  getPendingEmploymentPage: page<Candidate, { pendingEmploymentStage: string }>('getPendingEmploymentPage'),
  getWorkPlaceList: ask<WorkPlace[]>('getWorkPlaceList'),
  updateWorkPlace: ask<unknown, [change: { id: string } & WorkPlace]>('updateWorkPlace'),
  updateInterviewInfo: ask<unknown, [change: CandidateChange]>('updateInterviewInfo'),
  /** Only `true` says that it is done. */
  operateApplyPost: ask<unknown, [decision: Decision]>('operateApplyPost'),
  getFeedbackList: ask<NodeFeedback[], [key: Omit<FeedbackKey, 'etpId'>]>('getFeedbackList'),
  saveFeedbackCache: ask<unknown, [opinion: FeedbackKey & { feedbackContent: string }]>('saveFeedbackCache'),
  getFeedbackCache: ask<{ feedbackContent?: string } | undefined, [key: FeedbackKey]>('getFeedbackCache'),

  getTalentPoolDetail: byId<Talent>('getTalentPoolDetail'),
  listApplyPosts: entries<ApplyPost>('listApplyPosts'),
  listTalentDepts: ask<{ refId: string; deptName: string }[],
    [query: { params: { talentId: string } }]>('listTalentDepts'),
  listCertificates: ask<{ id: string; certificate: string }[]>('listCertificates'),
  listEducations: entries<Education>('listEducations'),
  listFamilies: entries<FamilyMember>('listFamilies'),
  listWorkHistories: entries<WorkHistory>('listWorkHistories'),
  listEvaluationTags: entries<EvaluationTag>('listEvaluationTags'),
  getArrivalDelay: byId<ArrivalDelay>('getArrivalDelay'),
  listInterviewsByApplyPost: ask<InterviewNode[], [query: { applyPostId: string }]>('listInterviewsByApplyPost'),
  listInterviewsByTalent: ask<InterviewNode[],
    [query: { params: { talentId: string } }]>('listInterviewsByTalent'),
  updateFeedback: ask<unknown,
    [opinion: Pick<NodeFeedback, 'id' | 'feedbackType' | 'feedbackContent'>]>('updateFeedback'),
  addEvaluationTag: ask<unknown, [tag: { refId: string; label: string; reportStatus: string }]>('addEvaluationTag'),
  listCommunications: ask<Communication[], [query: { refId: string }]>('listCommunications'),
  adjustTalentPost: ask<unknown, [change: { jobId: string; userIds: string }]>('adjustTalentPost'),

  queryTalentPoolList: page<Talent, TalentFilter & Sorted & { interviewStatus: string }>('queryTalentPoolList'),
  queryTalentPoolTotal: ask<Partial<TalentCounts>>('queryTalentPoolTotal'),
  querySpecialitiesList: ask<{ value: string }[]>('querySpecialitiesList'),
  saveInitInterView: ask<unknown, [start: InterviewStart & { interviewEntrance: '1' }]>('saveInitInterView'),

  queryStaffFileList: page<StaffFile, StaffFilter & Sorted & { dutyStatus: string }>('queryStaffFileList'),
  getStaffFile: byId<StaffFile>('getStaffFile'),
  queryProjectList: entries<ProjectEntry>('queryProjectList'),
  getInsure: ask<{ data?: { id: string; location: string }[] }>('getInsure'),
  queryContract: postJson<{ records?: Contract[] }, [userNo: string]>(`${recruit}/queryContract`, userNo => ({ userNo })),
  querySalaryAdjustList: byId<SalaryAdjustment[]>('querySalaryAdjustList'),
}
