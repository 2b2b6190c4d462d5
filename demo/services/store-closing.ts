/*
 * Serves the nightly closing check of shops: a user claims groups of tasks, checks the shops in
 * them, submits a result for each and then closes the group. Handlers change the group and task
 * objects in place, so what a submission or a risk report stores on a task is what checkOf and
 * finishedOf read back later. A group needs an owner before results can be submitted, because
 * submitItemTask and submitTask both go through ownGroup, and submitTask also needs every shop in
 * the group done. Shop power is tracked separately, in the shared poweredShops list.
 */
import type {
  CheckSubmission, DoneTaskReport, FinishedCheck, MerchantCheck, RiskPoint,
} from '../../src/api/service/store-close-check.ts'
import { fileFinding } from '../danger-processes.ts'
import { defineModules } from '../modules.ts'
import { hoursOf } from '../opening-hours.ts'
import { unitById } from '../organisation.ts'
import { type Account, accounts } from '../people.ts'
import { encipher } from '../phone-cipher.ts'
import { type Merchant, merchantById, positionOfShop } from '../places.ts'
import { demand, grant, rightsOf } from '../rights.ts'
import { type Call, refuse, service, whole } from '../service.ts'
import {
  type Group, groupById, groupsFor, groupState, isApproval, isLate, isShopDone, lightOf, merchantOf, poweredShops,
  rowOf, selfCheckOf, type ShopTask, summaryOf, taskById, tasksOf,
} from '../store-closing.ts'
import { soon } from '../soon.ts'
import { table } from '../store.ts'
import { hoursAgo } from '../time.ts'

// Both roles may open the module, but only managers get the right that queryAllGroupViewTask
// demands and that verifyPurview reports as flag.
grant(['storeClosing'], 'manager', 'worker')
grant(['storeClosingOverview'], 'manager')
defineModules('security_duty', [[
  '智慧闭店', '每晚逐店检查、审核与抽查', 'bms-performance/sanguanyisuo',
  '/pages/subsystem/bms-performance/three-levels-one-lock/index',
  { PERMISSION_KEY_: 'storeClosing' },
]])

const app = '/api/api-security-duty-app/securityDuty/app/sgys'
type OfTask = Call<{ taskId: string }>
type OfGroup = Call<{ groupId: string }>
type OfMerchant = Call<{ merchantId: string }>

// ---- groups ---------------------------------------------------------------------------------------------

const kinds: Record<string, (group: Group, user: Account) => boolean> = {
  // Kind 1 is unclaimed groups, 2 the caller's groups still in hand, 3 the caller's finished ones.
  // An empty owner means unclaimed and an empty done means unfinished, so releasing or finishing a
  // group moves it between lists without further bookkeeping.
  1: ({ owner }) => !owner, 2: ({ owner, done }, { userId }) => owner === userId && !done,
  3: ({ owner, done }, { userId }) => owner === userId && done !== '',
}
const groupsOfKind = (kind: string, user: Account) => groupsFor(user).filter(group => kinds[kind]!(group, user))
/**
 * Builds one field per key of kinds, for example typeCount1 to typeCount3, so a new kind gets its
 * count without a change here.
 */
const countsFor = (user: Account) =>
  Object.fromEntries(Object.keys(kinds).map(kind => [`typeCount${kind}`, groupsOfKind(kind, user).length]))

/**
 * Returns the group only if the caller owns it and it is not finished. An unknown id fails the
 * same test, because the owner of undefined never equals a user id. Callers that change a group or
 * its tasks use this as their gate, some of them for the refusal alone.
 */
export function ownGroup(id: string, { userId }: Account) {
  const group = groupById(id)
  if (group?.owner !== userId || group.done) throw refuse('该任务组不在您的待办中')
  return group
}
/**
 * Does not check ownership itself, so callers pass a group that came from ownGroup. A single late
 * shop turns the whole group's done value into 6, otherwise it is 1. Either value makes ownGroup
 * refuse the group from then on, so it cannot be finished twice that way.
 */
export function finish(group: Group) {
  const open = tasksOf(group.groupId).filter(task => !isShopDone(task))
  if (open.length) throw refuse(`还有${open.length}家商户未完成闭店检查`)
  group.done = tasksOf(group.groupId).some(isLate) ? '6' : '1'
  return true
}
/**
 * The filters narrow only detailList. The point counts and the group state still describe the
 * whole group, and with the empty defaults every row passes.
 */
