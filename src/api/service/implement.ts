/*
 * Types and builds the calls that follow projects in execution: machine work under
 * `electricControl`, fire work under `fireControl`, and renovations under `fireexecute`. For the
 * first two, a view gives counts by region, a list gives the projects, a detail gives the nodes of
 * one project, and a node call gives what was filled in for a step. The close-store calls are
 * merged into the same object.
 */
import { get, postJson } from '@/api/http'
import type { ListReply } from './business'
import { closeStoreApi } from './close-store'

const business = '/api/api-project-app/project/app'
const execution = '/api/api-project/jpaas-project/fireexecute'

/** Counts and sums of one region; which there are depends on the product. */
export type RegionRow = Record<string, string | number | undefined>

/**
 * The index signature accepts extra keys, so a misspelled filter compiles. The named ones are
 * required and cannot be undefined; an unused filter still needs a value.
 */
export interface ImplementQuery extends Record<string, string | number> {
  area: string
  city: string
  plaza: string
  projectName: string
  registerDateBegin: string
  registerDateEnd: string
  initialPaymentDateBegin: string
  initialPaymentDateEnd: string
  agreedCompletionDateBegin: string
  agreedCompletionDateEnd: string
}
/**
 * Machine and fire lists count with `pageNumber`, while `postProgressList` takes `pageNo`.
 */
interface Page {
  pageNumber: number
  pageSize: number
}

export interface FireWork {
  id: string
  projectName: string
  registerDate?: string
  agreedCompletionDate?: string
  ksaName?: string
}
export interface MachineWork extends Omit<FireWork, 'ksaName'> {
  actualBeginDate?: string
  actualFinishDate?: string
  personName?: string
  implementStatus?: string
}

export interface FireNode {
  /**
   * The keys are spelled as the reply has them, in capitals with a closing underscore, so code
   * shared with `MachineNode` needs a mapping.
   */
  ID_: string
  NODE_NAME_: string
  NODE_PERSON_NAME_?: string
  PROGRESS_STATUS_?: string
  /** "Y" green, "R" red, "B" blue. */
  LIGHT_STATUS_?: string
}
/**
 * Test `progressStatus` for the text "暂停" (paused) before calculating, since converting it to a
 * number gives NaN.
 */
export interface MachineNode {
  id: string
  masterNodeName: string
  nodeName: string
  /** In percent, or "暂停". */
  progressStatus?: number | string
  nodePersonAName?: string
  nodePersonBName?: string
}
/** What was filled in for a step; files are JSON text. */
export interface NodeRecord {
  nodeName?: string
  uploadFile?: string
  otherFile?: string
  detailList?: (Record<string, unknown> & { rateFile?: string })[]
}

export interface Renovation {
  executeId: string
  projectName: string
  startDate?: string
  endDate?: string
  businessLeaderName?: string
  skillLeaderName?: string
}

/**
 * The spread comes first, so an entry below replaces one of the same name from `closeStoreApi`.
 * Machine nodes are in `detailList` of the reply, fire nodes one level deeper in
 * `data.detailList`.
 */
export const implementApi = {
  ...closeStoreApi,
  getAppProjectView: postJson<RegionRow[], [query: object]>(`${business}/electricControl/getAppProjectView`),
  getProjectInfoList: postJson<ListReply<MachineWork>, [query: ImplementQuery & Page]>(
    `${business}/electricControl/getProjectInfo`,
  ),
  getAppProjectNode: postJson<NodeRecord, [query: { detailId: string }]>(
    `${business}/electricControl/getAppProjectNode`,
  ),
  getAppProjectDetail: postJson<{ detailList?: MachineNode[] }, [query: { ID_: string }]>(
    `${business}/electricControl/getAppProjectDetail`,
  ),
  getAppProjectViewFireControl: postJson<RegionRow[], [query: object]>(`${business}/fireControl/getAppProjectView`),
  getProjectInfoListFireControl: postJson<ListReply<FireWork>, [query: ImplementQuery & Page]>(
    `${business}/fireControl/queryFireList`,
  ),
  getAppFireDetailFireControl: postJson<{ data?: { detailList?: FireNode[] } }, [query: { pkId: string }]>(
    `${business}/fireControl/getAppFireDetail`,
  ),
  getAppProjectNodeFireControl: postJson<NodeRecord, [query: { pkId: string }]>(
    `${business}/fireControl/getAppNodeDetail`,
  ),
  getFireAppView: postJson<Record<string, number | undefined>, [query: object]>(`${business}/fireControl/getFireAppView`),
  projectOverview: get<RegionRow[], [query: { intentionProject: string }]>(
    `${execution}/projectOverview?intentionProject={intentionProject}`,
  ),
  postProgressList: postJson<ListReply<Renovation> & { executeStateList?: { state: string | number; num: number }[] },
    [query: { projectName: string; executeState: string; pageNo: number; pageSize: number }]>(`${execution}/list`),
  postProgressInfo: postJson<{ skillLeaderName?: string; nodeList?: { name: string; progressName?: string }[] },
    [query: { id: string }]>(`${execution}/info`),
}
