/*
 * Lists merchants and their staff by page, reads one merchant, changes its state and fetches the
 * dictionaries behind the filters. Both page requests share one body builder, so a filter object
 * is handed over as it is and lands under `params`. Replies are typed as nullable, so a caller has
 * to handle null before reading `data`.
 */
import { get, postJson } from '@/api/http'
import type { DictItem, PageReply } from '@/api/types'

/** Codes come as texts or as numbers. */
type Code = string | number | null
/** A shop's tenant. */
export interface Merchant {
  id: string
  merchantName?: string
  merchantCode?: string
  /** 0 in effect, 3 pending, 1 deleted. */
  deleted?: Code
  businessStatusName?: string
  merchantTypeName?: string
  nanKoUserCount?: number | null
  zlContractStatus?: Code
  zlContractStatusName?: string
  /** The shop unit that it rents. */
  leaseBunkId?: Code
  /** Its id where leases are kept. */
  zlMerchantId?: Code
  contractId?: Code
  merchantSource?: Code
  projectId?: string
  projectName?: string
}
/**
 * Whatever a row of the list has, plus data about the space. `merchantSpaceDTO` and its fields can
 * each be missing or null, so both levels need a check before `contractTime` is split.
 */
export interface MerchantDetail extends Merchant {
  /** `contractTime`: first and last day, joined by a comma. */
  merchantSpaceDTO?: { buildArea?: string | number | null; contractTime?: string | null } | null
}
export interface MerchantStaff {
  id: string
  fullName?: string
  positionName?: string
  userTypeName?: string
}

/** An empty text filters nothing. */
export interface MerchantFilter {
  projectId: string
  /**
   * Text here, while `deleted` of a Merchant may come as a number or null: 0 === '0' is false, so
   * convert before comparing a row with the filter.
   */
  deleted: string
  merchantType: string
  businessStatus: string
  zlContractStatus: string
  keyWord: string
}
export interface StaffFilter {
  projectId: string
  merchantId: string
  deleted: string
  position: string
  userType: string
  fullName: string
}

const merchants = '/api/api-construction/construction/core/merchant'
/**
 * Ends in `key=`, so a dictionary's key is simply appended: `${dictionary}merchantType` asks for
 * `getListByKey?key=merchantType`. Nothing may follow that last parameter here.
 */
const dictionary = '/api/api-system/system/core/sysDic/getListByKey?key='
/**
 * Turns the two arguments of a page request into its body. page(2, filter) gives pageNo 2,
 * pageSize 10, an empty sortField, sortOrder 'asc' and the filter under `params`; callers can't
 * choose another page size.
 */
const page = <Params>(pageNo: number, params: Params) =>
  ({ pageNo, pageSize: 10, sortField: '', sortOrder: 'asc', params })

export const merchantApi = {
  getMerchantPage: postJson<Pick<PageReply<Merchant>, 'data'> | null,
    [pageNo: number, filter: MerchantFilter]>(`${merchants}/getMerchantPage`, page),
  getMerchantById: get<MerchantDetail | null, [id: string]>(`${merchants}/getMerchantById?id={id}`),
  getMerchantStaffPage: postJson<Pick<PageReply<MerchantStaff>, 'data'> | null,
    [pageNo: number, filter: StaffFilter]>(`${merchants}/getMerchantStaffPage`, page),
  inactiveMerchantById: postJson<unknown, [{ id: string }]>(`${merchants}/inactiveMerchantById`),
  activeMerchantById: postJson<unknown, [{ id: string }]>(`${merchants}/activeMerchantById`),
  updateDelMerchantById:
    postJson<unknown, [{ merchantId: string; deleted: string }]>(`${merchants}/updateDelMerchantById`),
  saveMerchant: postJson<unknown, [{ id: string; businessStatus: string }]>(`${merchants}/save`),
  getBusinessStatusList: get<DictItem[] | null, []>(`${dictionary}merchant_business_status`),
  getMerchantTypeList: get<DictItem[] | null, []>(`${dictionary}merchantType`),
  getZlContractStatusList: get<DictItem[] | null, []>(`${dictionary}zlContractStatus`),
  getListByKey: get<DictItem[] | null, [key: string]>(`${dictionary}{key}`),
}
