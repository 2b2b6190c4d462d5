import { get, postJson } from '@/api/http'
import type { PageReply, Paging } from '@/api/types'

/** An alarm that may be a real fire. */
export interface RealFire {
  id: string
  buildName: string
  createTime: string
  /** Suspected and real fires in it. */
  ysFire: number | string
  cfFire: number | string
  pointNum: number | string
  /** "1" is being followed, "2" is settled; anything else waits for an answer. */
  handlerStatus: string
}

export interface RelatedAlarm {
  createTime: string
  updateTime?: string
  processResultSr?: string
  pointNum?: number | string
  /** Kinds of points, joined by commas. */
  pointTypeStr?: string
}

/** What the control room reported, and what it was answered. */
export interface HandlingReport {
  id: string
  handlerMessage?: string
  handlerUserName?: string
  createTime: string
  /** JSON text of a list of files. */
  handlerImages?: string
  recoverMessage?: string
  recoverName?: string
  /** Empty until it is answered. */
  recoverTime?: string
}

export interface RealFireDetail {
  relations?: RelatedAlarm[] | null
  commits?: HandlingReport[] | null
}

type RealFires = Partial<PageReply<RealFire>> | null

const base = '/api/api-xf-fire/fire/real'

export const realFireApi = {
  getIngRealFire: get<RealFire[] | null, []>(`${base}/recentRealFireAlarm`),
  getHistoryRealFire: postJson<RealFires, [page: Paging]>(`${base}/historyRealFireAlarm`),
  getHistoryRealFireNearly: postJson<RealFires, [page: Paging]>(`${base}/recentRealFireAlarmNearly`),
  getFireDetail: get<RealFireDetail | null, [id: string]>(`${base}/getFireDetail?id={id}`),
  addCommit: postJson<unknown, [answer: { commitId: string; recoverMessage: string; handlerStatus: '1' | '2' }]>(
    `${base}/addCommit`,
  ),
}