const detailOf = (group: Group, { merchantName = '', taskStatus = '' } = {}) => {
  const { groupName, finishedPoint, allPoint } = summaryOf(group)
  // The merchant's own status wins over the task status when it is set. A row with merchant status
  // 2 and task status 3 is found under 2, not under 3. String makes the comparison work for
  // numeric statuses too.
  const detailList = tasksOf(group.groupId).map(rowOf).filter(row => row.merchantName.includes(merchantName)
    && (!taskStatus || String(row.taskStatus_merchant || row.taskStatus) === taskStatus))
  return { detailList, taskGroupStatus: groupState(group), groupName, finishedPoint, allPoint }
}

service(`${app}/portalTask`, {
  'POST queryGroupTaskByStatus': ({ body, user }: Call<{ type: string }>) =>
    groupsOfKind(body.type, user).map(summaryOf),
  'POST queryGroupTaskCountByStatus': ({ user }) => countsFor(user),
  'POST verifyPurview': ({ user }) => ({ ...countsFor(user), flag: rightsOf(user).includes('storeClosingOverview') }),
  'POST queryTaskListByGroup': ({ body }: Call<{ groupId: string; merchantName: string; taskStatus: string }>) => {
    const group = groupById(body.groupId)
    if (!group) throw refuse('任务组不存在')
    return detailOf(group, body)
  },
  'POST queryAllGroupViewTask'({ body, user }: Call<{ groupId: string; merchantName: string; taskStatus: string }>) {
    demand(user, 'storeClosingOverview')
    const all = groupsFor(user)
    // Collected before the body's filters are applied, so the finished and total counts in the
    // header stay the same while the user searches.
    const shops = all.flatMap(({ groupId }) => tasksOf(groupId))
    // While a name or status filter is active, groups left without rows are dropped from the list.
    // Without one, an empty group stays visible.
    const isFiltered = Boolean(body.merchantName || body.taskStatus)
    // The hours are those of the first group's plaza. A user without groups falls back to their
    // own unit.
    const { storeCloseTime, entertainmentCloseTime } = hoursOf(all[0]?.plazaId ?? user.unitId)
    return {
      currentDate: hoursAgo().slice(0, 10), casinoCloseDate: entertainmentCloseTime, businessCloseDate: storeCloseTime,
      finishCountPortal: shops.filter(isShopDone).length, allCountPortal: shops.length,
      groupNameMap: Object.fromEntries(all.map(({ groupId, name }) => [groupId, name])),
      list: all.filter(({ groupId }) => !body.groupId || groupId === body.groupId).map(group => ({
        ...detailOf(group, body), groupId: group.groupId,
        taskClaimUserName: accounts.find(({ userId }) => userId === group.owner)?.fullName ?? '',
      })).filter(({ detailList }) => !isFiltered || detailList.length),
    }
  },
})

// ---- one shop -------------------------------------------------------------------------------------------

const closingOf = (task: ShopTask, merchant: Merchant) => ({
  merchantName: merchant.merchantName, merchantLightStatus: lightOf(merchant), randomPhoto: task.randomPhoto,
  isApproval: isApproval(task), planEndTime: hoursOf(merchant.piazzaId, groupById(task.groupId)!.begin).storeCloseTime,
  storeManager: merchant.contact, closeStorePersonName: '值班店员',
})
/**
 * The prefix letter tells getPhoneNum which person is meant, and the rest leads back to the
 * merchant. Merchant 12 gives M12,M122 for the managers and P12 for the person on duty.
 */
const personIds = ({ id }: Merchant) => ({ manager: `M${id},M${id}2`, person: `P${id}` })

/**
 * Gives the check as it stands while being worked on: the shop's own answers, joined with the
 * risks that saveRiskPoint has stored on the task. Results already submitted are not part of it;
 * finishedOf shows those.
 */
