/*
 * Serves the ledgers of equipment and alarm points, the classes and spaces they are filtered by,
 * and the adjustments in which points are changed. A request that names a project is resolved to a
 * plaza for the user; one that has just an id is held against the user's own plazas. Changes do
 * not touch the ledger lists here: an adjustment is generated first, temporary points are saved,
 * copied or deleted in it, and then it is started. Each of these steps demands the right that
 * belongs to the kind of ledger.
 */
import type { Classification, LedgerQuery, Point, PointAdjustment } from '../../src/api/service/ledger.ts'
import {
  adjustmentFor, adjustments, copyPoints, generate, keepTempPoint, ledgers, pendingOf, ratioOf, recordOf,
  removeAdjustment, removeTempPoint, startAdjustment, tempPage, tempPointById, tempRecord,
} from '../adjustments.ts'
import { deviceClasses, devicesOf, ledgerRecord, spaceRecord, spacesOn, systemFor } from '../ledger-devices.ts'
import { alarmPointsOf } from '../ledger-points.ts'
import { machines } from '../machines.ts'
import { defineModules } from '../modules.ts'
import { plazaOfProject, plazaProjectsOf, type Unit } from '../organisation.ts'
import type { Account } from '../people.ts'
import { demand } from '../rights.ts'
import { type Call, refuse, service } from '../service.ts'
import { cell, pageOf } from '../store.ts'

/**
 * The keys are the kinds used throughout: they also pick the ledger, select the temporary points
 * service and stand in adjustment.kind. A further kind needs an entry here, or its changes have no
 * right to demand.
 */
const rights: Record<string, string> = { equipment: 'device-info', point: 'device-alarm' }
// Nothing else leads to it.
defineModules('project', [[
  '设备台账明细', '一台设备的台账信息', 'bms-performance/shebeitaizhang',
  `/pages/subsystem/bms-construction/deviceManager/deviceDetail/index?id=${machines[0]!.id}`,
  { PERMISSION_KEY_: rights.equipment },
]])

const plazasOf = (user: Account) => plazaProjectsOf(user).map(({ projectId }) => plazaOfProject(user, projectId))
/**
 * Takes the user first and returns a test for a plaza id, the form in which adjustmentFor wants
 * it.
 */
const isMine = (user: Account) => (plazaId: string) => plazasOf(user).some(({ id }) => id === plazaId)

// ---- classes, spaces and numbers ------------------------------------------------------------------------------------

const distinct = (rows: Classification[]) => [...new Map(rows.map(row => [row.CODE_, row])).values()]
/**
 * The parent's code sits in a text with single quotes, so it is cut out by pattern:
 * 'PARENT_CODE_':'A1' gives A1. Without such a part the result is undefined.
 */
const parentIn = ({ body }: Call<{ params: string }>) => /'PARENT_CODE_':'([^']*)'/.exec(body.params)?.[1]
// Three levels are read from the same rows: systems, the subsystems of a system, and the types of
// a subsystem. Since a system or subsystem recurs on many rows, the upper two levels go through
// distinct, which keeps one entry per code in the order of first appearance.
service('/api/api-form/form/core/formCustomQuery', {
  'POST queryForJson_queryEquipmentSystem': () => distinct(deviceClasses.map(({ SYSTEM_CODE_, SYSTEM_NAME_ }) =>
    ({ CODE_: SYSTEM_CODE_!, NAME_: SYSTEM_NAME_! }))),
  'POST queryForJson_queryEquipmentSubSystem': (call: Call<{ params: string }>) => distinct(deviceClasses
    .filter(({ SYSTEM_CODE_ }) => SYSTEM_CODE_ === parentIn(call))
    .map(({ SUB_SYSTEM_CODE_, SUB_SYSTEM_NAME_ }) => ({ CODE_: SUB_SYSTEM_CODE_!, NAME_: SUB_SYSTEM_NAME_! }))),
  'POST queryForJson_queryEquipmentType': (call: Call<{ params: string }>) =>
    deviceClasses.filter(({ SUB_SYSTEM_CODE_ }) => SUB_SYSTEM_CODE_ === parentIn(call)),
  'POST queryForJson_queryClassCode': () => deviceClasses,
})
/**
 * Raised before it is read, so a start at 1000 hands out 1001 first and no number twice while the
 * cell keeps its value.
 */
