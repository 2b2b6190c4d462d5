import { postJson } from '@/api/http'
import type { ListReply } from './business'

const custom = '/api/api-project-app/project/app/custom'

export interface ContractRow {
  customId: string
  projectName: string
  cusName?: string
  intentionProjectName?: string
  registerDate?: string
  totalMoney?: number
  contStatusName?: string
  exeStatusName?: string
}
type Rows = Record<string, unknown>[]

export const contractApi = {
  getContractList: postJson<ListReply<ContractRow>,
    [query: { pageNo: number; pageSize: number; projectName?: string }]>(`${custom}/list`),
  getContractDetail: postJson<{ billList?: Rows; collectList?: Rows; deviceList?: Rows; constList?: Rows },
    [query: { customId: string }]>(`${custom}/detail`),
  getBillDetail: postJson<{ list?: Rows }, [query: { customId: string }]>(`${custom}/bill/detail`),
}
