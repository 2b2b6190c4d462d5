/*
 * Keeps the faults of all buildings in one table, seeds it, and works out from its rows what
 * callers ask for: lists by status, repair orders and daily counts. A row carries its status and
 * its line of steps, and the readers derive the rest on each call. A report by a user enters the
 * same table, but the lists and counts pass over it until its appearsAt has come.
 */
import type {
  Fault, FaultCounts, RepairDevice, RepairOrder, RepairRequest, RepairStep,
} from '../src/api/service/fault.ts'
import { faultStates } from '../src/catalogue/fire-codes.ts'
import { buildingById, buildings } from './buildings.ts'
import { lastDays } from './fire-alarms.ts'
import { deviceById, devicesIn } from './fire-devices.ts'
import { workerById } from './fire-teams.ts'
import type { Account } from './people.ts'
import { cell, newId, table } from './store.ts'
import { hoursAgo } from './time.ts'

/**
 * The building's name is left out because nameOf looks it up by buildingId on each read.
 */
export interface FaultRow extends Omit<Fault, 'buildingName'> {
  buildingId: string
  /** Empty for a report that names no point. */
  pointId: string
  /** "9": it was ignored, and stands in no list. */
  status: '0' | '1' | '2' | '9'
  isManual: boolean
  line: RepairStep[]
  /** Of its repair order, once it is done. */
  orderId: string
  comment: string
  devArr?: RepairDevice[]
  /** A report becomes a fault some time after it was sent. */
  appearsAt: number
}

const kinds = ['探测器掉线', '主电故障', '回路短路', '模块无应答', '备用电池欠压', '隔离器动作']
/**
 * Picked by n % 4. The empty third entry is a repair without parts, whose row gets no devArr at
 * all.
 */
const repairs: RepairDevice[][] = [
  [{ devName: '点型感烟探测器', devCount: 2, devPrice: 86.5 }, { devName: '探测器底座', devCount: 2, devPrice: 9.9 }],
  [{ devName: '输入输出模块', devCount: 1, devPrice: 128 }], [],
  [{ devName: '蓄电池 12V/24Ah', devCount: 2, devPrice: 210.1 }, { devName: '保险丝 5A & 3A', devCount: 4, devPrice: 0.1 }],
]

function seedFaults(): FaultRow[] {
  return buildings.flatMap(({ buildingId }, at) => {
    const points = devicesIn(buildingId)
    // Spreads the pending counts over 0 to 16: the first building gets 12, the second 17 % 17 = 0,
    // the third 22 % 17 = 5.
    const pending = (at * 5 + 12) % 17
    // Pending ones come first, so n - pending is at least 2 for those that are over. The first
    // building has 14 of these, with 3, 8 and 13 ignored; the others have 4, with the last
    // ignored.
    const states = [
      ...Array.from({ length: pending }, () => '0' as const), ...Array.from({ length: 2 }, () => '1' as const),
      ...Array.from({ length: at ? 4 : 14 }, (_, n) => (n % 5 === 3 ? '9' as const : '2' as const)),
    ]
    return states.map((status, n): FaultRow => {
      // A building needs at least one point here: % 0 gives NaN, and reading pointId would then
      // throw.
      const device = points[(n * 7) % points.length]!
      // A pending fault is older than a day from n = 13 on, as 0.5 + 13 * 1.9 = 25.2. Those that
      // are over start at 24 + 2 * 19 = 62 hours.
      const hours = status === '0' ? 0.5 + n * 1.9 : status === '1' ? 20 + n : 24 + (n - pending) * 19
      const isManual = n % 4 === 1
      const repairman = status === '0' ? '' : '何敏'
      // The factors shrink from 1 over 0.98 and 0.9 to 0.85, so the steps in line run from the
      // oldest to the latest. faultCountsOf relies on this when it takes the last one.
      return {
        id: newId(), buildingId, pointId: device.pointId, fasName: device.fasName, dataType: kinds[n % kinds.length]!,
        startTime: hoursAgo(hours), endTime: hoursAgo(hours * 0.97), status, isManual, appearsAt: 0,
        line: [
          { flg: '0', time: hoursAgo(hours), repairman: isManual ? '陈大勇' : '' },
          ...(isManual ? [{ flg: '3', time: hoursAgo(hours * 0.98), startUser: '陈大勇', endUser: '何敏' }] : []),
          ...(status === '1' || status === '2' ? [{ flg: '1', time: hoursAgo(hours * 0.9), repairman }] : []),
          ...(status === '2' ? [{ flg: '2', time: hoursAgo(hours * 0.85), repairman }] : []),
        ],
        orderId: status === '2' ? newId() : '',
        comment: status === '2' ? `${kinds[n % kinds.length]}已排除，更换后复测三次，主机显示正常。` : '',
        ...(status === '2' && repairs[n % 4]!.length && { devArr: repairs[n % 4] }),
      }
    })
  })
}
export const faults = table(seedFaults)

