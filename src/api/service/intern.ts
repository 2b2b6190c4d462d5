/*
 * Types and builds the calls for interns and consultants: their records, evaluations, attendance,
 * requests and logs. Trainees send punches, leave and logs, and managers read the same data
 * through paged lists with filters and counts. A leave or a made-up punch becomes a request with
 * an approval state, and its `instId` leads to the history of its approval.
 */
import { get, postJson } from '@/api/http'
import type { PageQuery } from '@/api/types'
import type { HistoryEntry } from './bpm'

/**
 * Base of the addresses below. Where a POST needs no body of its own, `() => ({})` supplies an
 * empty object; `queryEvaluationList` does so too, because its id goes into the address.
 */
const task = '/api/jpaas-task/task'
const records = `${task}/core/internRecords`
const attendance = `${task}/intern/internAttendance`
const leave = `${task}/intern/internLeave`
const log = `${task}/intern/internLog`

/** A page of the area's lists, with counts of all that match. */
export interface InternPage<Row, Counts = object> {
  /**
   * `listInternRecordspc` does not use this shape: its rows are in `records`, not in `data`.
   */
  data: Row[]
  /**
   * Optional, so a missing value means that the total is unknown, not that it is 0.
   */
  totalCount?: number
  summaryMap?: Counts
}
/** "3" an intern, "4" a consultant. */
export type TraineeKind = '3' | '4'

/** A file as these records keep it; proofs have its size, too. */
export interface ProofFile {
  fileId: string
  fileName: string
  totalBytes?: number
  /**
   * Lets further details of a file pass through untouched. Being unknown, they have to be tested
   * before use.
   */
  [detail: string]: unknown
}

// ---- trainees --------------------------------------------------------------------------------------------

export interface InternRecord {
  id: string
  userName: string
  userType: TraineeKind
  /** "1" on the job, "4" resigned. */
  dutyStatus: string
  dutyStatusName?: string
  dept?: string
  deptName?: string
  position?: string
  positionName?: string
  workPlace?: string
  age?: number
  highestEducationLevelName?: string
  school?: string
  specialities?: string
  /** In thousands a month. */
  salary?: number | string
  entryTime?: string
  expirationTime?: string
  /**
   * Meaningless without its unit: 6 with unit 1 is six months, 6 with unit 2 is six years. The
   * unit may be a number or text, so convert it before comparing it with 1.
   */
  expirationNum?: number
  /** Of a consultant's contract: 1 months, anything else years. */
  expirationUnit?: number | string
  /** Joined by commas, as the daily evaluations have gathered them. */
  strengthsLabels?: string
  weaknessesLabels?: string
  /**
   * Both scores may be a number, text or missing; convert them before sorting, since "9" sorts
   * after "10" as text.
   */
  weekAvgScore?: number | string
  evalutionScore?: number | string
  /** His own account, and his number in the contracts. */
  middlePlatformId?: string
  middlePlatformName?: string
  middlePlatformNo?: string
  dailyEvaluationCount?: number
  /** The post that he came for, and the candidate that he was. */
  jobId?: string
  refId?: string
  applyPostId?: string
  /**
   * Because of this index signature a misspelled field is no error; it compiles and has the type
   * unknown.
   */
  [detail: string]: unknown
}
export interface TraineeCounts {
  total: number
  active: number
  resigned: number
  internToFullTime: number
}
export interface DeptCount {
  dept: string
  deptName: string
  num: number
}
export interface DeptRecruitment {
  dept: string
  deptName: string
  totalNum: number
  waitNum: number
  /**
   * `location` may be missing, and nothing promises that `position` is unique within a department,
   * so do not use it alone as a key.
   */
  positionRecruitmentTotals: {
    location?: string
    position: string
    positionName: string
    totalNum: number
    activeNum: number
    actualPendingNum: number
  }[]
}
/**
 * The first six filters have to be given, the last two can be left out. `userType` is plain text,
 * not `TraineeKind`, so an empty value fits as well.
 */
