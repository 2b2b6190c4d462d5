/*
 * Serves hot-work permits from draft to closing, over a shared permits array. Handlers that act on
 * a permit look it up by id first, then check its status or the caller, and only then change it.
 * Saving and submitting share one routine, which stores the record as a draft at the head of the
 * array and, for a submission, starts the approval afterwards. The list and its tab counts run
 * through the same visibility and tab filters, so their totals agree when no search is set.
 */
import type { FireOperationRecord, PermitQuery } from '../../src/api/service/fire-operation.ts'
import {
  approversOf, closePermit, permitById, permits, permitStatus, roles, stageOf, startPermit, tabuPlazas,
} from '../fire-operation.ts'
import { defineModules } from '../modules.ts'
import { membersBelow, plazas, unitAbove, unitsBelow, unitsOf } from '../organisation.ts'
import type { Account } from '../people.ts'
import { merchantsOf, positions } from '../places.ts'
import { grant } from '../rights.ts'
import { type Call, refuse, service } from '../service.ts'
import { newId, pageOf } from '../store.ts'
import { copyTo, openTasksOf } from '../workflow.ts'

type Permit = FireOperationRecord

/**
 * Refuses an unknown id by throwing, so callers can use the result without a check of their own.
 */
const found = (id: string) => {
  const permit = permitById(id)
  if (!permit) throw refuse('该动火作业不存在')
  return permit
}
/** A draft is its applicant's own. */
function readable(id: string, { userId }: Account) {
  const permit = found(id)
  if (permit.status === permitStatus.draft && permit.fillUser !== userId) throw refuse('只有申请人可以查看草稿')
  return permit
}
/** Whom of the named people he may replace: "1" those at the plaza, "2" the one above it. */
function replacedBy(permit: Permit, { userId }: Account) {
  // The position in approversOf decides: 0 answers "1", 3 answers "2", and any other place, or -1
  // for someone not named, answers "". A person named at both places counts as the first, since
  // indexOf stops there.
  const at = approversOf(permit).indexOf(userId)
  if (permit.status !== permitStatus.underWay) return ''
  return at === 0 && permit.leader ? '1' : at === 3 && permit.cityCheck ? '2' : ''
}
/**
 * Role fields hold ids joined by commas. They are split and compared whole, because a search in
 * the raw text would find 12 inside 112.
 */
const namesHim = (permit: Permit, { userId }: Account) =>
  [...approversOf(permit), ...roles.flatMap(role => permit[role].split(','))].includes(userId)
const seenBy = (user: Account) => {
  // A set of the ids below each of the user's units, so that units which overlap do no harm.
  const units = new Set(unitsOf(user).flatMap(({ id }) => unitsBelow(id)).map(({ id }) => id))
  // The applicant sees a permit of his own in any status; everyone else needs it to be past the
  // draft, and then either its plaza in reach or their own name on it.
  return permits.filter(permit => permit.fillUser === user.userId
    || (permit.status !== permitStatus.draft && (units.has(permit.piazza) || namesHim(permit, user))))
}
/** The tabs of the list. */
const ofTab = (permits: Permit[], type: string, user: Account) =>
  permits.filter(permit => type === '1' || (type === '2' ? namesHim(permit, user) : permit.fillUser === user.userId))

/** No form says which plaza it is but by name. */
const plazaNamed = (plaza: string) => plazas().find(({ name }) => name === plaza)?.id ?? ''

/** The list's own marks are the server's to set. */
function keep({ saveOrSubmit, ...form }: Permit & { saveOrSubmit: string }, user: Account) {
  const before = permitById(form.id)
  if (before && before.fillUser !== user.userId) throw refuse('只能修改本人的申请')
  if (before && before.status !== permitStatus.draft) throw refuse('该申请已提交，不能重复提交')
  const isSubmitted = saveOrSubmit === '1'
  const piazza = plazaNamed(form.fillUnit)
  if (isSubmitted && !piazza) throw refuse('请选择所属广场')
  // The order of the spreads matters: the form overrides the stored draft, and the fields written
  // last override the form, so a status or isEdit sent by the client has no effect. A new permit
  // gets a fresh id even if the form carries one.
  const permit = { ...before, ...form, id: before?.id ?? newId(), piazza, status: permitStatus.draft, isEdit: '1' }
  // The guard is needed: for a new permit indexOf would give -1, and splice(-1, 1) would remove
  // the last permit of the array.
  if (before) permits.splice(permits.indexOf(before), 1)
  permits.unshift(permit)
  // Runs after the record is in permits. What startPermit returns is what gets copied to the
  // people in copyUser.
  if (isSubmitted) copyTo(startPermit(permit, user.account), permit.copyUser.split(','), user)
}

const mayClose = (permit: Permit, { userId }: Account) => [permit.fillUser, ...approversOf(permit)].includes(userId)

