import type { Assignment, CaseFilter, QualityCase, QualityOption } from '../src/api/service/ai-quality.ts'
import { type Member, memberById, members, plazas, unitAbove, unitById } from './organisation.ts'
import { type Account, accounts } from './people.ts'
import { fileRefs } from './pictures.ts'
import { refuse } from './service.ts'
import { soon } from './soon.ts'
import { table } from './store.ts'
import { hoursAgo } from './time.ts'

const options = (...entries: string[]): QualityOption[] => entries.map((entry, at) => {
  const [value, descp] = entry.split(':') as [string, string]
  return { value, descp, pkId: String(at + 1) }
})
/** By the field of a case. Line "5" and level "5" are those of reports. */
export const qualityOptions: Record<string, QualityOption[]> = {
  assignLine: options('1:运营条线', '2:工程条线', '3:安全条线', '4:商户服务条线', '5:监察条线'),
  lightStatus: options('1:红灯', '2:橙灯', '3:绿灯'), dutyJudge: options('1:有责', '2:无责'),
  urgencyLevel: options('1:紧急', '2:特急'),
  complaintLevel: options('1:一般投诉', '2:升级投诉', '3:重大投诉', '5:举报'),
  complaintCategory: options(
    '11:非举报类-环境卫生', '12:非举报类-设施故障', '13:非举报类-服务态度', '21:违规收费', '22:违规用工',
  ),
}
const statusNames: Record<string, string> = {
  1: 'AI分派中', 2: '需人工分派', 3: '待领取', 4: '处理中', 5: '已结案', 6: '无效问题', 7: '重复问题',
}
const nameOf = (field: string, code = '') => qualityOptions[field]?.find(({ value }) => value === code)?.descp ?? ''

interface CaseRow extends QualityCase {
  /** Until when it has to be dealt with. */
  limit: string
  followers: string[]
}

const issues = [
  '三层卫生间地面长期积水，老人差点滑倒，希望尽快处理。', '地下车库B2层照明有一半不亮，取车时看不清路面。',
  '餐饮区油烟味明显，靠近扶梯处尤其严重。', '会员积分兑换时工作人员态度生硬，解释前后不一致。',
  '母婴室空调故障两周，多次反映没有结果。', '停车场出口道闸反应慢，周末排队超过二十分钟。',
]
function placeOf(unitId: string) {
  const [region, city, plaza] = ([3, 2, 1] as const).map(level => unitAbove(unitId, level))
  return {
    region: region?.id, regionName: region?.name, city: city?.id, cityName: city?.name, piazza: plaza?.id,
    piazzaName: plaza?.name,
  }
}
const handledBy = ({ userId, fullName, userNo }: Member) =>
  ({ handler: userId, handlerName: fullName, handlerNo: userNo })

export const qualityCases = table((): CaseRow[] => Array.from({ length: 42 }, (_, n): CaseRow => {
  const assignStatus = String(1 + (n % 7))
  const plaza = plazas()[n % 4 === 3 ? 1 : n % 3 === 0 ? 0 : (n * 5) % plazas().length]!
  const isAssigned = ['3', '4', '5'].includes(assignStatus)
  const manager = accounts.find(({ account }) => account === 'manager')!
  const owner = plaza.id === manager.unitId
    ? memberById(manager.userId)!
    : members.find(({ unitId }) => unitId === plaza.id)!
  const codes = {
    assignLine: String(1 + (n % 4)), complaintLevel: String(1 + (n % 3)), complaintCategory: String(11 + (n % 3)),
    urgencyLevel: String(1 + (n % 2)), dutyJudge: String(1 + (n % 2)),
  }
  return {
    id: `28000000000000000${String(n + 1).padStart(2, '0')}`, suggestCode: `PZ2026${String(1042 - n)}`, assignStatus,
    lightStatus: String(1 + (n % 3)), ...placeOf(plaza.id), issueDescription: issues[n % issues.length],
    submitTime: hoursAgo(5 + n * 9), limit: hoursAgo(n * 9 - 60), instStatusName: isAssigned ? '审批中' : '未开始',
    files: fileRefs('place', '现场照片.jpg'), followers: n % 6 ? [] : ['admin'],
    ...(isAssigned && {
      ...codes, handleLevel: '1', handleUnit: plaza.id, ...handledBy(owner), assignReason: '属于广场日常管理范围',
    }),
    ...(assignStatus === '5' && {
      instStatusName: '已完成', processingResult: '1', processingDesc: '已整改并回访顾客。',
      processingVouchers: fileRefs('document', '回访记录.pdf'),
    }),
  }
}))

