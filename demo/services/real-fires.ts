/*
 * Serves real fire alarms and the records of a building's devices, both limited to the buildings
 * of the user. Alarms are split into recent open ones, recent handled ones and past ones by status
 * and isPast. A comment on the latest report moves an alarm between these lists by changing its
 * status.
 */
import type { DeviceRecord, DeviceRecordQuery } from '../../src/api/service/supervision.ts'
import { buildingsOf } from '../buildings.ts'
import { linkages, supervisions } from '../device-records.ts'
import type { Account } from '../people.ts'
import { caughtUp, isPast, type RealFireRow, realFires, summaryOf } from '../real-fires.ts'
import { type Call, refuse, service } from '../service.ts'
import { pageOf } from '../store.ts'
import { hoursAgo } from '../time.ts'

const own = (user: Account) => {
  const buildings = buildingsOf(user)
  return realFires.filter(row => buildings.some(({ buildingId }) => buildingId === row.buildingId))
}
/**
 * Builds a handler for one condition, so that the paged lists share the limit to own buildings and
 * count their total before paging.
 */
const paged = (holds: (row: RealFireRow) => boolean) =>
  ({ user, body: { pageNo, pageSize } }: Call<{ pageNo: number; pageSize: number }>) => {
    const rows = own(user).filter(holds)
    return { data: pageOf(rows, pageNo, pageSize).map(summaryOf), totalCount: rows.length }
  }

service('/api/api-xf-fire/fire/real', {
  'GET recentRealFireAlarm': ({ user }) =>
    own(user).filter(row => row.status === '0' && !isPast(row)).map(summaryOf),
  'POST recentRealFireAlarmNearly': paged(row => row.status === '1' && !isPast(row)),
  'POST historyRealFireAlarm': paged(isPast),
  'GET getFireDetail'({ user, query }) {
    // An id from a building of someone else is treated like an unknown one, and the reply is
    // undefined.
    const row = own(user).find(({ id }) => id === query.id)
    return row && { relations: row.relations, commits: caughtUp(row).commits }
  },
  'POST addCommit'({ user, body }: Call<{ commitId: string; recoverMessage: string; handlerStatus: '1' | '2' }>) {
    // Only the newest report of an alarm can be answered, so the id of an earlier one finds no row
    // and is refused.
    const row = own(user).find(({ commits }) => commits.at(-1)?.id === body.commitId)
    const report = row?.commits.at(-1)
    // A recoverTime means the report has been commented on. Checking it before the write keeps a
    // second comment from replacing the first.
    if (!row || !report || report.recoverTime || isPast(row)) throw refuse('该处理进度已评论，请刷新后查看')
    Object.assign(report, { recoverMessage: body.recoverMessage, recoverName: user.fullName, recoverTime: hoursAgo() })
    row.status = body.handlerStatus
    // The clock starts again with each comment that leaves the alarm at status 1; status 2 leaves
    // owedSince as it was.
    if (row.status === '1') row.owedSince = Date.now()
  },
})

// ---- what the devices of a building reported ----------------------------------------------------------------

const recorded = (rows: (DeviceRecord & { buildingId: string })[]) =>
  ({ user, body: { page, pageSize, requestParam } }: Call<DeviceRecordQuery>) => {
    const { buildingId, startTime, endTime } = requestParam
    if (!buildingsOf(user).some(building => building.buildingId === buildingId)) return { records: [] }
    // Brings the record's time into the dotted form of the requested range, so 2024-05-03 becomes
    // 2024.05.03. Compared as text, year first and zero-padded, such days sort by date, and both
    // ends of the range are included.
    const dayOf = ({ reportedTime }: DeviceRecord) => reportedTime.slice(0, 10).replaceAll('-', '.')
    const found = rows.filter(row =>
      row.buildingId === buildingId && dayOf(row) >= startTime && (!endTime || dayOf(row) <= endTime))
    // The buildingId serves only for the filter and is taken off before the reply.
    return { records: pageOf(found, page, pageSize).map(({ buildingId: _, ...record }) => record) }
  }
service('/api/api-xf-fire', {
  'POST base-dev-supervise/findDevSuperivseByBuildId': recorded(supervisions),
  'POST base-device-linkage/findDevLinkageByBuildId': recorded(linkages),
})