const lastNumber = cell(() => 1000)
service('/api/api-system/system/core/sysSeqId', { 'GET genSeqNo': () => String(++lastNumber.value) })

service('/api/api-construction/construction/wspace/wSpace', {
  'POST getSpacePage'({ user, body: { params, pageNo, pageSize } }: Call<LedgerQuery>) {
    const found = spacesOn(plazaOfProject(user, params.projectId).id, params.floorId)
    // The total is taken from all spaces found, not from the page, so that the client can tell
    // whether more follow.
    return { data: pageOf(found, pageNo, pageSize).map(spaceRecord), totalCount: found.length }
  },
})

// ---- the two ledgers and their adjustments --------------------------------------------------------------------------

function found(user: Account, kind: string, project: string | undefined, { params, pageNo, pageSize }: LedgerQuery) {
  // The kind supplies both the source of the points and the way to match them, which lets one
  // function serve both ledgers. Filtering comes before paging, so totalCount counts all matches.
  const { pointsOf, matches } = ledgers[kind]!
  const rows = pointsOf(plazaOfProject(user, project).id).filter(point => matches(point, params))
  return { rows: pageOf(rows, pageNo, pageSize), totalCount: rows.length }
}
/**
 * The request has an id but no project, so all plazas of the user are searched. A point in
 * somebody else's plaza gets the same refusal as one that does not exist.
 */
const pointFor = <Row extends Point>(user: Account, pointsOf: (plazaId: string) => Row[], id?: string) => {
  const point = plazasOf(user).flatMap(({ id: plazaId }: Unit) => pointsOf(plazaId)).find(one => one.id === id)
  if (!point) throw refuse('该点位不存在')
  return point
}
type Temp = Call<{ params: Record<string, string>; pageNo: number; pageSize: number }>
/** Both kinds of temporary points are kept in the same way. */
const tempPointsService = (kind: string, read: string, key: string) => {
  // The way into every change: first the right for this kind, then an adjustment in one of the
  // user's plazas. The last argument, true, is passed wherever something is changed and left out
  // where it is just read.
  const change = (user: Account, id?: string) => {
    demand(user, rights[kind]!)
    return adjustmentFor(isMine(user), id, true)
  }
  const pointOf = (user: Account, id?: string) => {
    const point = tempPointById(id)
    if (!point) throw refuse('该点位不在调改中')
    // The result is not needed; the call holds the point's adjustment against the user's plazas
    // before the point is handed out.
    adjustmentFor(isMine(user), point.adjustmentId)
    return point
  }
  return {
    'POST queryList'({ user, body: { params, pageNo, pageSize } }: Temp) {
      const id = params.Q_ADJUSTMENT_ID__S_EQ
      // Without an adjustment id there is nothing to look up, and the list is simply empty.
      return id ? tempPage(adjustmentFor(isMine(user), id).id, pageNo, pageSize) : []
    },
    // The two services name this route and its id differently, hence the parameters:
    // getEquipmentTempPointById with id, and get with pkId.
    [`GET ${read}`]: ({ user, query }: Call) => tempRecord(pointOf(user, query[key])),
    'POST save'({ user, body }: Call<Point<'adjustmentId'>>) {
      const adjustment = change(user, body.adjustmentId)
      // Equipment alone passes through systemFor, and does so before the point is kept.
      if (kind === 'equipment') systemFor(adjustment.plazaId, body)
      keepTempPoint(adjustment, body)
    },
    'POST saveBatchByPointId': ({ user, body }: Call<{ ids: string[]; adjustmentId: string }>) =>
      copyPoints(change(user, body.adjustmentId), body.ids),
    'POST del'({ user, query }: Call) {
      // The request names the point alone, so its adjustment is read from the point. Being allowed
      // to see it is not enough to delete it: change() still demands the right.
      const { id, adjustmentId } = pointOf(user, query.ids)
      change(user, adjustmentId)
      removeTempPoint(id)
    },
  }
}

