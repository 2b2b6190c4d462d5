import { get, postJson } from '@/api/http'
import type { TeamRoster } from './fault'
import { fireMonitorApi, type FireReply } from './fire-monitor'

const apiXfFire = '/api/api-xf-fire'
const alarms = `${apiXfFire}/fireAlarmApp`

export interface Person {
  userId: string
  fullName: string
}

export interface AlarmCounts {
  /** The day. */
  firstTime: string
  normalCounts: number
  overTimeCounts: number
  wrongCounts: number
  confirmCounts: number
  testCounts: number
}

/** How a false alarm is filed. */
export interface FalseAlarmFiling {
  fireRemark: string
  checkUser: string
  checkerId: string
  isWalkingStreet: string
  id: string
  paths: string
  checkTime: string
  isBatch: '1' | ''
}

/** A device test ("0") says no more than which alarm it was, a run test ("1") and a true fire ("2") what was found. */
export interface TestFiling {
  typeSubdivision: '0' | '1' | '2'
  id: string
  isBatch: '1' | ''
  paths?: string
  cause?: string
  checkTime?: string
  videoUrl?: string
  testUnit?: string
  tester?: string
  organizer?: string
  checkUser?: string
  checkerId?: string
  isWalkingStreet?: string
  standardCost?: string
}

/** What proves that somebody was at the point: three photos and what he found. */
export interface Verification {
  id: string
  picPaths: { mark: string; path: string; pathJson: unknown }[]
  uploadTime: string
  checkTime: string
  fireType: string
}
export interface BatchPhoto {
  mark: string
  picPath: string
  imgJson: unknown
  updateTime?: string
  checkTime: number
}
export interface BatchVerification {
  /** Joined by commas, as is `checkTime`. */
  id: string
  /** Each holds the photos under the id of its alarm. */
  picPaths: Record<string, BatchPhoto[]>[]
  fireType: string
  checkTime: string
  uploadTime: string
}

const numbersOfAlarm = get<FireReply<AlarmCounts[]>, [buildingId: string, svOrElv: string | number]>(
  `${alarms}/numbersOfAlarm?buildingId={buildingId}&svOrElv={svOrElv}`,
)
const teamsOf = get<TeamRoster | null, [buildingId: string]>(
  `${apiXfFire}/sys-sg-team/findSgTeamInfoById?buildingId={buildingId}`,
)

export const fireAlarmTestApi = {
  /** Of the last so many days. */
  numbersOfAlarm: ({ buildingId, svOrElv }: { buildingId: string; svOrElv: string | number }) =>
    numbersOfAlarm(buildingId, svOrElv),
  pendingInfo: fireMonitorApi.pendingInfo,
  /** Causes of false alarms. */
  wbyysz_1_jkt: get<{ id: string; configStrVal?: string }[] | null, []>(
    `${apiXfFire}/base-event-statistics/queryCause/wbyysz_1_jkt`,
  ),
  commitAttentionManually: postJson<FireReply<unknown>,
    [filing: FalseAlarmFiling]>(`${alarms}/commitAttentionManually`),
  /** Who runs to the points of a building. */
  getPaoDianName: get<FireReply<Person[]>, [buildingId: string]>(
    `${apiXfFire}/monitor-window/getPaoDianName?buildingId={buildingId}`,
  ),
  submitTestFireInfo: postJson<FireReply<unknown>, [filing: TestFiling]>(`${alarms}/submitTestFireInfo`),
  getTestUnitName: get<FireReply<Person[]>, []>(`${apiXfFire}/monitor-window/getTestUnitName`),
  findSgTeamInfoById: ({ buildingId }: { buildingId: string }) => teamsOf(buildingId),
  commitList: postJson<FireReply<unknown>, [verification: BatchVerification]>(`${alarms}/commitList`),
  postCommitPics: postJson<FireReply<unknown>, [verification: Verification]>(`${alarms}/commitPics`),
}