/**
 * Finds a report even before its appearsAt, unlike faultsAt.
 */
export const faultById = (id: string) => faults.find(fault => fault.id === id)
export const faultsAt = (buildingId: string, status: string) => faults
  .filter(fault => fault.buildingId === buildingId && fault.status === status && fault.appearsAt <= Date.now())
  .sort((one, other) => other.endTime.localeCompare(one.endTime))

const nameOf = (buildingId: string) => buildingById(buildingId)?.buildingName ?? ''
export const faultRecordOf = ({ id, buildingId, startTime, endTime, fasName, dataType }: FaultRow): Fault =>
  ({ id, buildingName: nameOf(buildingId), startTime, endTime, fasName, dataType })

export const ordersOf = (buildingId: string) => faultsAt(buildingId, faultStates.done).map(orderOf)
export function orderOf({ orderId, id, buildingId, pointId, devArr, comment }: FaultRow): RepairOrder {
  const device = deviceById(pointId)
  return {
    id: orderId, faultId: id, buildingName: nameOf(buildingId), pointCode: device?.pointNumber ?? '',
    pointDesc: device?.pointDesc ?? '', comment, ...(devArr?.length && { devArr }),
  }
}

/** Milliseconds until a report has become a fault; tests shorten it. */
export const reportDelay = cell(() => 120_000)

export function reportFault({ buildingId, executorId = '', repairComment, pointId }: RepairRequest, user: Account) {
  const time = hoursAgo()
  const steps: RepairStep[] = [{ flg: '0', time, repairman: user.fullName }]
  // A report that names an executor gets a second step at the same time, but its status stays '0'.
  if (executorId) steps.push({
    flg: '3', time, startUser: user.fullName, endUser: workerById(executorId)?.userName ?? '',
  })
  faults.unshift({
    id: newId(), buildingId, pointId, fasName: deviceById(pointId)?.fasName ?? '人工报修', dataType: repairComment,
    startTime: time, endTime: time, status: '0', isManual: true, line: steps, orderId: '', comment: '',
    appearsAt: Date.now() + reportDelay.value,
  })
}

/** What was reported and settled on each day. */
export function faultCountsOf(buildingId: string, days: number): FaultCounts[] {
  const known = faults.filter(fault => fault.buildingId === buildingId && fault.appearsAt <= Date.now())
  return lastDays(days).map(({ date, label }) => {
    const reported = known.filter(({ startTime }) => startTime.startsWith(date))
    // A fault is settled on the day of its last step, so it may count as reported on one day and
    // as fixed on a later one.
    const settled = (status: string) => known
      .filter(fault => fault.status === status && (fault.line.at(-1)?.time ?? '').startsWith(date)).length
    return {
      day: label, manualNum: reported.filter(({ isManual }) => isManual).length,
      systemNum: reported.filter(({ isManual }) => !isManual).length,
      fixedNum: settled(faultStates.done), ignoredNum: settled('9'),
    }
  })
}
