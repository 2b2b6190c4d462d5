/*
 * Makes the monitored kitchen points of the buildings and sorts them into alarming and faulty
 * ones. Each device family turns a plain state into its own signal fields, and the seed lays these
 * over the common fields of a point. The predicates below read the same fields back without
 * knowing the family, so the values written in signs and those tested there must stay in step.
 */
import type { KitchenCheckRecord, KitchenPoint } from '../src/api/service/kitchen-monitor.ts'
import { buildings } from './buildings.ts'
import { merchantsOf } from './places.ts'
import { newId, table } from './store.ts'
import { hoursAgo } from './time.ts'

type Row = KitchenPoint & { buildingId: string; floorId: string; merchantTypeCode: string; vekBuilding: string }
type State = 'alarm' | 'fault' | 'normal'

/** A device family and how it says what is wrong. Those that begin with WX tell their faults in words. */
const families: { code: string; name: string; signs: (state: State) => Partial<KitchenPoint> }[] = [
  {
    code: 'RQZJ', name: '燃气报警主机',
    // The alarm signal is the string '0' when it fires, but the outage signal is the number 0. The
    // predicates compare strictly, so the types matter.
    signs: state => ({ rqAlarmSignal: state === 'alarm' ? '0' : '1', rqOutageSignal: state === 'fault' ? 0 : 1 }),
  },
  {
    code: 'WXRQZJ', name: '燃气报警设备',
    // The outage signal stays 1 even in a fault. Here the fault shows only in rqFaultState, which
    // isFaulty also looks at.
    signs: state => ({
      rqAlarmSignal: state === 'alarm' ? '0' : '1', rqOutageSignal: 1,
      ...(state === 'fault' && { rqFaultState: '0', rqFaultText: '通讯故障' }),
    }),
  },
  {
    code: 'CZM', name: '厨自灭',
    signs: state => ({ czmActionSignal: state === 'alarm' ? '0' : '1', czmOutageSignal: state === 'fault' ? 0 : 1 }),
  },
  {
    code: 'WXCZM', name: '厨自灭设备',
    signs: state => ({
      czmActionSignal: state === 'alarm' ? '0' : '1', czmOutageSignal: state === 'fault' ? 0 : 1,
      ...(state === 'fault' && { czmFaultState: '0', czmFaultText: '断电故障' }),
    }),
  },
  {
    code: 'DHLRMK', name: '动火离人模块',
    signs: state => ({ dhlrAlarmSignal: state === 'alarm' ? '0' : '1', dhlrOutageSignal: state === 'fault' ? 0 : 1 }),
  },
  {
    code: 'WXDHLRMK', name: '动火离人设备',
    // There is no outage signal in this family, so without dhlrFaultState a fault would go
    // unnoticed by isFaulty. The empty second detection signal does not count there.
    signs: state => ({
      dhlrAlarmSignal: state === 'alarm' ? '0' : '1', dhlrJoinSignal: '0', dhJoinSignalOne: '1', dhJoinSignalTwo: '1',
      lrJoinSignalOne: '1', dhDetectionSignalOne: state === 'alarm' ? '0' : '1',
      dhDetectionSignalTwo: state === 'fault' ? '' : '1', lrDetectionSignalOne: '1',
      ...(state === 'fault' && { dhlrFaultState: '0', dhlrFaultText: '链路故障' }),
    }),
  },
]

/**
 * The first building gets four points per family, 24 in all, and is the only one seeded with an
 * alarm or a fault. The others get one normal point per family.
 */
export const kitchenPoints = table(() => buildings.flatMap(({ buildingId, plazaId }, at) => {
  const kitchens = merchantsOf(plazaId).filter(({ kind }) => kind === '餐饮')
  const states: State[] = at === 0 ? ['alarm', 'fault', 'normal', 'normal'] : ['normal']
  return families.flatMap(({ code, name, signs }, family) => states.map((state, n): Row => {
    // Steps through the restaurants and wraps round, so families may share one. The plaza must
    // have at least one restaurant, or merchant is undefined.
    const merchant = kitchens[(family * 3 + n) % kitchens.length]!
    // Numbers leave room for four points per family: family 2 with n 1 gives 2 * 4 + 1 + 1 = 10,
    // hence CF-010. The signs are spread last so that they win over the common fields.
    return {
      buildingId, floorId: merchant.floor, vekBuilding: `V${buildingId}`, merchantTypeCode: 'CY', id: newId(),
      hostId: `KH${buildingId}${family}${n}`, did: String(1 + n), hostType: n === 3 ? '2' : '1', devTypeCode: code,
      devTypeName: name, pointNumber: `CF-${String(family * 4 + n + 1).padStart(3, '0')}`,
      position: `${merchant.floor}后厨灶台${1 + n}`, merchantName: merchant.merchantName, reportTime: hoursAgo(0.3 + n * 2),
      onlineState: state === 'fault' && code === 'WXRQZJ' ? 0 : 1, signalLevel: `0${1 + ((family + n) % 4)}`,
      batteryStatus: [26, 25, 22, 21][n], outageStatus: state === 'fault' && family % 2 ? '50' : '51', alarmStatus: '0',
      testButton: '2', ...signs(state),
    }
  }))
}))

/**
 * A family fills in only its own signals. The others are undefined, which is not '0' and so never
 * counts as an alarm.
 */
const isAlarming = ({ rqAlarmSignal, czmActionSignal, dhlrAlarmSignal }: Row) =>
  [rqAlarmSignal, czmActionSignal, dhlrAlarmSignal].includes('0')
/**
 * Fault states are compared with the string and outages with the number. Being offline by
 * onlineState is not enough to be listed here.
 */
const isFaulty = ({
  rqFaultState, czmFaultState, dhlrFaultState, rqOutageSignal, czmOutageSignal, dhlrOutageSignal,
}: Row) =>
  [rqFaultState, czmFaultState, dhlrFaultState].includes('0')
  || [rqOutageSignal, czmOutageSignal, dhlrOutageSignal].includes(0)
export const kitchenTabs = { alarm: isAlarming, exception: isFaulty, all: () => true }
export const kitchenAlarmsIn = (buildingId: string) =>
  kitchenPoints.filter(point => point.buildingId === buildingId && isAlarming(point))

const plain = { czmJoinSignal: '1', rqAlarmJoinSignal: '1', dhlrJoinSignal: '0' }
/**
 * The host records spread this first and then override single channels, so an override has to come
 * after the spread. Records of one host share hostId and differ in hostType.
 */
const wired = {
  ...plain, dhJoinSignalOne: '1', dhJoinSignalTwo: '0', dhJoinSignalThree: '0', lrJoinSignalOne: '1',
  lrJoinSignalTwo: '0',
}
/** Hosts that can be checked: a plain one, and one with two of three further channels. */
export const hosts: Record<string, KitchenCheckRecord[] | undefined> = {
  KH1001: [{ hostId: 'KH1001', hostType: '1', ...wired }],
  KH2001: [
    { hostId: 'KH2001', hostType: '1', ...wired }, { hostId: 'KH2001', hostType: '2', ...wired, czmJoinSignal: '0' },
    { hostId: 'KH2001', hostType: '4', ...wired, rqAlarmJoinSignal: '0', dhJoinSignalTwo: '1' },
  ],
}
/** It is there, but its wiring is wrong. */
export const brokenHost = 'KH9001'
