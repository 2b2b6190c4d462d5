import { postJson } from '@/api/http'

export interface DeviceRecord {
  /** Of a supervision record … */
  devTypeName?: string
  /** … and of a linkage record: "1" it was started, anything else it has answered. */
  deviceName?: string
  isLink?: number | string
  reportedTime: string
  pointDesc: string
}

export interface DeviceRecordQuery {
  page: number
  pageSize: number
  /** Days are written with dots, and empty while none is chosen. */
  requestParam: { buildingId?: string; startTime: string; endTime: string }
}

const records = (path: string) =>
  postJson<{ records?: DeviceRecord[] } | null, [query: DeviceRecordQuery]>(`/api/api-xf-fire/${path}`)

export const supervisionApi = {
  findDevSuperivseByBuildId: records('base-dev-supervise/findDevSuperivseByBuildId'),
  findDevLinkageByBuildId: records('base-device-linkage/findDevLinkageByBuildId'),
}
