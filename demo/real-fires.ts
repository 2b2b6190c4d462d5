import type { HandlingReport, RealFire, RelatedAlarm } from '../src/api/service/real-fire.ts'
import { buildings } from './buildings.ts'
import type { Alarm } from './fire-alarms.ts'
import { devicesIn } from './fire-devices.ts'
import { membersBelow } from './organisation.ts'
import { fileRefs } from './pictures.ts'
import { cell, newId, table } from './store.ts'
import { hoursAgo, millisecondsOf } from './time.ts'

export interface RealFireRow {
  id: string
  /** The alarms that somebody has confirmed as a fire, by their ids. */
  alarmIds: string[]
  buildingId: string
  createTime: string
  status: '0' | '1' | '2'
  relations: RelatedAlarm[]
  commits: HandlingReport[]
  /** Since when the control room owes a report, in milliseconds; 0 while it owes none. */
  owedSince: number
}

const messages = [
  '已派员到场，现场有烟雾，正在查找起火点，同层顾客已开始疏散。',
  '起火点为后厨灶台，已用灭火毯扑灭，未蔓延，现场留人监护。', '现场无明火，排烟已完成，报警点位已复位，恢复正常营业。',
]
const firstMedia = () => JSON.stringify(
  [fileRefs('film', '现场视频.mp4'), fileRefs('danger', '现场照片.jpg')].flatMap(list => JSON.parse(list) as object[]),
)
/** The next thing that the control room has to say. */
const reportOf = ({ buildingId, commits }: RealFireRow, createTime: string): HandlingReport => {
  const { plazaId } = buildings.find(building => building.buildingId === buildingId)!
  return {
    id: newId(), handlerMessage: messages[Math.min(commits.length, messages.length - 1)], createTime,
    handlerUserName: membersBelow(plazaId)[0]?.fullName ?? '',
    handlerImages: commits.length ? fileRefs('place', '复查照片.jpg') : firstMedia(),
  }
}

/** Hours since the first alarm, how far it is, and the reports that have come. */
type Seed = [hours: number, status: RealFireRow['status'], reports: number]
const seeds: Seed[] = [
  [0.01, '0', 0], [0.6, '0', 1], [3, '1', 2],
  ...Array.from({ length: 13 }, (_, n): Seed => [
    30 + n * 53, n % 6 === 3 ? '0' : n % 6 === 1 ? '1' : '2', n % 6 === 3 ? 0 : 1 + (n % 2),
  ]),
]

export const realFires = table<RealFireRow>(() => seeds.map(([hours, status, reports], at) => {
  const { buildingId } = buildings[at % 2]!
  const points = devicesIn(buildingId)
  const first = hoursAgo(hours)
  const row: RealFireRow = {
    id: newId(), alarmIds: [], buildingId, createTime: first, status, commits: [], owedSince: reports ? 0 : Date.now(),
    relations: Array.from({ length: 1 + (at % 4) }, (_, n) => ({
      createTime: hoursAgo(hours * (1 - n * 0.02)), updateTime: n ? '' : hoursAgo(hours * 0.98),
      processResultSr: n ? '' : '疑似真实火警', pointNum: 1 + n,
      pointTypeStr: [...new Set([points[at]!, points[at + n + 1]!].map(({ devTypeName }) => devTypeName))].join(','),
    })),
  }
  for (let n = 0; n < reports; n++) {
    const time = (part: number) => hoursAgo(hours * (0.9 - (n + part) * 0.2))
    const isAnswered = n < reports - 1 || status !== '0'
    row.commits.push({
      ...reportOf(row, time(0)), ...(isAnswered && {
        recoverMessage: n < reports - 1 || status === '1' ? '继续跟进' : '妥善处理', recoverName: '林晓岚', recoverTime: time(0.5),
      }),
    })
  }
  if (status === '1') row.owedSince = Date.now()
  return row
}))

/** Alarms of a building that somebody has confirmed as a fire are followed like a suspected one. */
export function followFire(alarms: Alarm[]) {
  const fresh = alarms.filter(({ id }) => !realFires.some(({ alarmIds }) => alarmIds.includes(id)))
    .sort((one, other) => one.firstTime.localeCompare(other.firstTime))
  const [first] = fresh
  if (first) realFires.unshift({
    id: newId(), alarmIds: fresh.map(({ id }) => id), buildingId: first.buildingId, createTime: first.firstTime,
    status: '0', commits: [], owedSince: Date.now(),
    relations: fresh.map(({ firstTime, devTypeName }) => ({
      createTime: firstTime, updateTime: hoursAgo(), processResultSr: '确认火警', pointNum: 1, pointTypeStr: devTypeName,
    })),
  })
}

export const dayLength = 86_400_000
export const isPast = ({ status, createTime }: RealFireRow) =>
  status === '2' || Date.now() - millisecondsOf(createTime) > dayLength

/** Milliseconds until the control room reports; tests shorten it. */
export const controlRoomDelay = cell(() => 45_000)

/** The record as it stands by now. */
export function caughtUp(row: RealFireRow): RealFireRow {
  if (row.owedSince && !isPast(row) && Date.now() - row.owedSince >= controlRoomDelay.value) {
    row.owedSince = 0
    row.commits.push(reportOf(row, hoursAgo()))
  }
  return row
}

export const summaryOf = ({ id, buildingId, createTime, status, relations }: RealFireRow): RealFire => ({
  id, buildName: buildings.find(building => building.buildingId === buildingId)!.buildingName, createTime,
  ysFire: relations.length, cfFire: status === '2' ? 1 : 0,
  pointNum: relations.reduce((sum, { pointNum }) => sum + Number(pointNum), 0), handlerStatus: status,
})
