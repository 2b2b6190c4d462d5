/*
 * Simulates the alarms of plaza devices: it seeds a past month and a current set, then lets
 * further events happen as time passes. Nothing here sets a timer; the readers of live and ended
 * alarms first call `catchUp`, which replays the steps that have fallen due. The alarm table and
 * the clock are the state they share. An alarm refers to its device by id, and `alarmRecordOf`
 * joins the two into the record that the app gets.
 */
import type { AlarmComment, MachineAlarm } from '../src/api/service/mechatronics.ts'
import { type Machine, machineById, machines, pointsOfType, systemOf } from './machines.ts'
import { plazas } from './organisation.ts'
import { cell, newId, table } from './store.ts'
import { hoursAgo } from './time.ts'

interface Alarm {
  id: string
  plazaId: string
  machineId: string
  itemName: string
  /** 0 of the device, 1 of its operation. */
  dealType: 0 | 1
  /** 1 grave, 2 considerable, 3 slight. */
  level: 1 | 2 | 3
  concern: 0 | 1
  triggerTime: string
  /** Empty while it is live. */
  endTime: string
  /** 1 untreated, 2 in hand, 3 over by itself. */
  treatState: 1 | 2 | 3
  comment: AlarmComment[]
}

const broken = ['设备离线', '运行故障', '通讯中断']
const levels = [3, 2, 3, 1, 2, 3] as const

/** The nth alarm of a plaza; each is at another device. */
function alarmAt(plazaId: string, n: number, triggerTime: string): Alarm {
  // Must not be empty: a remainder by zero finds no device, and `systemOf` would fail on it.
  const all = machines.filter(machine => machine.plazaId === plazaId)
  // The factor 37 scatters neighbouring alarms: among 100 devices, n = 0, 1, 2, 3 picks 0, 37, 74,
  // 11.
  const machine = all[(n * 37) % all.length]!
  const measured = pointsOfType(systemOf(machine), machine.type)
    .filter(({ name, dataType }) => dataType === 'DOUBLE' && !name.startsWith('今日'))
  // Every third alarm is a crossed limit. For a device without a fitting measurement, such as a
  // lift, the index is NaN and the point undefined, so the alarm falls back to `broken[0]`.
  const point = n % 3 ? undefined : measured[n % measured.length]
  return {
    id: newId(), plazaId, machineId: machine.id, dealType: point ? 1 : 0,
    itemName: point ? `${point.name}越限` : broken[n % broken.length]!, level: levels[n % levels.length]!,
    concern: n % 4 === 1 ? 1 : 0, triggerTime, endTime: '', treatState: 1, comment: [],
  }
}

const remark = (hours: number): AlarmComment =>
  ({ commentTime: hoursAgo(hours), name: '陈大勇', content: '已到现场查看，复位后观察半小时，读数恢复正常。' })

/** A month of ended ones, and those that are live now; the first plaza and the group's favourite have many. */
function seedAlarms(): Alarm[] {
  return plazas().flatMap(({ id: plazaId, name }, at) => {
    const isBusy = at === 0 || name === '朝阳里广场'
    const ended = Array.from({ length: isBusy ? 64 : 16 }, (_, n): Alarm => {
      // Even steps over 29.5 days, 11.0625 hours apart for 64 alarms, keep the oldest inside the
      // 30 days that `alarmRecordOf` counts. The longest lasts 0.4 + 6 * 1.3 = 8.2 hours, less
      // than one step, so each end lies in the past.
      const hours = (29.5 * 24 * (n + 1)) / (isBusy ? 64 : 16)
      return {
        ...alarmAt(plazaId, n + 40, hoursAgo(hours)), endTime: hoursAgo(hours - 0.4 - (n % 7) * 1.3),
        treatState: n % 3 ? 2 : 3, comment: n % 3 === 1 ? [remark(hours - 0.3)] : [],
      }
    })
    const live = Array.from({ length: isBusy ? 23 : 5 }, (_, n): Alarm => {
      // The nine newest are untreated, so a plaza with five has nothing else; from there odd n is
      // in hand and even n recovered.
      const treatState = n < 9 ? 1 : n % 2 ? 2 : 3
      const hours = 0.1 + n * 0.45
      return {
        ...alarmAt(plazaId, n, hoursAgo(hours)), treatState, comment: treatState === 2 ? [remark(hours * 0.8)] : [],
      }
    })
    return [...live, ...ended]
  })
}
const alarms = table(seedAlarms)

