import { get, postJson } from '@/api/http'
import type { FirePage, FireReply } from './fire-monitor'

const apiXfFire = '/api/api-xf-fire'
const faults = `${apiXfFire}/faultApp`

export interface Fault {
  id: string
  buildingName: string
  /** When it was reported first, and last. */
  startTime: string
  endTime: string
  fasName: string
  /** The kind of fault. */
  dataType: string
}

export interface RepairDevice {
  devName: string
  devCount?: number | string
  /** Of one, in yuan. */
  devPrice?: number | string
}
export interface RepairOrder {
  id: string
  faultId: string
  buildingName: string
  pointCode: string
  pointDesc: string
  devArr?: RepairDevice[]
  /** What was done. */
  comment?: string
}

/** A step of a repair: "0" reported, "1" begun, "2" completed, "3" given to somebody. */
export interface RepairStep {
  flg: string
  time: string
  repairman?: string
  startUser?: string
  endUser?: string
}

/** A system, one of its loops, or a point of that loop. */
export interface FaultPoint {
  fasName?: string
  loopCodeName?: string
  pointId?: string
  pointNumber?: string
  pointDesc?: string
}

export interface TeamMember {
  userId: string
  userName: string
  mobile?: string | null
  position?: string | null
  /** "0" leads the team. */
  role?: string
}
export interface Team {
  teamName: string
  users?: TeamMember[] | null
}
export interface TeamRoster {
  /** Of the plaza … */
  sgList?: Team[] | null
  /** … and of the companies that maintain it. */
  wbList?: Team[] | null
}

export interface RepairRequest {
  buildingId: string
  buildingName: string
  executorId?: string
  repairComment: string
  /** Addresses of the photos, joined by commas. */
  path: string
  pointId: string
  isWb: '0' | '1'
  faultType: '0'
  faultSource: '0'
}

export interface Completion {
  id: string
  comment: string
  devArr: RepairDevice[]
}

export interface FaultCounts {
  day: string
  systemNum: number
  manualNum: number
  fixedNum: number
  ignoredNum: number
}

const faultList = get<
  FireReply<FirePage<Fault>>, [buildingId: string, faultStatus: string, pageIndex: number, pageRows: number]
>(`${faults}/faultList?buildingId={buildingId}&faultStatus={faultStatus}&pageIndex={pageIndex}&pageRows={pageRows}`)
const faultStatistics = get<FireReply<FaultCounts[]>, [buildingId: string, perft: number]>(
  `${faults}/faultStatistics?buildingId={buildingId}&perft={perft}`,
)
const repairList = get<FireReply<FirePage<RepairOrder>>, [buildingId: string, page: number, pageSize: number]>(
  `${faults}/getRepairList?buildingId={buildingId}&pageIndex={page}&pageRows={pageSize}`,
)
const faultDetail = get<FireReply<{ repairLine?: RepairStep[] } | null>, [id: string, type: string, status: string]>(
  `${faults}/getDetail?id={id}&type={type}&status={status}`,
)
const pointsByStep = get<FireReply<FaultPoint[]>, [buildingId: string, fasName: string, loopName: string]>(
  `${faults}/getFaultPointInfoByStep?buildingId={buildingId}&fasName={fasName}&loopName={loopName}`,
)

export const faultApi = {
  faultList: ({
    buildingId, faultStatus, pageIndex, pageRows,
  }: { buildingId: string; faultStatus: string; pageIndex: number; pageRows: number }) =>
    faultList(buildingId, faultStatus, pageIndex, pageRows),
  dealBeginning: postJson<FireReply<unknown>, [body: { faultIdList: string[] }]>(`${faults}/dealBeginning`),
  completeFaultOrFireInfo: postJson<FireReply<unknown>, [completion: Completion]>(`${faults}/completeFaultOrFireInfo`),
  /** `perft`: 0 the last 7 days, 1 the last 14. */
  faultStatistics: ({ buildingId, perft }: { buildingId: string; perft: number }) => faultStatistics(buildingId, perft),
  getRepairList: ({ buildingId, page, pageSize }: { buildingId: string; page: number; pageSize: number }) =>
    repairList(buildingId, page, pageSize),
  getRepairInfo: get<FireReply<RepairOrder | null>, [id: string]>(`${faults}/getRepairInfo?id={id}`),
  getFaultAppDetail: ({ id, type, status }: { id: string; type: string; status: string }) =>
    faultDetail(id, type, status),
  findSgTeamInfoById: get<TeamRoster | null, [buildingId: string]>(
    `${apiXfFire}/sys-sg-team/findSgTeamInfoById?buildingId={buildingId}`,
  ),
  /** The building's systems, the loops of one, or the points of a loop: what is named decides. */
  getFaultPointInfoByStep: ({
    buildingId, fasName, loopName,
  }: { buildingId: string; fasName: string; loopName: string }) => pointsByStep(buildingId, fasName, loopName),
  getRepair: postJson<FireReply<unknown>, [report: RepairRequest]>(`${faults}/getRepair`),
}
