/*
 * Serves the acceptance of shop decorations: the app goes from merchants to their tasks, from a
 * task to its items and from an item to its objects, then saves results and dangers and finally
 * confirms the task. The handlers change the shared lists of `../acceptance.ts` in place, so the
 * next request sees the result. Saving an object, recording a danger and confirming go through
 * `openTask`, which ends all changes once a task is closed. The rest looks up and saves
 * compartments and ties alarm points to them.
 */
import type {
  AcceptanceDanger, AcceptanceObject, AcceptanceResult, Compartment,
} from '../../src/api/service/decoration.ts'
import {
  acceptanceDangers, acceptanceTasks, alarmsBeside, bindings, compartmentTypes, equipment, itemIdOf, type ItemKind,
  itemKinds, itemOf, itemStatus, merchantOfUnit, objectsOf, rowKey, spaces, taskById, unitsOfMerchant,
} from '../acceptance.ts'
import { deviceById } from '../fire-devices.ts'
import { defineModules } from '../modules.ts'
import { merchantById, merchants } from '../places.ts'
import { grant } from '../rights.ts'
import { type Call, refuse, service } from '../service.ts'
import { newId, pageOf } from '../store.ts'
import { hoursAgo } from '../time.ts'

/**
 * The body of a paged list. Answers carry the total before paging next to the rows, so that the
 * app can tell whether more follow.
 */
interface Page<Params = unknown> {
  pageNo: number
  pageSize: number
  params: Params
}
/**
 * Throws the refusal, which `answer` turns into a message for the user; code after it can rely on
 * the value. It tests for truth, so it suits objects but not numbers or texts that may be empty.
 */
const found = <T>(value: T | undefined, text: string): T => {
  if (!value) throw refuse(text)
  return value
}
/**
 * Only '1' and '5' accept changes. Call it before the first change, since nothing is rolled back
 * after a refusal.
 */
const openTask = (taskId: string) => {
  const task = found(taskById(taskId), '该验收任务不存在')
  if (!['1', '5'].includes(task.status)) throw refuse('该任务已提交，不能再修改')
  return task
}
const statusNames: Record<string, string> = { 1: '进行中', 2: '已作废', 3: '已完成', 4: '审批中', 5: '待整改复验', 6: '待复审' }
const itemStatusNames = { 1: '未开始', 2: '验收中', 3: '已完成' }
/**
 * The order of `itemKinds` is the order in which the items of a task are listed.
 */
const kinds = Object.keys(itemKinds) as ItemKind[]

service('/api/api-security-duty-core/securityDuty/core/decoration/decorationCheckTaskApp', {
  'POST queryCheckMerchant'({ body }: Call<Page>) {
    // Starts from the merchants and not from the tasks, so a merchant with several tasks appears
    // once.
    const accepted = merchants.filter(({ id }) => acceptanceTasks.some(({ merchantId }) => merchantId === id))
    return {
      data: pageOf(accepted, body.pageNo, body.pageSize)
        .map(({ id, merchantName }) => ({ merchantId: id, merchantName })),
      totalCount: accepted.length,
    }
  },
  'POST queryCheckTask'({ body }: Call<Page<{ merchantId: string }>>) {
    const own = acceptanceTasks.filter(({ merchantId }) => merchantId === body.params.merchantId)
    // `passed` is the book-keeping of `saveObject` and stays out of the answer.
    return {
      data: pageOf(own, body.pageNo, body.pageSize)
        .map(({ passed: _, ...task }) => ({ ...task, statusName: statusNames[task.status] })),
      totalCount: own.length,
    }
  },
  'GET queryCheckTaskItem'({ query }) {
    const task = found(taskById(query.taskId!), '该验收任务不存在')
    return kinds.map(kind => {
      const status = itemStatus(task, kind)
      // The status is worked out from the task at each request, not stored. `planItemId` comes
      // back in `queryCategory`, whose keys have to match it: the kind 'space' gives 'plan-space'.
      return {
        itemId: itemIdOf(task, kind), itemName: itemKinds[kind], itemType: kind, status,
        statusName: itemStatusNames[status],
        // The app only hands it back: it may as well name the merchant's part of the floor.
        floorId: task.merchantId, planItemId: `plan-${kind}`,
        merchantId: task.merchantId, plaza: merchantById(task.merchantId)!.piazzaId,
      }
    })
  },
  'POST resultsConfirmation'({ body }: Call<AcceptanceResult>) {
    const task = openTask(body.taskId)
    // One item that is not at '3' is enough to refuse. After this the status is '3' too, so
    // `openTask` rejects later changes.
    if (kinds.some(kind => itemStatus(task, kind) !== '3')) throw refuse('所有验收项完成后才能完成任务')
    Object.assign(task, { status: '3', result: body.result })
  },

  'GET queryObjectByItem'({ query }) {
    // An id that leads to no task is refused before the objects are looked up.
    const { task, kind } = itemOf(query.itemId!)
    return objectsOf(found(task, '该验收项不存在'), kind)
  },
  'POST saveObject'({ body }: Call<AcceptanceObject & { itemId: string }>) {
    // The body names only the item, so the task is found through it and then checked for being
    // open.
    const { taskId } = found(itemOf(body.itemId).task, '该验收项不存在')
    const task = openTask(taskId)
    // Only rows with status '1' count as passed; a body without a list adds nothing.
    const passed = (body.detailList ?? []).filter(({ status }) => status === '1')
    // 'all' already covers each row and is left alone. Otherwise the set keeps a row that is saved
    // twice from being listed twice; the key joins object and point, as the point alone would not
    // tell in which object it passed.
    if (task.passed !== 'all')
      task.passed = [...new Set([...task.passed, ...passed.map(({ pointId }) => rowKey(body.id, pointId))])]
  },
  'POST getFireInfo': ({ body }: Call<{ midFloorId: string }>) =>
    alarmsBeside(merchantOf(body.midFloorId)).map(({ pointId, deviceName }) => ({
      pointId, pointName: deviceName, alarmTime: hoursAgo(0.02),
    })),

  'POST queryCategory': ({ query }) => ({
    'plan-space': ['隔墙未砌筑到顶', '防火门缺失或未常闭', '装修材料燃烧性能不达标'],
    'plan-point': ['探测器被遮挡', '探测器未安装防尘罩', '点位编号与图纸不符'],
    'plan-equipment': ['管件渗漏', '支吊架缺失', '喷头间距不足'],
  }[query.planItemId!] ?? []).map((name, at) => ({ id: `${query.planItemId}-${at + 1}`, name })),
  'POST saveDanger'({ body }: Call<AcceptanceDanger>) {
    // Called only for its refusal: no danger is added to a closed or unknown task.
    openTask(body.taskId)
    const { objectId, riskName: riskTail, riskDescribe, riskImages } = body
    // Put in front, so that the list shows the latest danger first.
    acceptanceDangers.unshift({ objectId, riskTail, riskDescribe, riskImages, createTime: hoursAgo() })
  },
})
// Dangers are found by object alone; the task is not stored with them.
service('/api/api-security-duty-core/securityDuty/core/decoration/decorationCheckDanger', {
  'POST queryCheckPlan': ({ body }: Call<Page<{ objectId: string }>>) =>
    pageOf(acceptanceDangers.filter(({ objectId }) => objectId === body.params.objectId), body.pageNo, body.pageSize),
})