export interface RecordFilter {
  userName: string
  dept: string
  workPlaceName: string
  position: string
  userType: string
  label: string
  dutyStatus?: string
  isHire?: string
}

/**
 * `saveEvaluation` and `updateSaveEvaluation` both take a partial of this, so the compiler will
 * not notice a missing `refId` or `id`; the caller has to see to it.
 */
export interface DailyEvaluation {
  id: string
  refId: string
  /** Joined by commas. */
  strengthsLabels?: string
  weaknessesLabels?: string
  strengths?: string
  weaknesses?: string
  otherAreas?: string
  createByName?: string
  updateTime?: string
}
export interface HireEvaluation {
  id: string
  internId: string
  evalutionId: string
  evalutionName: string
  evalutionScore?: number | string
  hiringRecommendation?: string
  evalutionTime?: string
}

// ---- attendance ------------------------------------------------------------------------------------------

export interface InternRule {
  /**
   * No field is guaranteed, so a rule may come without times or places. `checkInRange` is text:
   * convert it before comparing distances, since "1000" is less than "300" as text. In `locations`
   * the longitude comes first, so "116.39,39.91" means 116.39 east and 39.91 north.
   */
  ruleName?: string
  morningStartTime?: string
  morningEndTime?: string
  afternoonStartTime?: string
  afternoonEndTime?: string
  /** In metres. */
  checkInRange?: string
  /** Longitude and latitude, joined by a comma, in the datum of the maps. */
  locations?: { location: string; address: string }[]
}
export type PunchState = 'success' | 'timeout' | 'failure' | 'other'
export interface Punch {
  /** "1" as the day begins, "2" as it ends. */
  type: '1' | '2'
  time?: string
  location?: string
  /** The photo, in JSON text of a list. */
  file?: string
  status: PunchState
}
export interface DayAttendance {
  userName?: string
  internRuleDetailVo?: InternRule
  /**
   * May be missing, and its order is not promised. Look a punch up by `type`, because on a day
   * with nothing but the closing punch the first record is of type "2".
   */
  records?: Punch[]
}
export interface AttendanceCounts {
  totalDays: number
  avgHours: number
  leaveCount: number
  leaveDays: number
  lateCount: number
  lateHours: number
  earlyLeaveCount: number
  earlyLeaveHours: number
  absentCount: number
  absentHours: number
}
/**
 * A day without an entry yields undefined, not 0, and adding that to a sum gives NaN. Use
 * `perDaysHour?.[day] ?? 0` where a number is needed.
 */
export type PersonalAttendance = AttendanceCounts & { perDaysHour?: Record<string, number | undefined> }
export type AttendanceSummary = AttendanceCounts & { userName: string; dept?: string; position?: string }
export interface AttendanceFilter {
  startDate: string
  endDate: string
  userName: string
  dept: string
  position: string
  userType?: string
}

// ---- requests --------------------------------------------------------------------------------------------

export type HalfDay = '' | '上午' | '下午'
export interface LeaveTimes {
  startTime: string
  startTimeType: HalfDay
  endTime: string
  endTimeType: HalfDay
}
export interface LeaveBody extends LeaveTimes {
  reason: string
  /**
   * Empty while no number of days is known; test for that, because `Number('')` is 0 and would
   * pass as a duration. `calculateVacation` works from the four fields of `LeaveTimes`, so a
   * change to one of them makes this value stale.
   */
  duration: number | ''
}
export interface SupplementBody {
  attendanceDate: string
  attendanceTime: string
  reason: string
  reasonName: string
  desc: string
  file: string
  type: string
  typeName: string
}
interface RequestState {
  id: string
  /** "1" waiting, "2" approved, "3" rejected, "4" withdrawn. */
  approvalStatus: string
  fillTime: string
  /**
   * Argument for `getCheckHistorysResult`, which loads the steps of the approval; the request's
   * own `id` does not fit there.
   */
  instId: string
}
export type LeaveRequest = LeaveBody & RequestState
export type SupplementRequest = SupplementBody & RequestState
/** "1" leave, "2" a punch that is made up. */
export type RequestKind = '1' | '2'
/**
 * `type` decides which calls fit the entry: "1" goes with `internLeaveInfo` and
 * `cancelLeaveApproval`, "2" with `internAttendanceSupplementInfo` and `cancelAttendanceApproval`.
 * The fields of both bodies are optional, since an entry is one or the other. `type` is narrowed
 * to the kind of request here, while in `SupplementBody` it is free text.
 */
