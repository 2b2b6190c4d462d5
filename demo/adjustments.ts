import type { AlarmPoint, Device, Params, Point, PointAdjustment } from '../src/api/service/ledger.ts'
import { devicesOf, keepDevice, matchesDevice, removeDevice } from './ledger-devices.ts'
import { alarmPointsOf, keepAlarmPoint, matchesPoint, removeAlarmPoint } from './ledger-points.ts'
import { plazas, projectOf, type Unit, unitById } from './organisation.ts'
import { type Account, accounts } from './people.ts'
import { refuse } from './service.ts'
import { newId, pageOf, table } from './store.ts'
import { hoursAgo } from './time.ts'
import { defineApproval, startProcess } from './workflow.ts'

/** What people want changed in the ledgers; an approval changes them. */

// ---- the ledgers ------------------------------------------------------------------------------------------------

interface Ledger {
  noun: string
  pointsOf: (plazaId: string) => (Point & { id: string })[]
  matches: (point: Point, params: Params) => boolean
  keep: (plazaId: string, id: string | undefined, point: Point, applicant: string) => void
  remove: (id: string, applicant: string) => void
  nameOf: (point: Point) => string
}
export const ledgers: Record<string, Ledger> = {
  equipment: {
    noun: '设备', pointsOf: devicesOf, matches: matchesDevice, keep: keepDevice, remove: removeDevice,
    nameOf: ({ name, equipNo }: Device) => `${name}（${equipNo || '无编号'}）`,
  },
  point: {
    noun: '点位', pointsOf: alarmPointsOf, matches: matchesPoint, keep: keepAlarmPoint, remove: removeAlarmPoint,
    nameOf: ({ pointName, pointNumber }: AlarmPoint) => `${pointName}（${pointNumber}）`,
  },
}

// ---- adjustments ------------------------------------------------------------------------------------------------

interface Adjustment {
  id: string
  plazaId: string
  kind: string
  applyType: string
  operateType: string
  status: string
  applicant: string
  date: string
  desc: string
}
interface TempPoint {
  id: string
  adjustmentId: string
  /** The ledger's point that it stands for. */
  of?: string
  record: Point
}

const typeNames: Record<string, string> = { add: '点位新增', update: '点位修改', delete: '点位删除' }
const { fullName } = accounts.find(({ account }) => account === 'worker')!

/** What has been removed, or was never approved, is not in the ledger. */
const spareOf = (record: Point): Point => Object.fromEntries(Object.entries(record).map(([key, text = '']) =>
  [key, ['name', 'pointName'].includes(key) ? `备用${text}` : ['equipNo', 'pointNumber'].includes(key) ? `${text}B` : text]))

/** The first plaza has a history, in which nothing is pending: that would hold up all others. */
export const adjustments = table<Adjustment>(() => Object.keys(ledgers).flatMap(kind =>
  Array.from({ length: 13 }, (_, at) => ({
    id: newId(), plazaId: plazas()[0]!.id, kind, applyType: ['update', 'add', 'delete'][at % 3]!,
    operateType: at % 5 === 3 ? '1' : '0', status: ['success', 'refuse', 'success', 'cancel'][at % 4]!,
    applicant: fullName, date: hoursAgo(24 * (4 + at * 17)), desc: '现场核对后更新台账',
  }))))
const tempPoints = table<TempPoint>(() => Object.entries(ledgers).flatMap(([kind, { pointsOf }]) => {
  const points = pointsOf(plazas()[0]!.id)
  return adjustments.filter(one => one.kind === kind).flatMap(({ id, applyType, status }, at) =>
    points.slice(at * 3, at * 3 + 1 + (at % 4)).map(({ id: of, ...record }) => {
      const isThere = applyType === 'update' || (applyType === 'add') === (status === 'success')
      return {
        id: newId(), adjustmentId: id, record: isThere ? record : spareOf(record), ...(applyType !== 'add' && { of }),
      }
    }))
}))
export const tempPointsOf = (adjustmentId: string) => tempPoints.filter(point => point.adjustmentId === adjustmentId)

const isEditable = ({ status }: Adjustment) => ['todoStarted', 'refuse', 'cancel'].includes(status)
export const pendingOf = (plaza: Unit, kind?: string) => adjustments.some(adjustment =>
  adjustment.plazaId === plaza.id && adjustment.kind === kind && ['todoStarted', 'running'].includes(adjustment.status))

export function ratioOf({ id, plazaId, kind }: Adjustment) {
  const all = ledgers[kind]!.pointsOf(plazaId).length
  const pointNumber = tempPointsOf(id).length
  return { pointNumber, pointRatio: `${Math.round((pointNumber * 1000) / all) / 10}%` }
}
export const recordOf = (adjustment: Adjustment): PointAdjustment => {
  const plaza = unitById(adjustment.plazaId)!
  const { id, kind, applyType, operateType, status, applicant, date } = adjustment
  return {
    id, applyPointType: kind, applyType, operateType, applyStatus: status, projectId: projectOf(plaza).projectId,
    projectIdName: plaza.name, ...ratioOf(adjustment), applicantUserName: applicant, applicantDate: date,
  }
}

