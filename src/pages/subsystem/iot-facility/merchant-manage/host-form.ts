/*
 * Holds the state behind registering a kitchen host, from the empty form to the body that is sent.
 * `channelOf` turns each record of a check into a channel, which waits in the draft beside the
 * form, and `kitchenCheckGrid` lays the same records out as lines to read. `hostBody` then joins
 * the form, the confirmed channels and the signed-in user into one request. Flags are compared as
 * strings, so numbers and strings behave alike.
 */
import { ref, shallowRef, watch } from 'vue'
import type { Detectors, KitchenCheckRecord } from '@/api/service/kitchen-monitor'
import { hasDetectors } from './kitchen-points'

/** What hangs on a host or a channel, as the server keeps it. */
export interface Wiring {
  czmDesc: string
  dhlrDesc: string
  rqbjDesc: string
}
export interface DetectorNames {
  dhJoinNameOne: string
  dhJoinNameTwo: string
  dhJoinNameThree: string
  lrJoinNameOne: string
  lrJoinNameTwo: string
}
export const detectorNames = (): DetectorNames => ({
  dhJoinNameOne: '动火探测器1', dhJoinNameTwo: '动火探测器2', dhJoinNameThree: '动火探测器3', lrJoinNameOne: '离人探测器1',
  lrJoinNameTwo: '离人探测器2',
})

export interface HostForm extends Wiring, DetectorNames {
  hostId: string
  vekBuilding: string
  vekBuildingName: string
  floorId: string
  floor: string
  floorName: string
  merchantId: string
  merchantCode: string
  merchantName: string
  merchantTypeCode: string
  merchantTypeName: string
  expiredTime: string
  equipAPosition: string
}
const noWiring = (): Wiring => ({ czmDesc: '', dhlrDesc: '', rqbjDesc: '' })
/**
 * Builds a new object on each call, so one form can be edited without changing the next one.
 */
export const emptyHost = (): HostForm => ({
  hostId: '', vekBuilding: '', vekBuildingName: '', floorId: '', floor: '', floorName: '', merchantId: '',
  merchantCode: '', merchantName: '', merchantTypeCode: '', merchantTypeName: '', expiredTime: '', equipAPosition: '',
  ...noWiring(), ...detectorNames(),
})

/** One of three further channels of a host; it is registered once its place is confirmed. */
export interface Channel extends Wiring, DetectorNames, Detectors {
  /**
   * '2' is shown as channel 1, because `kitchenCheckGrid` takes one off; a record with '1' gets no
   * heading there.
   */
  hostType: string
  equipAPosition: string
  isConfirmed: boolean
}

/** A registration as the page keeps it while its sheet is closed. */
export const useHostDraft = () => {
  const draft = {
    form: ref(emptyHost()),
    /** What the last check has found, for the host that was asked and no other. */
    records: shallowRef<KitchenCheckRecord[]>([]),
    channels: ref<Channel[]>([]),
  }
  // `sync` empties both lists within the very assignment that changes the id. With a later flush,
  // results stored right after a new id was set would be wiped. Setting the same id again triggers
  // nothing, so the lists survive it.
  watch(() => draft.form.value.hostId, () => {
    draft.records.value = []
    draft.channels.value = []
  }, { flush: 'sync' })
  return draft
}
export type HostDraft = ReturnType<typeof useHostDraft>

/**
 * Null and undefined become '' and match no number, not even 0.
 */
const is = (flag: unknown, wanted: number) => String(flag ?? '') === String(wanted)
/**
 * `dhlrDesc` has codes of its own: a join signal of 1 gives '0' and wins over detectors, any
 * joined detector gives '2', and neither gives '1'. So `dhlrJoinSignal` 0 with `dhJoinSignalOne` 1
 * gives '2'.
 */