export type ApprovalEntry = Partial<LeaveBody & SupplementBody> & RequestState & {
  type: RequestKind
  typeName: string
  approvalStatusName: string
}
/**
 * The filter of `listInitiatedApprovals` takes the numbers 1 to 3, or an empty text, whereas a row
 * holds its state as text. Comparing the two strictly fails, as `'1' === 1` is false. The filter
 * type has no value for withdrawn requests, although they have a count here.
 */
export interface ApprovalCounts {
  totalCount: number
  pendingCount: number
  approvedCount: number
  rejectedCount: number
  canceledCount: number
}

// ---- logs ------------------------------------------------------------------------------------------------

/** Done, in progress, and planned for the next day. */
export interface LogTexts {
  /**
   * `addLog` accepts these texts with an optional `id`, `addComplement` without one.
   */
  content1: string
  content2: string
  content3: string
}
/**
 * The texts are optional because a row can also stand for a day on which nothing was written;
 * check `fillStatus` before showing them.
 */
export interface InternLog extends Partial<LogTexts> {
  id: string
  userName?: string
  deptName?: string
  positionName?: string
  /** "0": nothing was written that day. */
  fillStatus: string
  /** "2": written the day after. */
  isComplement?: string
  week?: string
  /** The day that it is about. */
  fillTime: string
  /**
   * Can differ from `fillTime`: a log about Monday that is made up on Tuesday has Monday there and
   * Tuesday here. Sort by `fillTime` to get the days in order.
   */
  createTime?: string
}
/**
 * Either the logs of one person, by `userId`, or a search over many, for which the first five
 * fields of the second form are required.
 */
export type LogFilter = { userId: string } | {
  fillStatus: string
  startTime: string
  endTime: string
  userName: string
  dept: string
  userType?: string
  position?: string
}