// ---- what happens as time passes ---------------------------------------------------------------------------------

/** Minutes from one event in each plaza to the next; tests shorten them or take a step at once. */
export const alarmPace = { minutes: 2 }
const clock = cell(() => ({ steps: 0, since: Date.now() }))

/** In turn one comes, one is taken up or recovers by itself, and one ends. */
export function takeStep(time = hoursAgo()) {
  const step = clock.value.steps++
  for (const { id } of plazas()) {
    const live = alarms.filter(({ plazaId, endTime }) => plazaId === id && !endTime)
      .sort((one, other) => one.triggerTime.localeCompare(other.triggerTime))
    // Steps 1, 4, 7 look for the oldest untreated alarm, steps 2, 5, 8 for the oldest one already
    // treated or recovered. If there is none, the step changes nothing in this plaza.
    const oldest = live.find(({ treatState }) => (step % 3 === 1) === (treatState === 1))
    // The division is exact here: step 6 makes alarm 202, well above the numbers used for seeding.
    // Below, step 1 takes an alarm in hand and step 4 lets one recover.
    if (step % 3 === 0) alarms.unshift(alarmAt(id, 200 + step / 3, time))
    else if (oldest && step % 3 === 1) oldest.treatState = step % 2 ? 2 : 3
    else if (oldest) oldest.endTime = time
  }
}
function catchUp() {
  const now = Date.now()
  // Has to be above zero, or the loop would not end.
  const pause = alarmPace.minutes * 60_000
  while (clock.value.since + pause <= now) {
    // Moved before the step, so that the event gets its due time. After 7 minutes at a pace of 2,
    // events are dated 5, 3 and 1 minutes ago, and the last minute counts towards the next.
    clock.value.since += pause
    takeStep(hoursAgo((now - clock.value.since) / 3_600_000))
  }
}

// ---- reading ------------------------------------------------------------------------------------------------------

const alarmsOf = (plazaId: string, isLive: boolean) => {
  // Has to come before the filter, since a step may add or end alarms.
  catchUp()
  return alarms.filter(alarm => alarm.plazaId === plazaId && (alarm.endTime === '') === isLive)
}
export const liveAlarms = (plazaId: string) => alarmsOf(plazaId, true)
export const endedAlarms = (plazaId: string) => alarmsOf(plazaId, false)
export const alarmById = (id: string) => alarms.find(alarm => alarm.id === id)
/** With a machine its alarms go. */
export const dropAlarmsOf = (machineId: string) =>
  void alarms.splice(0, alarms.length, ...alarms.filter(alarm => alarm.machineId !== machineId))
export const liveCountOf = ({ plazaId, id }: Machine) =>
  liveAlarms(plazaId).filter(({ machineId }) => machineId === id).length

export const sceneOf = ({ machineId }: Alarm) => systemOf(machineById(machineId)!)
const levelNames = { 1: '严重', 2: '较重', 3: '一般' }
const stateNames = { 1: '未处理', 2: '处理中', 3: '自恢复' }

export function alarmRecordOf(alarm: Alarm): MachineAlarm {
  const { id, machineId, itemName, dealType, level, concern, triggerTime, endTime, treatState, comment } = alarm
  const machine = machineById(machineId)!
  // Compared as text with the trigger times, so both need the same sortable format.
  const monthAgo = hoursAgo(30 * 24)
  return {
    id, objName: machine.localName, objCode: machine.localId, classStatusName: dealType ? '参数越限' : '设备故障',
    ibmsClassName: machine.type, itemName, triggerTime, ...(endTime && { endTime }), concern,
    levelName: levelNames[level], treatState,
    treatStateName: endTime && treatState === 2 ? '已处理' : stateNames[treatState],
    state: treatState === 3 ? 2 : 1, ibmsSceneCode: systemOf(machine).sceneCode, comment,
    recordCount: alarms.filter(other =>
      other.machineId === machineId && other.itemName === itemName && other.triggerTime > monthAgo).length,
  }
}