export function generate(
  user: Account, plaza: Unit, { applyPointType = '', applyType = '' }: Partial<PointAdjustment>,
) {
  if (!ledgers[applyPointType] || !typeNames[applyType]) throw refuse('调改类型有误')
  const adjustment: Adjustment = {
    id: newId(), plazaId: plaza.id, kind: applyPointType, applyType, operateType: '0', status: 'todoStarted',
    applicant: user.fullName, date: hoursAgo(), desc: '',
  }
  adjustments.unshift(adjustment)
  return recordOf(adjustment)
}

/** Whoever asks for one may see it; to change it, it must not have been sent off. */
export function adjustmentFor(isMine: (plazaId: string) => boolean, id = '', change = false): Adjustment {
  const adjustment = adjustments.find(one => one.id === id)
  if (!adjustment || !isMine(adjustment.plazaId)) throw refuse('该调改不存在')
  if (change && !isEditable(adjustment)) throw refuse('该调改已提交，不能再修改')
  return adjustment
}
export function removeAdjustment({ id }: Adjustment) {
  adjustments.splice(adjustments.findIndex(one => one.id === id), 1)
  tempPoints.splice(0, tempPoints.length, ...tempPoints.filter(({ adjustmentId }) => adjustmentId !== id))
}

// ---- their points -----------------------------------------------------------------------------------------------

export const tempPointById = (id?: string) => tempPoints.find(point => point.id === id)
export const tempRecord = ({ id, adjustmentId, record }: TempPoint): Point =>
  ({ ...record, id, adjustmentId, type: adjustments.find(one => one.id === adjustmentId)!.kind })
export const tempPage = (id: string, page: number, size: number) => pageOf(tempPointsOf(id), page, size).map(tempRecord)

/** Its project is that of its adjustment, whatever it says itself. */
export function keepTempPoint(adjustment: Adjustment, { id, ...record }: Point) {
  const plaza = unitById(adjustment.plazaId)!
  Object.assign(record, { project: projectOf(plaza).projectId, projectName: plaza.name })
  const former = id ? tempPointsOf(adjustment.id).find(point => point.id === id) : undefined
  if (id && !former) throw refuse('该点位不在本次调改中')
  if (former) former.record = record
  else tempPoints.push({ id: newId(), adjustmentId: adjustment.id, record })
}
/** A point that the adjustment holds already is no second one. */
export function copyPoints(adjustment: Adjustment, ids: string[]) {
  const held = tempPointsOf(adjustment.id).map(({ of }) => of)
  for (const { id: of, ...record } of ledgers[adjustment.kind]!.pointsOf(adjustment.plazaId)) {
    if (!ids.includes(of) || held.includes(of)) continue
    tempPoints.push({ id: newId(), adjustmentId: adjustment.id, of, record })
  }
}
export const removeTempPoint = (id: string) =>
  void tempPoints.splice(0, tempPoints.length, ...tempPoints.filter(point => point.id !== id))

// ---- the approval -----------------------------------------------------------------------------------------------

const process = 'Process_point_adjustment'
const starters = new Map<string, string>()
defineApproval({
  code: process, name: '台账点位调改', approvers: [id => (starters.get(id) === 'manager' ? 'admin' : 'manager')],
  blocks(id) {
    const adjustment = adjustments.find(one => one.id === id)
    return adjustment ? [
      { type: 'kv_table', subTitle: '调改信息', rows: [
        { key: '广场', content: unitById(adjustment.plazaId)!.name },
        { key: '申请类型', content: typeNames[adjustment.applyType] }, { key: '申请说明', content: adjustment.desc },
      ] },
      { type: 'kv_table', subTitle: '点位', rows: tempPointsOf(id).map(({ record }, at) =>
        ({ key: String(at + 1), content: ledgers[adjustment.kind]!.nameOf(record) })) },
    ] : []
  },
  decided(id, isAgreed) {
    const adjustment = adjustments.find(one => one.id === id)
    if (!adjustment) return
    const { plazaId, kind, applyType, applicant } = adjustment
    adjustment.status = isAgreed ? 'success' : 'refuse'
    if (!isAgreed) return
    for (const { of, record } of tempPointsOf(id)) {
      if (applyType === 'delete') ledgers[kind]!.remove(of!, applicant)
      else ledgers[kind]!.keep(plazaId, of, record, applicant)
    }
  },
})
export function startAdjustment(user: Account, adjustment: Adjustment, desc: string) {
  if (!tempPointsOf(adjustment.id).length) throw refuse('当前没有点位')
  Object.assign(adjustment, { status: 'running', desc, applicant: user.fullName, date: hoursAgo() })
  starters.set(adjustment.id, user.account)
  const subject = `${unitById(adjustment.plazaId)!.name}${ledgers[adjustment.kind]!.noun}调改`
  startProcess(process, { subject, starter: user.account, busKey: adjustment.id })
}
