/*
 * Turns the raw signals of a kitchen point into status texts, answers about power, detector lists
 * and tip numbers. The type code leads through `families` to the fields in which that family
 * reports. A status tip is chosen by the text that `kitchenStatusText` returns, so the words there
 * and in the switch must stay the same. The detector tables pair a join flag with its signal, and
 * the functions about detectors all read from them.
 */
import type { Detectors, KitchenPoint } from '@/api/service/kitchen-monitor'

export const kitchenTabs = { alarm: '0', exception: '1', all: '2' } as const

type Key = keyof KitchenPoint
/** Where each family of devices says how it is. The codes of the newer devices begin with WX. */
const families: Record<string, { power: Key; faultState: Key; faultText: Key; alarms: Key[] } | undefined> = {
  RQZJ: { alarms: ['rqAlarmSignal'], power: 'rqOutageSignal', faultState: 'rqFaultState', faultText: 'rqFaultText' },
  CZM: {
    alarms: ['czmActionSignal'], power: 'czmOutageSignal', faultState: 'czmFaultState', faultText: 'czmFaultText',
  },
  DHLRMK: {
    alarms: ['dhlrAlarmSignal', 'outDhlrAlarmSignal'], power: 'dhlrOutageSignal', faultState: 'dhlrFaultState',
    faultText: 'dhlrFaultText',
  },
}
/**
 * WXCZM and CZM share the entry CZM. An unknown or absent code gives undefined, which the callers
 * have to handle.
 */
const familyOf = ({ devTypeCode = '' }: KitchenPoint) => families[devTypeCode.replace(/^WX/, '')]
const isNewer = ({ devTypeCode = '' }: KitchenPoint) => devTypeCode.startsWith('WX')
const is = (flag: unknown, wanted: number) => String(flag ?? '') === String(wanted)

/**
 * Undefined means no fault, and '' a fault without words. `kitchenStatusText` keeps them apart
 * with `??`, so the second is shown as empty text and not as normal.
 */
const faultOf = (point: KitchenPoint) => {
  const family = familyOf(point)
  return family && isNewer(point) && is(point[family.faultState], 0) ? String(point[family.faultText] ?? '') : undefined
}

/** A device that can't be heard says nothing of alarms; among the exceptions only faults count. */
export function kitchenStatusText(point: KitchenPoint, tab: string): string {
  const fault = faultOf(point)
  if (fault === '通讯故障') return fault
  const family = familyOf(point)
  // The signals of a family raise an alarm at 0, whereas `alarmStatus`, used for other types, is
  // an alarm unless it is 0.
  const isAlarm = family ? family.alarms.some(key => is(point[key], 0)) : !is(point.alarmStatus, 0)
  if (tab !== kitchenTabs.exception && isAlarm) return '报警'
  return fault ?? '正常'
}

const fireOn = [
  ['dhJoinSignalOne', 'dhDetectionSignalOne'], ['dhJoinSignalTwo', 'dhDetectionSignalTwo'],
  ['dhJoinSignalThree', 'dhDetectionSignalThree'],
] as const
const personAway = [
  ['lrJoinSignalOne', 'lrDetectionSignalOne'], ['lrJoinSignalTwo', 'lrDetectionSignalTwo'],
] as const
/**
 * Derived from both tables, so a detector added to either is counted by `hasDetectors` too.
 */
const joins = [...fireOn, ...personAway].map(([join]) => join)
export const hasDetectors = (point: Detectors) => joins.some(key => is(point[key], 1))

/** Whether the power is cut; nothing for a point without a type. */
export function kitchenOutageAnswer(point: KitchenPoint): string {
  if (!point.devTypeCode) return ''
  const family = familyOf(point)
  // Comparing with the entry itself covers the module with and without WX. With detectors joined,
  // 51 in `outageStatus` means powered; otherwise the family's own power field must be 1. A type
  // without a family counts as cut off.
  const isDetecting = family === families.DHLRMK && hasDetectors(point)
  const isPowered = isDetecting ? is(point.outageStatus, 51) : Boolean(family) && is(point[family!.power], 1)
  return isPowered ? '否' : '是'
}

