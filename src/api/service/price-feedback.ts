/*
 * Covers two areas: applying for documents and downloading them, and reading price quotations and
 * giving feedback on them. Lists are searched by keyword and answered in pages whose fields may be
 * missing. A quotation's detail and its feedback detail share the type QuotationRecord, so the
 * same code can show both.
 */
import { get, postJson } from '@/api/http'
import type { DictItem, PageQuery, PageReply } from '@/api/types'

const price = '/api/api-project-app/project/app/quotation/price'
const documents = '/api/api-project-app/project/app/doc/docApply'

/**
 * Used by docApplyQuery, getPriceList and getPriceFeedbackList; docApplyDownQuery has a query of
 * its own, with `page` and `applyId`.
 */
type KeywordQuery = PageQuery<{ keyword: string }>
/**
 * Partial, so the rows and the count may be absent and need a fallback such as an empty list.
 */
export type KeywordReply<Row> = Partial<PageReply<Row>>

export interface QuotationRow {
  id: string
  projectName: string
  integrityEvaluate?: string
  developmentEvaluate?: string
  priceMoney?: string | number
  createTime?: string
  priceStatus?: string
}
/**
 * A quotation row with the state of its two feedbacks. These may come as text or number, and '0'
 * is truthy while 0 is not, so convert before testing whether one is done.
 */
export interface FeedbackRow extends QuotationRow {
  /** 0: not done yet. */
  priceFeedBack?: string | number
  developFeedBack?: string | number
  feeCreateTime?: string
}
/**
 * One priced proposal within a QuotationRecord. Income and cost may be text, and adding '100' and
 * 20 would give '10020', so convert them before calculating.
 */
export interface QuotationScheme {
  id: string
  priceCount?: number
  priceTitle?: string
  priceDescription?: string
  totolIncome?: string | number
  totolCost?: string | number
  /** JSON text of files. */
  customerAttach?: string
}
export interface QuotationRecord {
  id: string
  projectName?: string
  prciceRecordList?: QuotationScheme[]
}

/**
 * One application for documents. Its `status` may be text or number: 2 === '2' is false, so bring
 * it to one type before comparing.
 */
export interface DocumentRequest {
  id: string
  title?: string
  sign?: string
  applyNo?: string
  applyUserName?: string
  applyTime?: string
  /** "1" in approval, "2" approved. */
  status?: string | number
}

/**
 * Requests with a placeholder in the URL take an object whose key bears the placeholder's name, as
 * in getPriceDetail({ id: '7' }), not the bare id. getProcessNumber, getDocList and
 * getFeedBackType take no argument.
 */
export const priceFeedbackApi = {
  getProcessNumber: get<string, []>(`${documents}/getProcessNumber`),
  getDocList: get<{ id: string; docName: string }[], []>(`${documents}/getDocList`),
  saveDocApply: postJson<unknown, [form: object]>(`${documents}/saveDocApply`),
  docApplyQuery: postJson<KeywordReply<DocumentRequest>, [query: KeywordQuery]>(`${documents}/docApplyQuery`),
  /** Pages and counts in its own way. */
  docApplyDownQuery: postJson<{ data?: { id: string; docName: string }[]; total?: number },
    [query: { page: number; pageSize: number; params: { applyId: string } }]>(`${documents}/docApplyDownQuery`),
  docApplyDownDownload: postJson<unknown, [file: object]>(`${documents}/docApplyDownDownload`),
  getPriceList: postJson<KeywordReply<QuotationRow>, [query: KeywordQuery]>(`${price}/priceQuery`),
  getPriceDetail: get<QuotationRecord, [query: { id: string }]>(`${price}/priceDetail?id={id}`),
  getPriceRecordDetail: get<{ priceSubjectList?: Record<string, unknown>[] }, [query: { id: string }]>(
    `${price}/priceRecordDetail?id={id}`,
  ),
  getPriceFeedbackList: postJson<KeywordReply<FeedbackRow>, [query: KeywordQuery]>(`${price}/priceFeedbackQuery`),
  submitPriceFeedback: postJson<unknown, [form: Record<string, unknown>]>(`${price}/priceFeedbackSave`),
  getPriceFeedbackDetail: get<QuotationRecord, [query: { id: string }]>(`${price}/priceFeedbackDetail?id={id}`),
  getFeedBackType: get<DictItem[], []>(`${price}/getFeedBackType`),
  getFeedBackReason: get<DictItem[], [query: { value: string }]>(`${price}/getFeedBackReason?value={value}`),
}
