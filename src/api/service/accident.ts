import { get, postJson } from '@/api/http'
import type { FileRef } from '@/utils/files'

/** A file of an accident, in JSON text of a list. */
export type SizedFile = FileRef & { size?: number }

/** An accident as it was reported; names stand beside the ids that have them. */
export interface AccidentReport {
  eventSummary: string
  createBy: string
  createByName?: string
  createTime: string
  piazzaName: string
  project: string
  happenTime: string
  handleTime: string
  eventTypeName: string
  eventTypeDetailName: string
  /** Id of the shop where it happened. */
  eventPosition: string
  /** Ids joined by commas. */
  eventPart: string
  eventPartName: string
  eventLossUnit: string | number
  /** "1" when the public has taken it up. */
  negativeNew: string
  negativeNewName: string
  eventOverview: string
  reason: string
  lossSummary: string
  deathTool: number
  seriouslyTool: number
  minorTool: number
  economicLoss: string
  images: string
  files: string
  surveyUser: string
  surveyUserName: string
}

export interface ReviewImprovement {
  improveInstitution: string
  trainBullentin: string
  specialRemedition: string
  other: string
}

/** What the investigation has found. */
export interface AccidentSurvey {
  surveyUserName: string
  handleTime: string
  eventOverview: string
  reason: string
  lossSummary: string
  eventLocalImageVideo: { localImage: string; eventImage: string; localVideo: string }
  reviewImprove: ReviewImprovement
  judgeSteer: { lvJudgeName: string; lvJudgeSteerName: string; eventUnduty: number; otherUnduty: number }
  institution: string
}

export interface GovernmentSurvey {
  surveyUnit: string
  surveyEndTime: string
  surveyEnd: number | string
  files: string
}

export interface AccidentSupplement {
  offlineFiles: string
  otherImages: string
  otherFiles: string
}

export type SurveyorDecision =
  | { id: string; checkSurveyOne: '0' }
  | { surveyUser: string; surveyUserName: string; id: string; checkSurveyOne: '1' }

type Row = Record<string, unknown>
interface EventQuery { pageNo: 1; pageSize: 9999; params: { Q_EVENT_ID__S_EQ: string } }
interface TimelineQuery { pageNo: 1; pageSize: 20; sortField: ''; sortOrder: 'asc'; params: { eventId: string } }

/** Everything that belongs to one accident. */
export const ofEvent = (id: string): EventQuery => ({ pageNo: 1, pageSize: 9999, params: { Q_EVENT_ID__S_EQ: id } })

/** Some lists come as they are, others as the reply's data. */
export function rowsIn(reply: unknown): Row[] {
  const list = Array.isArray(reply) ? reply : (reply as { data?: unknown } | null)?.data
  return Array.isArray(list) ? list as Row[] : []
}

const base = '/api/api-security-duty-app/securityDuty/app/accidentEvent'
const ofId = <Reply>(name: string) => get<Reply | null, [eventId: string]>(`${base}/${name}?eventId={id}`)
const listed = <Reply>(name: string) => postJson<Reply | null, [query: EventQuery]>(`${base}/${name}`)

export const accidentEventApi = {
  queryEventDict: postJson<
    { eventPart?: { id: string; eventElement: string }[] } | null, [query: { tenantId?: string; dictKeys: string[] }]
  >(`${base}/queryEventDict`),
  getEventFill: ofId<AccidentReport>('getEventFill'),
  getEventSurvey: ofId<AccidentSurvey>('getEventSurvey'),
  getExternalDutyUnits: listed<Row[]>('getExternalDutyUnits'),
  getInternalDutyUnits: listed<Row[]>('getInternalDutyUnits'),
  getGovSurvey: ofId<GovernmentSurvey>('getGovSurvey'),
  getEventSupplement: ofId<AccidentSupplement>('getEventSupplement'),
  getProjectShops: postJson<{ infos: string }[] | null, [query: { projectId: string; tenantId?: string }]>(
    `${base}/getProjectShops`,
  ),
  getEventUndutyList: listed<{ data?: Row[] }>('getEventUndutyList'),
  getOtherUndutyList: listed<{ data?: Row[] }>('getOtherUndutyList'),
  getInternalDutyUsers: listed<{ data?: Row[] }>('getInternalDutyUsers'),
  getEmergencyRewards: listed<{ data?: Row[] }>('getEmergencyRewards'),
  updateSurveyUser: postJson<unknown, [decision: SurveyorDecision]>(`${base}/updateSurveyUser`),
  getEventTimeline: postJson<Row[] | null, [query: TimelineQuery]>(`${base}/getEventTimeline`),
  getUndutyByRelation: ofId<Record<'1' | '2', Row[] | undefined>>('getUndutyByRelation'),
  getUndutyPunishList: ofId<Row[]>('getUndutyPunishList'),
}