/** As the app gets it: codes with their names, and whether the asking user may act. */
export function caseOf(user: Account, { limit: _, followers: __, ...row }: CaseRow): QualityCase {
  const names = ['assignLine', 'complaintLevel', 'complaintCategory', 'urgencyLevel', 'dutyJudge'] as const
  return {
    ...row, assignStatusName: statusNames[row.assignStatus], handleUnitName: unitById(row.handleUnit ?? '')?.name,
    ...Object.fromEntries(names.map(name => [`${name}Name`, nameOf(name, row[name])])), isPermissions: mayAct(user, row),
  }
}
const isHandler = ({ userId }: Account, { handler = '' }: Pick<CaseRow, 'handler'>) =>
  handler.split(',').includes(userId)
const mayAct = (user: Account, row: Omit<CaseRow, 'limit' | 'followers'>) =>
  (row.assignStatus === '2' ? user.account === 'admin' : ['3', '4'].includes(row.assignStatus) && isHandler(user, row))

/** What the filters of the list leave, before its tabs. */
export const filtered = (filter: Partial<CaseFilter>) => qualityCases.filter(row => {
  const holds = (text: string | undefined, wanted = '') => (text ?? '').includes(wanted.trim())
  const is = (code: string | undefined, wanted = '') => !wanted || code === wanted
  return holds(row.suggestCode, filter.suggestCode) && holds(row.issueDescription, filter.issueDescription)
    && holds(row.handlerName, filter.handlerName)
    && holds(unitById(row.handleUnit ?? '')?.name, filter.handleUnitName) && is(row.piazza, filter.piazza)
    && is(row.assignLine, filter.assignLine) && is(row.lightStatus, filter.lightStatus)
    && (!filter.processingTimeLimitStart || row.limit >= filter.processingTimeLimitStart)
    && (!filter.processingTimeLimitEnd || row.limit <= filter.processingTimeLimitEnd)
})
export const belongs = ({ account }: Account, status: string) => (row: CaseRow) =>
  (status === '0' ? row.followers.includes(account) : !status || row.assignStatus === status)

export function findCase(id: string) {
  const row = qualityCases.find(one => one.id === id)
  if (!row) throw refuse('该问题不存在')
  return row
}
/** The case, if the user may act on it in one of these states. */
function taken(user: Account, id: string, ...states: string[]) {
  const row = findCase(id)
  if (!states.includes(row.assignStatus) || !mayAct(user, row)) throw refuse('您不能处理该问题，请刷新后查看')
  return row
}

/** Nobody answers for some units. */
export function handlersOf(unitId: string) {
  const manager = accounts.find(({ account, unitId: own }) => account === 'manager' && own === unitId)
  const found = manager ? memberById(manager.userId)
    : members.find(one => one.unitId === unitId && one.deptName === '商户服务部')
  return found ? [{ id: found.userId, name: found.fullName, account: found.userNo }] : []
}

/** It waits for its handlers; one of them claims it at his desk. */
export function assign(user: Account, { id, ...form }: Assignment) {
  const row = taken(user, id, '2', '3')
  if (!form.dutyJudge) throw refuse('请选择责任判别')
  Object.assign(row, form, { assignStatus: '3', instStatusName: '审批中' })
  soon(() => row.assignStatus === '3' && Object.assign(row, { assignStatus: '4' }))
}
export const addCooperators = (user: Account, { id, ...people }: Partial<QualityCase> & { id: string }) =>
  void Object.assign(taken(user, id, '4'), people)
export const closeCase = (user: Account, { id, ...outcome }: Partial<QualityCase> & { id: string }) =>
  void Object.assign(taken(user, id, '4'), outcome, { assignStatus: '5', instStatusName: '已完成' })
export const sendBack = (user: Account, { id, returnReason }: Partial<QualityCase> & { id: string }) =>
  void Object.assign(taken(user, id, '3', '4'), {
    returnReason, assignStatus: '2', instStatusName: '未开始', handler: '', handlerName: '', handlerNo: '',
  })