function checkOf(task: ShopTask): MerchantCheck {
  const merchant = merchantOf(task)
  const { manager, person } = personIds(merchant)
  return {
    ...closingOf(task, merchant), merchantId: merchant.id, taskStatus: task.state,
    taskStatus_merchant: task.merchantState,
    exceptionInfo: task.exceptionReason ? { exceptionReason: task.exceptionReason } : null,
    storeManagerUserId: manager, closeStorePersonUserId: person,
    detailList: selfCheckOf(task).map(({ item, isExists, file }) => {
      // Risks are keyed by control item id, whereas submitted results are keyed by item code. An
      // item counts as an exception here as soon as a risk is stored for it.
      const risk = task.risks[item.controlItemId]
      return {
        controlItemId: item.controlItemId, controlItemsName: item.name, code: item.code, sort: item.sort,
        checkMethod: '现场检查',
        checkDesc: item.how, institutionRequirements: item.requirement,
        examplePhotos: item.photo ? JSON.stringify([{
          fileId: `device-example-${item.code}`, fileName: '示例.jpg',
        }]) : '',
        photo: item.photo, photo_merchant: item.photoMerchant, isExists, isException: risk ? '1' : '',
        exceptionReason: '',
        riskExceptionReason: risk?.reason ?? '', riskFile: risk?.files ?? '', fileUrl: '', file,
      }
    }),
  }
}
/**
 * Joins the shop's self check with the submitted results. An item without a result, as after a
 * return has emptied them, shows as present and without exception. The shop's own file is included
 * only if the task has a merchant state.
 */
function finishedOf(task: ShopTask): FinishedCheck {
  const merchant = merchantOf(task)
  const { manager, person } = personIds(merchant)
  return {
    ...closingOf(task, merchant), storeManagerId: manager, closeStorePersonId: person,
    taskOptionList: selfCheckOf(task).map(({ item, isExists, file }) => {
      const result = task.results.find(({ code }) => code === item.code)
      return {
        controlItemsName: item.name, institutionRequirements: item.requirement, isException: result?.isException ?? '0',
        exceptionReason: result?.exceptionReason ?? '', isExists, isExistsSg: result?.isExists ?? '1',
        merchantFileUrl: '',
        fileUrl: result?.fileUrl ?? '', file: task.merchantState ? file : '',
      }
    }),
  }
}

/** Logged before each submission. */
export const errorRecords = table<{ message: string }>(() => [])
/**
 * Agreeing with a shop's own check and submitting one's own both end in state 1; only a return
 * gives 3.
 */
const states = { AGREE: '1', SUBMIT: '1', RETURN: '3' }

service(`${app}/merchantTask`, {
  'POST drowDownTaskBatch'({ body, user }: OfGroup) {
    // Takes a comma-separated list of ids. Unknown ids and groups that already have an owner are
    // dropped, and the call fails only if nothing is left: for two groups of which one is taken,
    // the other is claimed without an error.
    const free = body.groupId.split(',').flatMap(id => groupById(id) ?? []).filter(({ owner }) => !owner)
    if (!free.length) throw refuse('所选任务已被他人领取，请刷新后重试')
    free.forEach(group => (group.owner = user.userId))
  },
  'POST cancelMyTask': ({ body, user }: OfGroup) => void (ownGroup(body.groupId, user).owner = ''),
  'POST checkMerchantTask': ({ body }: OfTask) => checkOf(taskById(body.taskId)),
  'POST queryTaskApprovalHistory': ({ body }: OfTask) => taskById(body.taskId).results,
  'POST queryPortalTaskDetail': ({ body }: OfTask) => finishedOf(taskById(body.taskId)),
  'POST abnormalReportMerchantTask': ({ body }: Call<{ taskId: string; exceptionReason: string }>) =>
    void (taskById(body.taskId).exceptionReason = body.exceptionReason),
  'POST submitItemTask'({ body, user }: Call<CheckSubmission>) {
    const task = taskById(body.taskId)
    // Called for its refusal only; the returned group is not needed.
    ownGroup(task.groupId, user)
    if (isShopDone(task)) throw refuse('该商户已完成闭店检查')
    // The submission names items by control item id, but results are stored under the item code,
    // which is what finishedOf searches by.
    const codes = Object.fromEntries(selfCheckOf(task).map(({ item }) => [item.controlItemId, item.code]))
    task.results = body.optionList.map(({ controlItemsId, isExists, isException, exceptionReason, fileUrl }) =>
      ({ code: codes[controlItemsId]!, isExists, isException, exceptionReason, fileUrl, file: '' }))
    // Lateness replaces only a passing state: a late approval becomes 6, while a late return stays
    // 3.
    task.state = states[body.audit] === '1' && isLate(task) ? '6' : states[body.audit]
    // A return discards the results just stored and puts the merchant state at 2, until the
    // delayed step moves it to 5. Otherwise a task that has a merchant state takes over the new
    // task state, so this has to run after the state is set.
    if (body.audit === 'RETURN') {
      Object.assign(task, { merchantState: '2', results: [] })
      // The merchant puts it right.
      soon(() => (task.merchantState = '5'))
    } else if (task.merchantState) task.merchantState = task.state
    return whole({ code: 200 })
  },
  'POST submitTask': ({ body, user }: OfGroup) => finish(ownGroup(body.groupId, user)),
  'POST assistDeal'({ body }: OfTask) {
    taskById(body.taskId).wishes.assistStatus = '3'
    return { desc: '协助任务已认领，请尽快到店' }
  },
  'POST getPhoneNum'({ body: { NoKoUserId: id } }: Call<{ NoKoUserId: string }>) {
    // Dropping the first letter leaves the merchant id, so P12 looks up merchant 12. An unknown
    // merchant gives an empty string instead of a number.
    const merchant = merchantById(id.slice(1))
    return { phoneEncrypt: merchant ? encipher(
      id.startsWith('M') ? merchant.phone : merchant.phone.replace('1360', '1361')
    ) : '' }
  },
})