/**
 * The position in the list picks the mark, so the order of the pairs is the number a user sees. A
 * joined second detector with signal 1 reads '②：正常', and one that is not joined adds nothing.
 */
const marks = ['①：', '②：', '③：']
type DetectorList = readonly (readonly [Key, Key])[]
const detectorsOf = (point: KitchenPoint, list: DetectorList) =>
  list.map(([join, signal], at) =>
    (is(point[join], 1) ? marks[at]! + (is(point[signal], 0) ? '动作' : is(point[signal], 1) ? '正常' : '') : '')).join('')

/** The detectors that hang on the module itself, as it hears them. */
export const kitchenDetectorText = (point: KitchenPoint) =>
  (point.devTypeCode === 'WXDHLRMK' && !is(point.dhlrJoinSignal, 1) && hasDetectors(point)
    ? { fireOn: detectorsOf(point, fireOn), personAway: detectorsOf(point, personAway) }
    : undefined)

/** Which detectors of a module do not answer. */
export function kitchenLinkFaultKind(point: KitchenPoint): 'dhlr' | 'dh' | 'lr' | '' {
  if (point.devTypeCode !== 'WXDHLRMK') return ''
  // One joined detector whose signal is neither 0 nor 1 is enough; those that are not joined are
  // passed over.
  const isMute = (list: DetectorList) =>
    list.some(([join, signal]) => is(point[join], 1) && !is(point[signal], 0) && !is(point[signal], 1))
  const [dh, lr] = [isMute(fireOn), isMute(personAway)]
  return dh && lr ? 'dhlr' : dh ? 'dh' : lr ? 'lr' : ''
}

/** What a user should know and do, by the number of the tip. */
export const tips: Record<number, string | undefined> = {
  0: '打开“报警时间测试”后，触发探测器即可核对报警上报用时；测试结束请关闭。',
  1: '设备离线：请检查主机电源与网络信号，恢复后约五分钟重新上线。', 2: '主机通讯故障：请检查主机供电、天线与信号强度，必要时重启主机。',
  3: '设备正在报警：请立即到现场核实，确认燃气阀门与灶具状态，再联系商户处理。',
  4: '动火离人设备断电：请恢复模块供电，并检查接线端子。', 5: '动火与离人探测器链路故障：请检查两类探测器的接线。',
  6: '设备断电：请恢复设备供电。', 7: '链路故障：请检查设备与主机之间的接线。', 8: '通道通讯故障：请检查通道模块与主机的连接。',
  11: '未找到该主机的通道，请确认主机已上电、ID与机身标签一致后重新校验。',
  12: '动火离人设备接线存在问题，请按接线图检查后重新校验。', 13: '动火探测器链路故障：请检查动火探测器的接线。',
  14: '离人探测器链路故障：请检查离人探测器的接线。',
}

/** The tip behind a field of a point, or none. */
export function kitchenTipIndex(
  point: KitchenPoint, field: 'test' | 'online' | 'status', tab: string,
): number | undefined {
  if (field === 'test') return 0
  if (field === 'online') return is(point.onlineState, 1) ? undefined : 1
  const isModule = familyOf(point) === families.DHLRMK
  // Normal, and any text without a case, ends in undefined: no tip.
  switch (kitchenStatusText(point, tab)) {
    case '通讯故障':
      return is(point.hostType, 1) ? 2 : 8
    case '报警':
      return 3
    case '断电故障':
      return isModule ? 4 : 6
    case '链路故障':
      // The kind is empty when the module reports a link fault although each joined detector has a
      // readable signal. The tip then names both kinds, as for 'dhlr'.
      return isModule ? { dh: 13, lr: 14, dhlr: 5, '': 5 }[kitchenLinkFaultKind(point)] : 7
  }
}

/**
 * A code outside the table, 21 or a missing one for instance, reads as 异常.
 */
export const batteryText = ({ batteryStatus }: KitchenPoint) =>
  ({ 20: '0%', 22: '20%', 23: '40%', 24: '60%', 25: '80%', 26: '100%' } as Record<string, string | undefined>)[
    String(batteryStatus)
  ] ?? '异常'