export const wiringOf = (record?: KitchenCheckRecord): Wiring => (record ? {
  czmDesc: String(record.czmJoinSignal), rqbjDesc: String(record.rqAlarmJoinSignal),
  dhlrDesc: is(record.dhlrJoinSignal, 1) ? '0' : hasDetectors(record) ? '2' : '1',
} : noWiring())
/** `former`: what was entered about it after an earlier check. */
export const channelOf = (record: KitchenCheckRecord, former?: Channel): Channel => ({
  ...detectorNames(), equipAPosition: '', isConfirmed: false, ...former, ...detectorFlags(record), ...wiringOf(record),
  hostType: String(record.hostType),
})
/**
 * Names the five flags so that nothing else of a record slips into a channel. `channelOf` spreads
 * them after `former`, so a new check renews the flags while the place and the confirmation stay.
 */
const detectorFlags = (record: Detectors): Detectors => ({
  dhJoinSignalOne: record.dhJoinSignalOne, dhJoinSignalTwo: record.dhJoinSignalTwo,
  dhJoinSignalThree: record.dhJoinSignalThree, lrJoinSignalOne: record.lrJoinSignalOne,
  lrJoinSignalTwo: record.lrJoinSignalTwo,
})

const texts = {
  czmDesc: { 0: '未接入', 1: '已接入', 2: '485通讯' }, dhlrDesc: { 0: '外部动火离人', 1: '未接入', 2: '内部动火离人' },
  rqbjDesc: { 0: '未接入', 1: '已接入' },
} as Record<keyof Wiring, Record<string, string | undefined>>
/**
 * A code without a text is shown as it is.
 */
export const wiringText = (key: keyof Wiring, code: string) => texts[key][code] ?? code

export interface CheckRow {
  name: string
  result: string
}
/** What the check has found, line by line. */
export const kitchenCheckGrid = (records: KitchenCheckRecord[]): CheckRow[] => records.flatMap(record => [
  ...(is(record.hostType, 1) ? [] : [{ name: `B版设备-通道${Number(record.hostType) - 1}`, result: '' }]),
  { name: '厨自灭', result: is(record.czmJoinSignal, 1) ? '已接入' : '未接入' },
  { name: '燃气', result: is(record.rqAlarmJoinSignal, 1) ? '已接入' : '未接入' },
  {
    name: '动火离人',
    result: is(record.dhlrJoinSignal, 1) ? '已接入(外部)' : hasDetectors(record) ? '已接入(内部)' : '未接入',
  },
])

export const hasFireOn = ({ dhJoinSignalOne, dhJoinSignalTwo, dhJoinSignalThree }: Detectors) =>
  [dhJoinSignalOne, dhJoinSignalTwo, dhJoinSignalThree].some(flag => is(flag, 1))
export const hasPersonAway = ({ lrJoinSignalOne, lrJoinSignalTwo }: Detectors) =>
  [lrJoinSignalOne, lrJoinSignalTwo].some(flag => is(flag, 1))

interface Context {
  buildingId: string
  buildingName: string
  userId: string
  userName: string
}

/** The host as it is registered, with its confirmed channels; what the check found stays here. */
export function hostBody(form: HostForm, channels: Channel[], { buildingId, buildingName, userId, userName }: Context) {
  // `floor` and `expiredTime` must follow `...rest`, or the raw values of the form would replace
  // them. An expiry of '2027-01-02' becomes '2027-01-02 23:59:59', so the last day counts in full;
  // an empty one stays empty. The slice drops any time that is already there.
  const { hostId, ...rest } = form
  const by = { fromMark: '0', userId, userName }
  return {
    hostId, buildingId, buildingName, ...rest, floor: String(form.floor),
    expiredTime: rest.expiredTime && `${rest.expiredTime.slice(0, 10)} 23:59:59`, ...by, hostType: '0',
    list: channels.filter(({ isConfirmed }) => isConfirmed)
      .map(({ isConfirmed: _, ...channel }) => ({ ...channel, special: '1', ...by, hostId })),
  }
}
