/*
 * Follows a punishment from the pool, through approval and notice, to the person punished and back
 * with an appeal. queryPunishFormDetail loads the form, whose status tells whose turn it is; the
 * person then either agrees with a signature or posts a list of appeals, which appear on the form
 * as appeal records and are confirmed with appealConfirm. The requests for pool, approval and
 * notices are typed as answering unknown, so their callers must narrow what they get.
 */
import { get, postJson } from '@/api/http'
import type { DictItem } from '@/api/types'
import type { Completion, HistoryEntry } from './bpm'

/** Whose turn it is; with any other state the form is only read. */
export type PunishStatus = 'bePunishedPersonApproval' | 'appealApproval' | 'appealResultApproval' | (string & {})

/** What somebody is punished for. Amounts are texts, some of them percentages. */
export interface PunishedItem {
  id: string
  formId: string
  punishEvent: string
  /**
   * Convert with care: Number('200') is 200, but Number('20%') is NaN, so a percentage has to be
   * recognised first.
   */
  punishMoney: string
  punishTypeName: string
  /** What an appeal has changed: the amount, or who is responsible. */
  actualMoney?: string
  actualDutyPersonName?: string
  actualDutyPersonNo?: string
}

/**
 * Another person proposed as responsible. The fields are optional because an appeal may concern
 * only the amount.
 */
interface PersonChange {
  changedPerson?: string
  changedPersonName?: string
  changedPersonNo?: string
}

/**
 * One entry of the list that appealByPunishedUser posts. It repeats the event, type and amount of
 * the punishment next to the reason and the proposed change.
 */
export interface Appeal extends PersonChange {
  appealReason: string
  appealReasonName: string
  /** JSON text of the uploaded pictures. */
  file: string
  /**
   * A literal type, so no other text compiles here.
   */
  flowTempOpinion: '申诉'
  mergeId: string
  punishEvent: string
  punishFormId: string
  punishMoney: string
  punishTypeName: string
  reason: string
  taskId: string
  /** Markup of the proposal and its reason. */
  adjustContent: string
  changedRate?: string
}

/**
 * Partial first makes each field of an appeal optional; the ids and the reason are then declared
 * again as required, so only these can be read without a check.
 */
export interface AppealRecord extends Partial<Appeal> {
  id: string
  mergeId: string
  punishFormId: string
  appealReason: string
  /** "1" once its approver has confirmed it. */
  appealStatus?: string
}

/**
 * What an approver decides on an appeal. It can carry a person or rate of its own beside the
 * opinion, and it is posted singly, whereas appeals go out as a list.
 */
export interface AppealConfirmation extends PersonChange {
  id: string
  punishFormId: string
  mergeId: string
  changedRate?: string
  appealOpinion: string
}

export interface PunishForm {
  id: string
  /**
   * The type names three states but accepts any other text too, so code that branches on it needs
   * a default case, which is the read-only form.
   */
  status: PunishStatus
  /** JSON text of a list with the signature given so far. */
  signPic?: string
  afterDeduction?: string
  actualMoney?: string
  punishMoney?: string
  /**
   * Both this list and the appeal records may be missing or null, so fall back to an empty list
   * before looping.
   */
  mergeList?: PunishedItem[] | null
  appealRecordList?: AppealRecord[] | null
}

const core = '/api/api-security-duty-core/securityDuty/core'
const assess = `${core}/assess`
/**
 * Built up in steps from `core` and `assess`, so it ends in `/securityDuty/core/assess/setPunish`.
 * Changing `core` or `assess` moves the approval and notice requests as well.
 */
const set = `${assess}/setPunish`

/**
 * Kept apart from punishApi so that getCheckHistorys can supply the default there:
 * getCheckHistorys('15') asks with instId=15 and isReadCc=0.
 */
const checkHistorys = get<HistoryEntry[], [instId: string, isReadCc: string]>(
  '/api/api-bpm/bpm/core/bpmCheckHistory/getCheckHistorys?instId={instId}&isReadCc={isReadCc}',
)
/**
 * Wraps a bare id as the body for the four requests that post nothing else. appealRefuse sends its
 * form id under the same key: appealRefuse('8') posts { id: '8' }.
 */
const byId = (id: string) => ({ id })

/**
 * Bodies differ where the service wants a wrapper: queryBatchDict puts its keys under `dictKeys`,
 * getPoolDataForPerson its id under `params`. A key asked of queryBatchDict may have no entry in
 * the reply, and the reply itself may be null. The checks, such as checkBeforePush and
 * checkBeforeRollBack, are separate requests; pushPunishFlow and rollBack don't call them, so the
 * caller has to keep that order. rollBack goes out as a GET but is marked `repeatable: false`,
 * unlike the GETs that only read.
 */
