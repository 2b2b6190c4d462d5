import { get, postJson } from '@/api/http'
import type { DictItem, PageQuery, PageReply, Paging } from '@/api/types'

export interface AcceptanceMerchant {
  merchantId: string
  merchantName: string
}

/** The acceptance of a merchant's decoration. */
export interface AcceptanceTask {
  taskId: string
  /** "1" under way, "4" to "6" with the approvers, "3" done. */
  status: string
  statusName: string
  typeName: string
  decorationStartTime: string
  decorationEndTime: string
}

/** A part of a task: its compartments, alarm points or fittings. */
export interface AcceptanceItem {
  itemId: string
  itemName: string
  /** "space", "point" or "equipment". */
  itemType: string
  /** "3": all of it has been accepted. */
  status: string
  statusName: string
  floorId: string
  planItemId: string
  merchantId: string
  /** The plaza's id. */
  plaza: string
}

export interface ObjectDetail {
  pointId?: string
  /** "1" qualified. */
  status?: string
  statusName?: string
  /** "1" done. */
  result?: string
  resultName?: string
  isDanger?: string
}
export interface AcceptanceObject {
  id: string
  plaza: string
  plazaName?: string
  compartment?: string
  spaceFullPath?: string
  compartmentType?: string
  compartmentTypeName?: string
  /** "1": a danger has been found in it. */
  isDanger?: string
  /** Of a compartment: its management unit, name and code. */
  snap?: string
  compartmentName?: string
  compartmentCode?: string
  buildingName?: string
  floorName?: string
  detailList?: ObjectDetail[]
}

export interface AcceptanceResult {
  taskId: string
  result: string
  resultName: string
  opinion: string
  /** JSON text of a list with the stored signature. */
  sign: string
}

export interface AcceptanceDanger {
  plaza: string
  plazaName: string
  compartment: string
  taskId: string
  objectId: string
  riskDescribe: string
  riskImages: string
  spaceFullPath: string
  riskId: string
  riskName: string
  compartmentType: string
  compartmentTypeName: string
}
export interface ListedAcceptanceDanger {
  riskTail: string
  riskDescribe: string
  createTime: string
}

export interface ManagementUnit {
  id: string
  /** From the project down, joined by "/". */
  fullPath?: string
  spaceType: string
  buildingName?: string
  floorName?: string
}
export interface Compartment {
  /** Of one that is changed. */
  id?: string
  projectId: string
  snapId: string
  localId: string
  localName: string
  spaceType: string
  spaceTypeName: string
}

export interface AlarmRecord {
  pointId: string
  pointName?: string
  alarmTime?: string
}
interface Named {
  id: string
  localName: string
}

const acceptance = '/api/api-security-duty-core/securityDuty/core/decoration/decorationCheckTaskApp'
const space = '/api/api-base-data/baseData/space/info'
const construction = '/api/api-construction/construction'

export const decorationApi = {
  getMerchantList: postJson<Partial<PageReply<AcceptanceMerchant>> | null, [page: Paging]>(`${acceptance}/queryCheckMerchant`),
  queryCheckTask: postJson<Partial<PageReply<AcceptanceTask>> | null, [query: PageQuery<{ merchantId: string }>]>(
    `${acceptance}/queryCheckTask`,
  ),
  queryCheckTaskItem: get<AcceptanceItem[] | null,
    [taskId: string]>(`${acceptance}/queryCheckTaskItem?taskId={taskId}`),
  resultsConfirmation: postJson<unknown, [result: AcceptanceResult]>(`${acceptance}/resultsConfirmation`),
  queryObjectByItem: get<AcceptanceObject[] | null,
    [itemId: string]>(`${acceptance}/queryObjectByItem?itemId={itemId}`),
  saveObject: postJson<unknown, [object: AcceptanceObject]>(`${acceptance}/saveObject`),
  queryCheckPlan: postJson<ListedAcceptanceDanger[] | null, [query: PageQuery<{ objectId: string }>]>(
    '/api/api-security-duty-core/securityDuty/core/decoration/decorationCheckDanger/queryCheckPlan',
  ),
  queryCategory: postJson<{ id: string; name: string }[] | null, [planItemId: string]>(
    `${acceptance}/queryCategory?planItemId={planItemId}`,
  ),
  saveDanger: postJson<unknown, [danger: AcceptanceDanger]>(`${acceptance}/saveDanger`),
  /** Asked every few seconds: a refusal interrupts nobody. */
  getFireInfo: postJson<AlarmRecord[] | null, [floor: Paging & { midFloorId: string; midddleId: string }]>(
    `${acceptance}/getFireInfo`, { quiet: true },
  ),
  getSnapByMerchantId: get<ManagementUnit[] | null, [merchantId: string]>(
    `${space}/getSnapByMerchantId?merchantId={merchantId}`,
  ),
  getSysDicBySnapType: postJson<DictItem[] | null, [spaceType: string]>(
    '/api/api-system/system/core/sysDic/getSysDicBySnapType?code={code}',
  ),
  saveSpace: postJson<unknown, [compartment: Compartment]>(`${construction}/wspace/wSpace/saveSpace`),
  getAlarmPointById: postJson<{ pointName?: string; deviceTypeName?: string } | null, [point: { id: string }]>(
    '/api/api-baseData/baseData/core/dwsAlarmPoint/getAlarmPointById',
  ),
  getParentEquipment: postJson<
    Named[] | null, [point: { xfPointId: string; merchantId: string; projectId: string; type: 'point' }]
  >('/api/api-base-data/baseData/core/dwsObject/getParentEquipment'),
  getCompartmentByMerchantId: get<Named[] | null, [merchantId: string]>(
    `${space}/getCompartmentByMerchantId?merchantId={merchantId}`,
  ),
  updateAlarmPoint: postJson<
    unknown, [point: { id: string; pointName: string; middleEquipId: string; compartmentId: string }]
  >(`${construction}/core/alarmPoint/updateAlarmPoint`),
}