/** Interns and consultants: what they do for themselves, and what their managers see of it. */
export const internApi = {
  getTraineeTotal: get<TraineeCounts, [userType: string]>(`${records}/app/total?userType={userType}`),
  getTraineeDeptTotal: get<DeptCount[], [userType: string]>(`${records}/app/deptTotal?userType={userType}`),
  recruitmentStats: postJson<DeptRecruitment[], [filter: { userType: string }]>(`${records}/app/recruitmentStats`),
  listInternRecords: postJson<InternPage<InternRecord>, [query: PageQuery<RecordFilter>]>(`${records}/app/list`),
  appListTotal: postJson<TraineeCounts, [query: PageQuery<RecordFilter>]>(`${records}/app/appListTotal`),
  listInternRecordspc: postJson<{ records: InternRecord[] },
    [query: PageQuery<{ userName: string; userType: string; dutyStatus: string }>]>(`${records}/listInternRecords`),
  getTraineeInfo: get<InternRecord, [pkId: string]>(`${records}/app/get?pkId={pkId}`),
  getEntryDays: get<{ userName: string; entryDays: number }, []>(`${records}/entryDays`),
  getPositionName: get<{ code: string; value: string }[], []>(`${records}/positionName`),
  queryContractSubjectDict: postJson<{ data: { id: string; subject: string }[] }, []>(
    `${task}/core/contractSubjectDict/query`, () => ({}),
  ),

  queryEvaluationList: postJson<DailyEvaluation[], [id: string]>(
    `${task}/core/internEvaluation/allList?id={id}`, () => ({}),
  ),
  evaluationStatistics: get<number, [id: string]>(`${task}/core/internEvaluation/evaluationStatistics?id={id}`),
  saveEvaluation: postJson<unknown, [evaluation: Partial<DailyEvaluation>]>(`${task}/core/internEvaluation/insert`),
  updateSaveEvaluation: postJson<unknown, [evaluation: Partial<DailyEvaluation>]>(
    `${task}/core/internEvaluation/updateSave`,
  ),
  delEvaluation: get<unknown, [id: string]>(`${task}/core/internEvaluation/del/{id}`, { repeatable: false }),
  allLabel: get<string[], []>(`${task}/core/internEvaluation/allLabel`),
  getEvaluationList: get<HireEvaluation[], [internId: string]>(
    `${task}/core/intern/internEvaluationHired/getEvaluationList?internId={internId}`,
  ),
  submitEvaluation: postJson<unknown, [evaluation: Partial<HireEvaluation>]>(
    `${task}/core/intern/internEvaluationHired/submitEvaluation`,
  ),

  /** No page calls it yet. */
  getPageRule: postJson<unknown, [query: object]>(`${task}/intern/internRule/pageRule`),
  getUserConfigRule: postJson<InternRule, []>(`${task}/intern/internRule/getUserConfigRule`, () => ({})),
  getAttendanceForApp: get<DayAttendance, [date: string]>(`${attendance}/getAttendanceForApp?date={date}`),
  judgeNeedAttendance: postJson<boolean | null, [dateStr: string]>(
    `${attendance}/judgeNeedAttendance`, dateStr => ({ dateStr }),
  ),
  addAttendance: postJson<unknown, [punch: { location: string; file: string }]>(`${attendance}/addAttendance`),
  getAttendanceStatistics: postJson<InternPage<AttendanceSummary>, [query: PageQuery<AttendanceFilter>]>(
    `${attendance}/getAttendanceStatistics`,
  ),
  getPersonalStatistics: postJson<PersonalAttendance, [range: { startDate: string; endDate: string }]>(
    `${attendance}/getPersonalStatistics`,
  ),

  /** In days. */
  calculateVacation: postJson<number, [times: LeaveTimes]>(`${leave}/calculateVacation`),
  addLeave: postJson<Partial<LeaveRequest> | null, [body: LeaveBody]>(`${leave}/addLeave`),
  addSupplement: postJson<Partial<SupplementRequest> | null, [body: SupplementBody]>(
    `${task}/intern/internAttendanceSupplement/addSupplement`,
  ),
  listInitiatedApprovals: postJson<InternPage<ApprovalEntry, ApprovalCounts>,
    [query: PageQuery<{ userId: string; approvalStatus: '' | 1 | 2 | 3 }>]>(`${leave}/listInitiatedApprovals`),
  internLeaveInfo: get<LeaveRequest, [id: string]>(`${leave}/detail?id={id}`),
  internAttendanceSupplementInfo: get<SupplementRequest, [id: string]>(
    `${task}/intern/internAttendanceSupplement/detail?id={id}`,
  ),
  cancelLeaveApproval: get<unknown, [id: string]>(`${leave}/cancelApproval?id={id}`, { repeatable: false }),
  cancelAttendanceApproval: get<unknown, [id: string]>(
    `${task}/intern/internAttendanceSupplement/cancelApproval?id={id}`, { repeatable: false },
  ),
  getCheckHistorysResult: get<HistoryEntry[], [instId: string]>(
    '/api/api-bpm/bpm/core/bpmCheckHistory/getCheckHistorysResult?instId={instId}',
  ),

  addLog: postJson<unknown, [log: LogTexts & { id?: string }]>(`${log}/addLog`),
  addComplement: postJson<unknown, [log: LogTexts]>(`${log}/addComplement`),
  queryTodayLog: postJson<boolean | null, []>(`${log}/queryTodayLog`, () => ({})),
  queryYesterdayLog: postJson<boolean | null, []>(`${log}/queryYesterdayLog`, () => ({})),
  pageLog: postJson<InternPage<InternLog, { filledCount: number; unfilledCount: number }>,
    [query: PageQuery<LogFilter>]>(`${log}/pageLog`),
}
