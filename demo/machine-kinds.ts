/*
 * Describes, as plain data, which systems a plaza can have, which device types belong to them and
 * what is measured at both. Small builders and shared point lists keep the big table short.
 * machines.ts expands this table into systems and devices, and draws their values from the ranges
 * given here. A point has no code of its own: its code follows from its place in the list, so
 * order matters throughout.
 */
import type { RunningPoint } from '../src/api/service/mechatronics.ts'

/** The four parts of a plaza's operation. */
export const businessUnits = { device: '设备', safe: '安全', quality: '品质', operation: '运营' }
export type BusinessUnit = keyof typeof businessUnits

/** What is measured at a device or in a system: between which values, or one of several states. */
export interface Point extends Omit<RunningPoint, 'code'> {
  /**
   * Limits of the drawn value; one left out counts as 0. Equal limits fix the value, as with the
   * 1260 parking spaces.
   */
  low?: number
  high?: number
  /** Follows from how the device stands, or from a count of the system's devices. */
  from?: 'isRunning' | 'isByHand' | 'all' | 'running' | 'offline' | 'alarms'
  /** Nobody has connected it. */
  isMissing?: boolean
}
export interface MachineType {
  /**
   * Also the key by which a device finds its type again, so it must be unique within a system.
   */
  name: string
  /**
   * Part of the device's number and id; two types of one system with the same code would produce
   * equal ids.
   */
  classCode: string
  /** So many in a system, or on each floor. */
  count: number
  /**
   * Decides how `count` is read. On each floor the devices are named after areas, of which
   * machines.ts knows five, so a larger count would run out of names.
   */
  isEverywhere: boolean
  /**
   * The first point gets code P01, the second P02. Adding one in the middle shifts the codes of
   * all that follow.
   */
  points: Point[]
}
export interface SystemKind {
  classCode: string
  /** On its card; the pages ask for it by this and by the others. */
  name: string
  /**
   * Other names by which `systemNamed` finds an unnumbered system. The first one is also shown as
   * the scene of its devices, so 电梯运行 appears there as 电梯.
   */
  names: string[]
  component: string
  unit: BusinessUnit
  /** The alarm service's code and name; those of numbered systems end in the number. */
  sceneCode: string
  sceneName: string
  /**
   * Numbered kinds may occur several times in a plaza or not at all, and their ids end in the
   * number; the others occur exactly once.
   */
  isNumbered?: boolean
  types: MachineType[]
  /**
   * Values of the system as a whole. Here `from` can refer to the device counts but not to
   * `isRunning` or `isByHand`, which are known for a single device.
   */
  points: Point[]
}

/**
 * DOUBLE does two things: the value keeps three decimals, and the point can become the subject of
 * a limit alarm unless its name starts with 今日.
 */
const measured = (name: string, unit: string, low: number, high: number): Point =>
  ({ name, unit, low, high, dataType: 'DOUBLE' })
/**
 * The code is the position, so the order carries meaning: 停止 is "0" and 运行 is "1", matching the 0
 * or 1 that a device reports for `isRunning`.
 */
const states = (...names: string[]) => names.map((name, index) => ({ code: String(index), name }))
const isRunning: Point = { name: '运行状态', dataType: 'INTEGER', dataSource: states('停止', '运行'), from: 'isRunning' }
// Older stations send what their values mean as text.
const isByHand: Point =
  { name: '控制方式', dataType: 'INTEGER', dataSource: JSON.stringify(states('自动', '手动')), from: 'isByHand' }
/**
 * Base list for whatever has a motor. Lists built on it append their points, which keeps P01 to
 * P04 the same for pumps, fans and air handlers.
 */
const motor = [isRunning, isByHand, measured('运行电流', 'A', 18, 64), measured('运行频率', 'Hz', 32, 50)]
const pump = [...motor, measured('出口压力', 'MPa', 0.32, 0.58)]
const chiller = [
  isRunning, isByHand, measured('冷冻水供水温度', '℃', 6.5, 8.5), measured('冷冻水回水温度', '℃', 11.5, 13.5),
  measured('冷却水供水温度', '℃', 29, 32), measured('机组负载率', '%', 48, 92), measured('蒸发器压力', 'kPa', 230, 290),
]
/**
 * The filter's limits are both 0, so it reports 正常 at all times.
 */