service('/api/api-security-duty-core/securityDuty/core/decoration/fireOperation', {
  'POST getFireOperationInfo': ({ user, body }: Call<{ id: string }>) => readable(body.id, user),
  'POST getFireOperationStage': ({ user, body }: Call<{ id: string }>) => String(stageOf(readable(body.id, user))),
  'POST submitFireOperation': ({ user, body }: Call<Permit & { saveOrSubmit: string }>) => keep(body, user),
  'POST resubmitFireOperation': ({ user, body }: Call<Permit & { saveOrSubmit: string }>) => keep(body, user),
  'POST updateFireOperation'({ user, body }: Call<Partial<Permit> & { id: string }>) {
    const permit = found(body.id)
    if (permit.status !== permitStatus.underWay) throw refuse('该动火作业已结束')
    // Either an open task in this permit's workflow or the right to replace an approver is enough.
    if (!openTasksOf(user).some(({ instId }) => instId === permit.instId) && !replacedBy(permit, user))
      throw refuse('当前不由您处理，无法修改')
    // instId, status and isEdit are taken out so that an edit cannot move the permit in its
    // workflow. checkUser and copyUser are applied together with their names and only when filled,
    // so an empty one leaves the stored people in place.
    const { checkUser, checkUserName, copyUser, copyUserName, instId: _, status: __, isEdit: ___, ...change } = body
    Object.assign(permit, change, checkUser && { checkUser, checkUserName }, copyUser && { copyUser, copyUserName })
    // Worked out again after the assignment, since the change may bring another fillUnit.
    permit.piazza = plazaNamed(permit.fillUnit)
  },
  'POST getFireOperationPlaces'({ body: { params } }: Call<{ params: { orgId: string; decorationType: string } }>) {
    const shops = merchantsOf(params.orgId).map(({ id, shopNo, merchantName }) => ({
      id: `space-${id}`, merchantId: id, localId: shopNo, localName: merchantName,
    }))
    const spaces = positions.filter(({ unitId }) => unitId === params.orgId)
      .map(({ id, localId, name }) => ({ id, localId, localName: name }))
    return { data: params.decorationType === '0' ? shops : spaces }
  },
  'POST getPlazaUsers': ({ body }: Call<{ piazzaId: string }>) => membersBelow(body.piazzaId),

  'POST isTabuFirePlaza': ({ body }: Call<{ id: string }>) =>
    (tabuPlazas().some(({ id }) => id === body.id) ? '1' : '0'),
  'POST getTabuFirePlazaTree'() {
    // The Set folds plazas with a common unit into one entry. It compares by identity, so it
    // relies on unitAbove returning the same object for the same unit.
    const above = (level: 2 | 3) => [...new Set(tabuPlazas().map(({ id }) => unitAbove(id, level)!))]
    return above(3).map(region => ({
      name: region.name,
      children: above(2).filter(({ parentId }) => parentId === region.id).map(city => ({
        name: city.name,
        children: tabuPlazas().filter(({ parentId }) => parentId === city.id).map(({ name }) => ({ name })),
      })),
    }))
  },

  'POST getFireOperationPage'({ user, body }: Call<PermitQuery>) {
    // An empty search text matches every permit, as includes('') is true. Only the day part of the
    // start is compared, so work planned for 18:00 on the end day still falls inside the range.
    const rows = ofTab(seenBy(user), body.type, user).filter(permit =>
      permit.projectName.includes(body.projectName)
      && (!body.workPermitType || permit.workPermitType === body.workPermitType)
      && `${permit.leaderName},${permit.fireWatchName}`.includes(body.fillUserName)
      && (!body.startTime || permit.planWorkStartTime.slice(0, 10) >= body.startTime)
      && (!body.endTime || permit.planWorkStartTime.slice(0, 10) <= body.endTime))
    return { records: pageOf(rows, body.page, body.pageSize) }
  },
  'POST getFireOperationCounts'({ user }) {
    const [total, manage, apply] = ['1', '2', '3'].map(type => ofTab(seenBy(user), type, user).length)
    return { total, manage, apply }
  },
  'POST getTransferPermission'({ user, body }: Call<{ id: string }>) {
    const type = replacedBy(found(body.id), user)
    return { isPermission: type !== '', type }
  },
  'POST closeFireOperation'({ user, body }: Call<{ id: string }>) {
    const permit = found(body.id)
    if (permit.status !== permitStatus.underWay) throw refuse('该动火作业已结束')
    if (!mayClose(permit, user)) throw refuse('只有申请人和审批人可以关闭该动火作业')
    closePermit(permit, user)
  },
})

// The key has to match PERMISSION_KEY_ below: the module list in home.ts shows such an entry only
// to users whose rights include it.
grant(['fireOperation'], 'manager', 'worker')
defineModules('security_duty', [[
  '动火作业', '申请、审批与现场监护', 'bms-performance/fire1',
  '/pages/subsystem/bms-performance/decoration/fire-operation/list/index',
  { PERMISSION_KEY_: 'fireOperation' },
]])