service(`${app}/appSgysCheckInRecord`, {
  'POST signInTask'({ body }: Call<{ type: string; taskId: string; code: string; fileUrl: string }>) {
    const task = taskById(body.taskId)
    // For type 2 the scanned code has to be the shop's own before the sign-in mark is cleared.
    if (body.type === '2' && body.code !== merchantOf(task).code) throw refuse('二维码与商户不符，请扫描该商户的二维码')
    task.needsSignIn = false
  },
  'POST getSignTask'({ body }: Call<{ code: string; groupId: string }>) {
    // Looks only within the given group. A code that belongs to none of its shops yields
    // undefined, not a refusal.
    const task = tasksOf(body.groupId).find(one => merchantOf(one).code === body.code)
    return task && { taskId: task.taskId, taskStatus: task.state, planStartTime: groupById(task.groupId)!.begin }
  },
})

// ---- the shops' power -----------------------------------------------------------------------------------

service('/api/api-security-duty-applet/securityDuty/applet/sgys/merchantTask', {
  'POST checkCloseStore': ({ body }: OfMerchant) => {
    const isOn = poweredShops.includes(body.merchantId)
    return {
      outageStatus: isOn ? '1' : '0', pointDesc: isOn ? `${merchantById(body.merchantId)!.merchantName}1AL1` : '',
      closeStoreBStatus: '0', closeStoreBDesc: '',
    }
  },
  'POST sendCommandByMerchantId'({ body }: OfMerchant) {
    const at = poweredShops.indexOf(body.merchantId)
    // The guard matters because splice with -1 would remove the last shop in the list. Removing in
    // place lets checkCloseStore see the change at once, and repeating the command does nothing.
    if (at >= 0) poweredShops.splice(at, 1)
  },
  'POST errorRecord': ({ body }: Call<{ message: string }>) => void errorRecords.push(body),
})

// ---- reports --------------------------------------------------------------------------------------------

export const doneReports = table<DoneTaskReport>(() => [])

service(`${app}/riskPoint`, {
  'POST queryPoint'({ body }: OfMerchant) {
    const merchant = merchantById(body.merchantId)
    return merchant && {
      spaceId: positionOfShop(merchant).id,
      fullPath: `${unitById(merchant.piazzaId)!.name}/${merchant.floor}/${merchant.shopNo}`,
    }
  },
  'POST saveRiskPoint'({ body, user }: Call<RiskPoint>) {
    const task = taskById(body.taskId)
    const merchant = merchantOf(task)
    // The last argument is the danger id from an earlier report on the same control item, or
    // undefined for the first one.
    const dangerId = fileFinding(user, positionOfShop(merchant), {
      riskDescribe: body.exceptionReason, riskResume: body.taskControlItemsName, images: body.files,
      merchantName: merchant.merchantName, rectifyUser: body.dutyPerson, rectifyUserName: body.dutyPersonName,
      rectifyDeadlineTime: body.lastDate,
    }, task.risks[body.taskControlItems]?.dangerId)
    // Replaces any earlier entry for the item. From here on checkOf marks that item as an
    // exception and shows this reason and these files.
    task.risks[body.taskControlItems] = { reason: body.exceptionReason, files: body.files, dangerId }
    return { dataId: dangerId }
  },
})
service(`${app}/taskGroup`, {
  'POST reportTask'({ body }: Call<DoneTaskReport>) {
    doneReports.push(body)
    return { success: true }
  },
})
