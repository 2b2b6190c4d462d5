import type { Path } from '@/api/service/mechatronics'

/** What the pages of systems and devices hand on. */
export interface SystemQuery {
  projectId: string
  /** A business unit: device, safe, quality or operation. */
  type: string
  /** What a path calls the system, or the name of one of several. */
  systemName: string
  /** "ACCC1" for one of several, otherwise the code of its class. */
  systemId: string
}
export const systemQueryOf = (query: Record<string, string | undefined>): SystemQuery => {
  const { projectId = '', type = '', systemName = '', systemId = '' } = query
  return { projectId, type, systemName, systemId }
}

const sceneNames: Record<string, string | undefined> = {
  device: '设备', safe: '安全', operation: '运营', quality: '品质',
  ACCC1: '冷源', ACCC2: '冷源', ACCC3: '冷源', WSDW1: '给水', WSDW2: '给水',
}
/** Of a business unit or of one of several systems. */
export const sceneOf = (code: string) => sceneNames[code] ?? null

/** The class of one of several systems: cold sources, water supplies, heat sources. */
export const multiCodeOf = (systemId: string) => ['ACCC', 'WSDW', 'ACCH'].find(code => systemId.includes(code))
const segmentOf = ({ systemId, systemName }: SystemQuery) => (multiCodeOf(systemId) ? systemId : systemName)

// ---- running parameters of a system ------------------------------------------------------------------------------

export interface PointPaths {
  points: Path
  values: Path
}
const pathsOf = ({ type, systemId }: SystemQuery, segment: string): PointPaths => ({
  points: ['场景基础', sceneOf(type), segment, '系统类型', '运行参数点位'],
  values: ['场景数据', sceneOf(type), sceneOf(systemId), segment, '系统'],
})
export const allPointPaths = (query: SystemQuery) => pathsOf(query, query.systemId)
export function firstPointPaths(query: SystemQuery): PointPaths {
  const paths = pathsOf(query, segmentOf(query))
  return query.systemName.includes('客流') ? { ...paths, values: ['基础对象', '系统', '客流管理', '客流统计'] } : paths
}

// ---- the devices of a system -------------------------------------------------------------------------------------

/** Where the model keeps them elsewhere than their name says. */
const typePaths: Record<string, Path | undefined> = {
  配电监控: ['基础对象', '设备', '配电监控', '设备类型'],
  电梯: ['基础对象', '系统', '电梯', '系统概览', '设备类型'],
  公共照明: ['基础对象', '设备', '公共照明', '设备类型'],
  夜景照明: ['基础对象', '设备', '夜景照明', '设备类型'],
  停车: ['基础对象', '运营', '停车统计', '设备类型'],
}
export const deviceTypesPath = (query: SystemQuery): Path =>
  (!multiCodeOf(query.systemId) && typePaths[query.systemName])
  || ['基础对象', sceneOf(query.type), segmentOf(query), '设备类型']

const buildingPaths: Record<string, Path | undefined> = {
  电梯: ['场景数据', '设备', '电梯管理', '楼栋数据'],
  视频监控: ['场景数据', '设备', '视频监控', '楼栋数据'],
  公共照明: ['场景数据', '设备', '公共照明', '楼栋数据'],
  夜景照明: ['场景数据', '设备', '夜景照明', '楼栋数据'],
  停车: ['场景数据', '设备', '停车', '楼栋数据'],
}
export const buildingsPath = ({ type, systemName }: SystemQuery): Path =>
  buildingPaths[systemName] ?? ['场景数据', sceneOf(type), systemName, '楼栋数据']

export const isLighting = ({ systemName }: SystemQuery) => systemName.includes('照明')

/** Of a whole system, and of lamps, whose floor goes beside the path. */
export const devicesPath = (query: SystemQuery, deviceType: string): Path => (multiCodeOf(query.systemId)
  ? ['基础对象', sceneOf(query.type), query.systemId, '设备类型', deviceType, '清单']
  : ['基础对象', sceneOf(query.type), query.systemName, deviceType, '清单'])

export function floorDevicesPath({ type, systemName }: SystemQuery, floorId: string, deviceType: string): Path {
  const isParking = systemName.includes('停车')
  const system = isParking
    ? '停车'
    : systemName.includes('电梯') ? '电梯' : systemName.includes('防盗') ? '防盗管理' : systemName
  return ['场景数据', isParking ? '设备' : sceneOf(type), system, '楼层数据', floorId, '设备类型', deviceType, '清单']
}

// ---- one device --------------------------------------------------------------------------------------------------

export interface DeviceQuery extends SystemQuery {
  id: string
  deviceType: string
  /** A scene in place of the business unit's. */
  systemType: string
}
const recordPaths: Record<string, Path | undefined> = {
  配电监控: ['基础对象', '设备', '配电监控', '清单'],
  电梯: ['基础对象', '安全', '电梯', '清单'],
  防盗管理: ['基础对象', '安全', '防盗管理', '清单'],
  停车: ['基础对象', '运营', '停车统计', '清单'],
  门禁管理: ['基础对象', '安全', '门禁管理', '清单'],
  视频监控: ['基础对象', '安全', '视频监控', '清单'],
}
export function devicePaths(query: DeviceQuery): PointPaths {
  const { id, type, deviceType, systemType, systemName } = query
  return {
    points: systemName.includes('停车')
      ? ['场景基础', '设备', '停车', '设备类型', deviceType, '运行参数点位']
      : ['场景基础', systemType || sceneOf(type), segmentOf(query), '设备类型', deviceType, '运行参数点位'],
    values: [
      ...recordPaths[systemName]
      ?? (isLighting(query) ? ['基础对象', '品质', systemName, deviceType, '清单'] : ['基础对象', '设备全部']), id,
    ],
  }
}
export const devicePath = (id: string): Path => ['基础对象', '设备全部', id]

// ---- alarms of a system ------------------------------------------------------------------------------------------

const sceneCodes: Record<string, string | undefined> = {
  ACCC1: 'lyxt1', ACCC2: 'lyxt2', ACCC3: 'lyxt3', ACCH1: 'ryxt1', ACCH2: 'ryxt2', WSDW1: 'jsxt1', WSDW2: 'jsxt2',
  WSDW3: 'jsxt3', HVAC: 'ktmd', WEBA: 'ddc', WSST: 'psxt', SETD: 'gypd', SPVS: 'spjk', SPIA: 'fdxt', SPEG: 'mjgl',
  SEEL: 'dtxt', WEIE: 'hjpz', SELT: 'ggzm', SEYJ: 'yjzm', WEEM: 'nyxt', WEPM: 'klxt', WEGM: 'tcxt',
}
/** What the alarm service calls a system. */
export const sceneCodeOf = (systemId: string) => sceneCodes[systemId]

const systemNames: Record<string, string | undefined> = {
  lyxt1: '冷源系统1#', lyxt2: '冷源系统2#', lyxt3: '冷源系统3#', ryxt1: '热源系统1#', ryxt2: '热源系统2#', ryxt3: '热源系统3#',
  ktmd: '空调末端', ddc: 'DDC系统', jsxt2: '给水系统2#', jsxt1: '给水系统1#', psxt: '排水系统', gypd: '变配电系统', spjk: '视频系统',
  fdxt: '防盗系统', mjgl: '门禁系统', dtxt: '电梯系统', hjpz: '环境品质', ggzm: '公共照明系统', yjzm: '夜景照明系统', nyxt: '能源系统',
  klxt: '客流系统', tcxt: '停车系统',
}
export const sceneCodeName = (sceneCode?: string | null) => systemNames[sceneCode ?? ''] ?? ''