export const punishApi = {
  // A punishment on its way to who is punished, and back with an appeal
  getCheckHistorys: (instId: string, isReadCc = '0') => checkHistorys(instId, isReadCc),
  checkComplete: postJson<unknown, [completion: Completion]>('/api/api-bpm/bpm/core/bpmTask/completeTask'),
  appealConfirm: postJson<unknown, [confirmation: AppealConfirmation]>(`${set}/appealConfirm`),
  queryBatchDict: postJson<Record<string, DictItem[] | undefined> | null, [keys: string[]]>(
    '/api/api-security-duty-core/restApi/system/queryBatchDict', dictKeys => ({ dictKeys }),
  ),
  queryPunishFormDetail: get<PunishForm | null, [id: string]>(`${set}/queryPunishFormDetail?id={id}`),
  appealByPunishedUser: postJson<unknown, [appeals: Appeal[]]>(`${set}/appeal`),
  agreeByPunishedUser: postJson<unknown, [consent: { formId: string; signPic: string; taskId: string }]>(
    `${set}/agree`,
  ),
  appealAgreeCheck: postJson<unknown, [id: string]>(`${set}/appealAgreeCheck`, byId),
  appealRefuse: postJson<unknown, [formId: string]>(`${set}/appealRefuse`, byId),
  appealAgree: postJson<unknown, [id: string]>(`${set}/appealAgree`, byId),
  queryAppealApprovalUser: postJson<unknown, [id: string]>(`${set}/queryAppealApprovalUser`, byId),

  // The pool of punishments that are yet to be set
  listPunishInfo: get<unknown, [busKey: string]>(`${core}/securityCheck/punishTemp/listPunishInfo?busKey={busKey}`),
  assessGetRiskFillUnit: get<unknown, [planId: string]>(
    `${core}/securityCheck/safetyCheckPlanGenerate/assessGetRiskFillUnit?planId={planId}`,
  ),
  punishPoolList: postJson<unknown, [query: object]>(`${set}/punishPoolList`),
  setPunishPoolList: postJson<unknown, [query: object]>(`${set}/setPunishPoolList`),
  setedPunishPoolList: postJson<unknown, [query: object]>(`${set}/setedPunishPoolList`),
  punishPoolCount: postJson<unknown, [query: object]>(`${set}/punishPoolCount`),
  countSetedNum: postJson<unknown, []>(`${set}/countSetedNum`),
  getPoolData: get<unknown, [formId: string]>(`${set}/getPoolData?formId={formId}`),
  querySafetyPerson: postJson<unknown, []>(`${set}/querySafetyPerson`),
  checkBeforePush: postJson<unknown, [punishments: object]>(`${set}/checkBeforePush`),
  pushPunishFlow: postJson<unknown, [punishments: object]>(`${set}/pushPunishFlow`),
  checkBeforeRollBack: get<unknown, [mergeId: string]>(`${set}/checkBeforeRollBack?mergeId={mergeId}`),
  rollBack: get<unknown, [mergeId: string]>(`${set}/rollBack?mergeId={mergeId}`, { repeatable: false }),
  getImportList: postJson<unknown, [query: object]>(`${set}/importList`),
  downloadTemp: postJson<unknown, [parameters: object]>(`${set}/downloadTemp`),
  checkImportPoolData: postJson<unknown, [file: object]>(`${set}/checkImportPoolData`),
  saveImportPoolData: postJson<unknown, [rows: object]>(`${set}/saveImportPoolData`),

  // Approval and notices of punishments
  getPunishApprovalInfo: get<unknown, [pkId: string]>(`${assess}/punishApproval/get?pkId={pkId}`),
  getPunishApprovalListInfo: postJson<unknown, [query: object]>(`${assess}/punishApproval/getPunishApprovalListInfo`),
  getPunishApprovalListInfoDetail: get<unknown, [finalId: string]>(
    `${assess}/punishApproval/getPunishApprovalListInfoDetail?finalId={finalId}`,
  ),
  updateMergePunishMoney: postJson<unknown, [amounts: object]>(`${assess}/punishApproval/updateMergePunishMoney`),
  getPunishApprovalNoticeInfo: get<unknown, [busKey: string]>(
    `${assess}/punishApprovalNotice/getPunishApprovalNoticeInfo?busKey={busKey}`,
  ),
  getPunishApprovalNoticePageInfo: postJson<unknown, [query: object]>(
    `${assess}/punishApprovalNotice/getPunishApprovalNoticePageInfo`,
  ),
  getPoolDataForPerson: postJson<unknown, [id: string]>(
    `${assess}/punishApprovalNotice/getPunishApprovalNoticePersonalInfo`, id => ({ params: { id } }),
  ),
}