const core = '/api/api-construction/construction/core'
service(`${core}/equipment`, {
  'POST getEquipmentPage'({ user, body }: Call<LedgerQuery>) {
    // This ledger's query calls the project projectId, while the one for alarm points calls it
    // project; found takes it separately for that reason.
    const { rows, totalCount } = found(user, 'equipment', body.params.projectId, body)
    return { data: rows.map(ledgerRecord), totalCount }
  },
  'GET getEquipmentById': ({ user, query }) => ledgerRecord(pointFor(user, devicesOf, query.id)),
})
service(`${core}/alarmPoint`, {
  'POST getAlarmPointPage'({ user, body }: Call<LedgerQuery>) {
    const { rows: data, totalCount } = found(user, 'point', body.params.project, body)
    return { data, totalCount }
  },
  'GET get': ({ user, query }) => pointFor(user, alarmPointsOf, query.pkId),
  'GET getPointTypeCount'({ user, query }) {
    // Keeps repeated types, because the count is taken from them: a, b, a gives a with 2 and b
    // with 1.
    const types = alarmPointsOf(plazaOfProject(user, query.projectId).id).map(({ deviceType }) => deviceType)
    return [...new Set(types)]
      .map(deviceType => ({ deviceType, count: types.filter(type => type === deviceType).length }))
  },
})
service(`${core}/equipmentPointTemp`, tempPointsService('equipment', 'getEquipmentTempPointById', 'id'))
service(`${core}/alarmPointTemp`, tempPointsService('point', 'get', 'pkId'))

service(`${core}/pointAdjustment`, {
  'POST getPointAdjustmentPage'({ user, body: { params, pageNo, pageSize } }: Call<LedgerQuery>) {
    const plaza = plazaOfProject(user, params.projectId)
    // The kind has to match exactly, while an empty applyType lets adjustments of every type
    // through.
    const rows = adjustments.filter(({ plazaId, kind, applyType }) =>
      plazaId === plaza.id && kind === params.applyPointType && (!params.applyType || applyType === params.applyType))
    return { data: pageOf(rows, pageNo, pageSize).map(recordOf), totalCount: rows.length }
  },
  'POST genApply'({ user, body }: Call<PointAdjustment>) {
    // No adjustment exists yet that could tell the kind, so it is taken from the request.
    demand(user, rights[body.applyPointType ?? ''] ?? '')
    return generate(user, plazaOfProject(user, body.projectId), body)
  },
  'GET getProcessAdjustment': ({ user, query }) =>
    pendingOf(plazaOfProject(user, query.projectId), query.applyPointType),
  'GET getPointNumberAndRatio/:id': ({ user, params }) => ratioOf(adjustmentFor(isMine(user), params.id)),
  'POST startPointAdjustmentProcess'({ user, body }: Call<{ id: string; desc: string }>) {
    // The adjustment is looked up before the right is demanded, since its kind decides which right
    // that is.
    const adjustment = adjustmentFor(isMine(user), body.id, true)
    demand(user, rights[adjustment.kind]!)
    startAdjustment(user, adjustment, body.desc)
  },
  'POST del'({ user, query }) {
    // Despite its plural name, ids is passed on as one adjustment id. As above, the kind is known
    // only after the lookup.
    const adjustment = adjustmentFor(isMine(user), query.ids, true)
    demand(user, rights[adjustment.kind]!)
    removeAdjustment(adjustment)
  },
})
