import { get, postJson } from '@/api/http'

export interface TrainPageQuery<Params> {
  pageNo: number
  pageSize: number
  /** How many pages the last reply has named, 0 before the first. */
  totalPage: number
  params: Params
}
export interface TrainPageReply<Row> {
  pageNo: number
  pageSize: number
  totalPage: number
  totalCount: number
  data?: Row[]
}

export interface MerchantQuery {
  projectId: string
  projectName: string
  merchantCode: string
  name: string
}
/** A merchant and how far its staff are. */
export interface TrainMerchant {
  id: string
  merchantName: string
  projectId: string
  projectName: string
  userSum: number
  practicalQualified: number
  examQualified: number
}
export interface ShopOption {
  id: string
  merchantName: string
}

export interface EmployeeQuery {
  projectId: string
  projectName?: string
  merchantId: string
  merchantName?: string
  fullName: string
}
export interface TrainEmployee {
  /** His user id. */
  id: string
  userName: string
  unitName?: string
  userTypeStr?: string
  positionStr?: string
  /** Id of a stored file, or an address in the object store. */
  photo?: string
  isObsPhoto?: boolean
  /** 1 passed, 0 not, 2 neither yet; also as a text. */
  practicaStatus?: number | string
  /** The same, always a text. */
  studyResult?: string
  practicalReserves?: number
}
export interface PracticeCount {
  examined: number
  qualified: number
}

export interface PracticalReserve {
  /** 1: passed. */
  qualified?: number
  apptTime?: string
  planTime?: string
  /** JSON text: a photo by each kind, and as `type` "obs" where they lie in the object store. */
  photos?: string
  /** JSON text: "0" for each kind whose photo has failed. */
  photosStatus?: string
  /** The kinds that are asked for. */
  practicalPhoto?: string | string[]
  reviewName?: string
  reviewTime?: string
}
export interface PracticeDetail {
  user?: {
    photo?: string
    isObsPhoto?: boolean
    fullName: string
    mobile?: string
    userTypeStr?: string
    /** "云澜广场-鲜渔小馆" */
    orgName?: string
    positionTypeName?: string
  }
  practicalReserve?: PracticalReserve
}
export interface ExamRecord {
  name: string
  userScore: number
  qualifiedScore: number
  createTime?: string
  examTime?: string
}

const train = '/api/api-train/train'
const practice = '/api/api-train/resApi/train'

/** How far merchants' staff are with their fire training; the app only reads it. */
export const trainApi = {
  merchantPage: postJson<TrainPageReply<TrainMerchant> | undefined, [query: TrainPageQuery<MerchantQuery>]>(
    `${train}/merchant/page`,
  ),
  getShopListByProjectId: postJson<ShopOption[] | undefined, [plaza: { projectId: string }]>(
    `${train}/merchant/list/shopList`,
  ),
  queryPracticalReserveShopUserPage:
    postJson<TrainPageReply<TrainEmployee> | undefined, [query: TrainPageQuery<EmployeeQuery>]>(
      `${train}/fwuser/queryPracticalReserveShopUserPage`,
    ),
  queryPracticalReserveCount: postJson<PracticeCount | undefined, [query: EmployeeQuery]>(
    `${practice}/queryPracticalReserveCount`,
  ),
  queryPracticalReserveById: postJson<PracticalReserve | undefined, [query: object]>(
    `${practice}/queryPracticalReserveById`,
  ),
  getPracticeDetailByUserId: postJson<PracticeDetail | undefined, [user: { userId: string }]>(
    `${practice}/queryPracticalReserveByuserId`,
  ),
  queryExamRecord: postJson<TrainPageReply<ExamRecord> | undefined, [query: TrainPageQuery<{ userId: string }>]>(
    `${practice}/queryExamRecord`,
  ),
  /** Kinds of people who don't belong to the group. */
  getAllNonKoUserType: get<{ value: string; name: string }[] | undefined, []>(
    '/api/api-security-duty-applet/securityDuty/applet/merchant/nonKoDanger/nonKoUserType',
  ),
}