const air = [
  ...motor, measured('送风温度', '℃', 15, 19), measured('回风温度', '℃', 23, 26),
  { name: '滤网状态', dataType: 'INTEGER', dataSource: states('正常', '堵塞'), low: 0, high: 0 },
]
const circuit = [isRunning, isByHand, measured('回路电流', 'A', 6, 24), measured('回路电压', 'V', 218, 232)]
/**
 * Has no control mode, so a transformer shows nothing about being run by hand.
 */
const transformer = [
  isRunning, measured('负载率', '%', 31, 78), measured('绕组温度', '℃', 46, 88), measured('A相电流', 'A', 620, 1180),
  measured('功率因数', '', 0.91, 0.99),
]
/**
 * With a single measurement, a limit alarm at a camera can concern nothing but 码流.
 */
const camera = [isRunning, measured('码流', 'Mbps', 2.1, 6.4)]
/**
 * Both measurements start with 今日, which keeps them out of limit alarms; lifts get device faults
 * instead.
 */
const lift = [isRunning, measured('今日运行里程', 'km', 2, 18), measured('今日开门次数', '次', 120, 860)]

const type = (name: string, classCode: string, count: number, points: Point[], isEverywhere = false): MachineType =>
  ({ name, classCode, count, points, isEverywhere })

/**
 * Meant for the points of systems, since `valuesOfSystem` supplies these four numbers. The point
 * objects are shared by all kinds, so changing one in place would change it everywhere.
 */
const counts: Point[] = [
  { name: '设备总数', unit: '台', from: 'all' }, { name: '运行设备数', unit: '台', from: 'running' },
  { name: '离线设备数', unit: '台', from: 'offline' }, { name: '当前报警数', unit: '条', from: 'alarms' },
]

/**
 * The order here becomes the order of systems and devices in their tables. In the first entry the
 * unconnected flow is the eighth point: P08 is announced but has no value, and the next point is
 * still P09.
 */