// ---- compartments and alarm points ------------------------------------------------------------------------------

const merchantOf = (id = '') => found(merchantById(id), '该商户不存在')
// An unknown merchant is refused when asked for units, but gets an empty list when asked for
// compartments.
service('/api/api-base-data/baseData', {
  'GET space/info/getSnapByMerchantId': ({ query }) => unitsOfMerchant(merchantOf(query.merchantId)),
  'GET space/info/getCompartmentByMerchantId': ({ query }) =>
    spaces.filter(({ merchantId }) => merchantId === query.merchantId)
      .map(({ id, code, name }) => ({ id, localName: `${name}(${code})` })),
  'POST core/dwsObject/getParentEquipment': () => equipment,
})
// A code without types gives an empty list, not a refusal.
service('/api/api-system/system/core/sysDic', {
  'POST getSysDicBySnapType': ({ query }) => compartmentTypes[query.code!] ?? [],
})
service('/api/api-baseData/baseData/core/dwsAlarmPoint', {
  'POST getAlarmPointById'({ body }: Call<{ id: string }>) {
    const { deviceName, devTypeName } = found(deviceById(body.id), '该点位不存在')
    return { pointName: deviceName, deviceTypeName: devTypeName }
  },
})
service('/api/api-construction/construction', {
  'POST wspace/wSpace/saveSpace'({ body }: Call<Compartment>) {
    const { id, snapId, localId: code, localName: name, spaceType: type, spaceTypeName: typeName } = body
    // The merchant follows from the unit; the body does not name him.
    const merchant = found(merchantOfUnit(snapId), '该管理单元不存在')
    // A code may occur only once within a merchant, while two merchants can use the same one. The
    // compartment being edited is left out, or saving it with its code unchanged would be refused.
    if (spaces.some(space => space.id !== id && space.merchantId === merchant.id && space.code === code))
      throw refuse(`隔间编码${code}已存在`)
    // What an edit and a new compartment have in common; an edited one keeps the id it has.
    const change = { snap: snapId, code, name, type, typeName }
    const known = spaces.find(space => space.id === id)
    if (known) Object.assign(known, change)
    else spaces.push({ id: newId(), merchantId: merchant.id, ...change })
  },
  'POST core/alarmPoint/updateAlarmPoint'({ body }: Call<Record<'id' | 'middleEquipId' | 'compartmentId', string>>) {
    const binding = { pointId: body.id, spaceId: body.compartmentId, equipmentId: body.middleEquipId }
    // A point has at most one binding: saving it again replaces compartment and equipment.
    const known = bindings.find(({ pointId }) => pointId === body.id)
    if (known) Object.assign(known, binding)
    else bindings.push(binding)
  },
})

// The key is the same text as `PERMISSION_KEY_` of the module below; change both together.
grant(['decorationAcceptance'], 'manager', 'worker')
defineModules('security_duty', [[
  '装修验收', '商户装修逐项验收', 'bms-performance/shebeitaizhang', '/pages/subsystem/bms-performance/decoration/acceptance/index',
  { PERMISSION_KEY_: 'decorationAcceptance' },
]])
