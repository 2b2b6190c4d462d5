/*
 * Takes faults through their repair and answers the lists around it. A fault goes from pending to
 * repairing to done, and each step adds an entry with time and repairer to its line, which
 * getDetail returns as repairLine. Completion also gives it an order id, by which getRepairInfo
 * finds it later. New faults come in through getRepair, whose form can pick a device step by step.
 * Changes are made on the shared fault objects themselves.
 */
import type { Completion, RepairRequest } from '../../src/api/service/fault.ts'
import { faultStates } from '../../src/catalogue/fire-codes.ts'
import { buildingsOf } from '../buildings.ts'
import {
  faultById, faultCountsOf, faultRecordOf, faults, faultsAt, orderOf, ordersOf, reportFault,
} from '../faults.ts'
import { type Device, devicesIn } from '../fire-devices.ts'
import { teamsOf } from '../fire-teams.ts'
import { type Call, fireRefusal, fireReply, service } from '../service.ts'
import { pageOf } from '../store.ts'
import { hoursAgo } from '../time.ts'

/**
 * Takes the handler's whole query, so the paging fields may be missing and then mean page 1 with
 * ten rows. totalRows counts the full list, not the page.
 */
const paged = <Row>(rows: Row[], { pageIndex = '1', pageRows = '10' }: Record<string, string>) => fireReply({
  tableData: pageOf(rows, pageIndex, pageRows), pageParam: { totalRows: rows.length },
})
/**
 * The set keeps each name once, in the order of its first device.
 */
const namesOf = (points: Device[], key: 'fasName' | 'loopCodeName') => [...new Set(points.map(point => point[key]))]

service('/api/api-xf-fire/faultApp', {
  'GET faultList': ({ query }) => paged(faultsAt(query.buildingId!, query.faultStatus!).map(faultRecordOf), query),
  'POST dealBeginning'({ user, body: { faultIdList } }: Call<{ faultIdList: string[] }>) {
    const found = faultIdList.map(faultById)
    // All faults are checked before the first is changed, so one that is already taken leaves the
    // whole batch as it was. An unknown id has no status and fails the same test; the empty list
    // needs its own, as some() finds nothing in it.
    if (!found.length || found.some(fault => fault?.status !== faultStates.pending))
      return fireRefusal('故障已被处理，请刷新列表')
    for (const fault of found) {
      fault!.status = faultStates.repairing
      // flg '1' marks the start of a repair, '2' its completion.
      fault!.line.push({ flg: '1', time: hoursAgo(), repairman: user.fullName })
    }
    return fireReply()
  },
  'POST completeFaultOrFireInfo'({ user, body: { id, comment, devArr } }: Call<Completion>) {
    const fault = faultById(id)
    // Completion is allowed from repairing only, so it can neither skip the start nor happen
    // twice.
    if (fault?.status !== faultStates.repairing) return fireRefusal('故障已被处理，请刷新列表')
    // The order id is derived from the fault id: fault 17 becomes order R17.
    Object.assign(fault, { status: faultStates.done, comment, devArr, orderId: `R${id}`, endTime: hoursAgo() })
    fault.line.push({ flg: '2', time: hoursAgo(), repairman: user.fullName })
    return fireReply()
  },
  'GET faultStatistics': ({ query: { buildingId = '', perft } }) =>
    fireReply(faultCountsOf(buildingId, perft === '1' ? 14 : 7)),

  'GET getRepairList': ({ query }) => paged(ordersOf(query.buildingId!), query),
  'GET getRepairInfo'({ query }) {
    const fault = faults.find(({ orderId }) => orderId === query.id)
    // An unknown order leads to a reply without data, not to a refusal.
    return fireReply(fault && orderOf(fault))
  },
  'GET getDetail'({ query }) {
    const fault = faultById(query.id!)
    return fireReply(fault && { ...faultRecordOf(fault), repairLine: fault.line })
  },

  'GET getFaultPointInfoByStep'({ query: { buildingId = '', fasName, loopName } }) {
    // One address serves three steps of a choice. Without fasName it lists the systems of the
    // building, with it the loops of that system, and with loopName as well the single points. A
    // loopName without fasName is ignored, since the first step answers before it is read.
    const all = devicesIn(buildingId)
    if (!fasName) return fireReply(namesOf(all, 'fasName').map(name => ({ fasName: name })))
    const own = all.filter(point => point.fasName === fasName)
    if (!loopName) return fireReply(namesOf(own, 'loopCodeName').map(loopCodeName => ({ fasName, loopCodeName })))
    return fireReply(own.filter(({ loopCodeName }) => loopCodeName === loopName)
      .map(({ pointId, pointNumber, pointDesc }) => ({ pointId, pointNumber, pointDesc })))
  },
  'GET findWbTeamInfoByBuildId': ({ user }) => fireReply(buildingsOf(user).flatMap(
    ({ buildingId }, index) => (index ? [] : (teamsOf(buildingId).wbList ?? [])),
  )),
  'POST getRepair'({ user, body }: Call<RepairRequest>) {
    reportFault(body, user)
    return fireReply()
  },
})