export const systemKinds: SystemKind[] = [
  {
    classCode: 'ACCC', name: '冷源', names: [], component: '冷源系统组件', unit: 'device', sceneCode: 'lyxt',
    sceneName: '冷源系统', isNumbered: true,
    types: [
      type('离心式冷水机组', 'CCCC', 2, chiller), type('螺杆式冷水机组', 'CCSC', 1, chiller), type('冷冻水泵', 'CCCP', 4, pump),
      type('冷却水泵', 'CCCW', 4, pump), type('冷却塔', 'CCCT', 3, motor),
    ],
    points: [
      measured('冷冻水供水总管温度', '℃', 6.8, 8.2), measured('冷冻水回水总管温度', '℃', 11.8, 13.2),
      measured('冷却水供水干管温度', '℃', 29, 31.5), measured('冷却水回水干管温度', '℃', 33, 36),
      { name: '运行工况', dataType: 'INTEGER', dataSource: states('停机', '供冷', '蓄冷'), low: 1, high: 1 },
      measured('冷冻水供水干管压力', 'MPa', 0.48, 0.62), measured('冷冻水供回水压差', 'kPa', 118, 162),
      { ...measured('冷冻水总流量', 'm³/h', 410, 780), isMissing: true }, measured('瞬时制冷量', 'kW', 2100, 4300),
      measured('系统能效比', '', 4.1, 5.6), ...counts, measured('今日累计供冷量', 'MWh', 12, 38),
    ],
  },
  {
    classCode: 'HVAC', name: '空调末端', names: ['末端'], component: '空调末端组件', unit: 'device', sceneCode: 'ktmd',
    sceneName: '空调末端',
    types: [
      type('空调机组', 'ACAH', 2, air, true), type('新风机组', 'ACFA', 1, air, true), type('排风机', 'ACEF', 1, motor, true),
    ],
    points: [
      measured('平均送风温度', '℃', 16, 18), measured('平均回风温度', '℃', 23, 25.5), measured('室内二氧化碳浓度', 'ppm', 480, 860),
      measured('新风比', '%', 18, 32), ...counts,
    ],
  },
  {
    classCode: 'WSST', name: '排水', names: [], component: '排水系统组件', unit: 'device', sceneCode: 'psxt', sceneName: '排水系统',
    types: [type('集水坑', 'SSWP', 8, [measured('液位', 'm', 0.3, 1.4)]), type('排污泵', 'SSSP', 12, motor)],
    points: [measured('最高集水坑液位', 'm', 0.9, 1.4), measured('今日启泵次数', '次', 12, 64), ...counts],
  },
  {
    classCode: 'WSDW', name: '给水', names: [], component: '给水系统组件', unit: 'device', sceneCode: 'jsxt', sceneName: '给水系统',
    isNumbered: true,
    types: [type('给水水泵', 'SWWP', 3, pump), type('给水水箱', 'SWWT', 1, [measured('液位', 'm', 1.6, 2.8)])],
    points: [
      measured('供水总管压力', 'MPa', 0.42, 0.55), measured('供水瞬时流量', 'm³/h', 14, 46), measured('水箱水温', '℃', 12, 19),
      ...counts,
    ],
  },
  {
    classCode: 'SETD', name: '配电监控', names: [], component: '配电监控组件', unit: 'device', sceneCode: 'gypd',
    sceneName: '变配电系统',
    types: [type('变压器', 'SETF', 4, transformer), type('低压配电柜', 'SELV', 10, circuit)],
    points: [measured('总有功功率', 'kW', 1400, 3200), measured('总功率因数', '', 0.92, 0.98), ...counts],
  },
  {
    classCode: 'SPVS', name: '视频监控', names: [], component: '视频监控组件', unit: 'safe', sceneCode: 'spjk', sceneName: '视频系统',
    types: [
      type('半球机', 'OCDC', 3, camera, true), type('枪机', 'OCBC', 2, camera, true), type('球机', 'OCSC', 1, camera, true),
    ],
    points: [measured('录像存储使用率', '%', 61, 87), ...counts],
  },
  {
    classCode: 'SPIA', name: '防盗报警', names: ['防盗管理'], component: '防盗报警组件', unit: 'safe', sceneCode: 'fdxt',
    sceneName: '防盗系统',
    types: [type('双鉴探测器', 'IADD', 2, [isRunning], true), type('紧急按钮', 'IAEB', 5, [isRunning])],
    points: counts,
  },
  {
    classCode: 'SPEG', name: '门禁管理', names: [], component: '门禁管理组件', unit: 'safe', sceneCode: 'mjgl', sceneName: '门禁系统',
    types: [type('门禁读卡器', 'EGCR', 2, [isRunning, measured('今日刷卡次数', '次', 8, 96)], true)],
    points: counts,
  },
  {
    classCode: 'SEEL', name: '电梯运行', names: ['电梯', '电梯管理'], component: '电梯管理组件', unit: 'safe', sceneCode: 'dtxt',
    sceneName: '电梯系统',
    types: [type('自动扶梯', 'ELES', 2, lift, true), type('直梯', 'ELEL', 6, lift)],
    points: [measured('今日运行里程合计', 'km', 90, 240), ...counts],
  },
  {
    classCode: 'SELT', name: '公共照明', names: [], component: '公共照明组件', unit: 'quality', sceneCode: 'ggzm',
    sceneName: '公共照明系统',
    types: [type('公区照明回路', 'LTPL', 3, circuit, true), type('应急照明回路', 'LTEL', 1, circuit, true)],
    points: [measured('平均照度', 'lx', 210, 480), ...counts],
  },
  {
    classCode: 'SEYJ', name: '夜景照明', names: [], component: '夜景照明组件', unit: 'quality', sceneCode: 'yjzm',
    sceneName: '夜景照明系统',
    types: [type('立面照明回路', 'YJFL', 6, circuit), type('广告灯箱回路', 'YJAB', 4, circuit)],
    points: [measured('室外照度', 'lx', 4, 900), ...counts],
  },
  {
    classCode: 'WEPM', name: '客流管理', names: [], component: '客流管理组件', unit: 'operation', sceneCode: 'klxt',
    sceneName: '客流系统',
    types: [type('客流计数器', 'PMPC', 6, [isRunning, measured('今日进入人数', '人', 900, 4200)])],
    points: [
      { name: '今日客流', unit: '人次', low: 16_000, high: 24_000 }, { name: '在场客流', unit: '人', low: 1800, high: 3900 },
      { name: '昨日客流', unit: '人次', low: 15_000, high: 25_000 }, ...counts,
    ],
  },
  {
    classCode: 'WEGM', name: '停车管理', names: ['停车', '停车统计'], component: '停车管理组件', unit: 'operation', sceneCode: 'tcxt',
    sceneName: '停车系统',
    types: [type('车位引导屏', 'GMGS', 8, [isRunning]), type('出入口道闸', 'GMBG', 4, [isRunning, isByHand])],
    points: [
      { name: '总车位数', unit: '个', low: 1260, high: 1260 }, { name: '剩余车位数', unit: '个', low: 120, high: 640 }, ...counts,
    ],
  },
]
