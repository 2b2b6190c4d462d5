import { postJson } from '@/api/http'

const business = '/api/api-project-app/project/app'

export interface Customer {
  ID_: string
  CUS_NAME_: string
  CUS_TYPE_NAME_?: string
  INDUSTRY_TYPE_NAME_?: string
  CUS_ADDRESS_?: string
  CREATE_TIME_?: string
  CREATE_DEP_ID_NAME_?: string
  /** "0": he may be changed; otherwise the reason why not. */
  isEdit?: string | number
}

/** What a customer is saved with; the server names the number otherwise when it gives it back. */
export interface CustomerBody {
  ID_?: string | null
  CUS_NO_: string
  CUS_NAME_: string
  CUS_TYPE_: string
  INDUSTRY_TYPE_: string
  CUS_LEVEL_: string
  CUS_ADDRESS_: string
}
export type CustomerDetail = Omit<CustomerBody, 'ID_' | 'CUS_NO_'> & { CUSTOMER_NO_: string }

/** A page counted from 1 by `pageNumber`, with its search text flat beside it. */
interface NumberedPage {
  pageNumber: number
  pageSize: number
}
export interface ListReply<Row> {
  list?: Row[]
  total?: number
}

export const customerApi = {
  getCustomerList: postJson<ListReply<Customer>, [query: NumberedPage & { CUS_NAME_?: string }]>(
    `${business}/customerControl/getMCustomerList`,
  ),
  getCustomerDetail: postJson<CustomerDetail, [query: { ID_: string }]>(`${business}/customerControl/getDetailInfo`),
  getFlowNo: postJson<{ CUS_NO_: string }, [query: object]>(`${business}/customerControl/getFlowNo`),
  saveCustomer: postJson<{ CUS_ID_: string }, [customer: CustomerBody]>(`${business}/customerControl/saveCus`),
}

export interface ProjectRow {
  ID_: string
  PROJECT_NAME_: string
  CUS_TYPE_NAME_?: string
  CONTACTS_?: string
  PHONE_?: string
  CONTACT_DATE_?: string
  STATUS_NAME_?: string
  /** "2": approved. */
  EXAMINE_STATUS_?: string | number
  EXAMINE_STATUS_NAME_?: string
}

export interface TrackDetail extends Omit<ProjectRow, 'ID_' | 'EXAMINE_STATUS_' | 'EXAMINE_STATUS_NAME_'> {
  PROJECT_ID_: string
  recordList?: { EDIT_TIME_: string; EDIT_BY_: string; UPDATE_SCHEDULE_: string }[]
}

/** Keys in upper case, as the service names them. */
export type ProjectRecord = Record<string, string | number | undefined>

export const projectApi = {
  getProjectList: postJson<ListReply<ProjectRow>, [query: NumberedPage & { PROJECT_NAME_?: string }]>(
    `${business}/projectControl/getProjectList`,
  ),
  getProjectDetail: postJson<ProjectRecord, [query: { PROJECT_ID_: string }]>(
    `${business}/projectControl/getProjectDetail`,
  ),
  saveProject: postJson<unknown, [project: ProjectRecord]>(`${business}/projectControl/saveProject`),
  updateProject: postJson<unknown, [project: ProjectRecord]>(`${business}/projectControl/updateProject`),
  getProjectTrackRecordDetail: postJson<TrackDetail, [query: { PROJECT_ID_: string }]>(
    `${business}/projectControl/getProjectTrackRecordDetail`,
  ),
  addProjectTrackRecordDetail: postJson<unknown, [entry: { PROJECT_ID_: string; UPDATE_SCHEDULE_: string }]>(
    `${business}/projectControl/addProjectTrackRecordDetail`,
  ),
}

export const projectCommonApi = {
  /** Texts by their codes. */
  getDictByKey: postJson<Record<string, string>, [query: { dictKey: string }]>(`${business}/common/dict`),
  getRegionList: postJson<{ list?: { areaCode: string; areaValue: string }[] }, [query: object]>(
    `${business}/common/listRegion`,
  ),
  getCityList: postJson<{ list?: { cityCode: string; cityValue: string }[] }, [query: { areaCode: string }]>(
    `${business}/common/listCity`,
  ),
  getPlazaList: postJson<{ list?: { plazaCode: string; plazaValue: string }[] }, [query: { cityCode: string }]>(
    `${business}/common/listPlaza`,
  ),
}
