/*
 * Runs a patrol task from its points to its completion. A user signs in at a point, judges its
 * control items, may file problems and test the alarms, then completes the point and at last the
 * task. Requests that record such work reach the point through ownPoint or ownItem, which involve
 * the user; reading goes through patrolTask. The state lies in the shared task objects, changed in
 * place, so each request sees what earlier ones left.
 */
import type {
  AlarmPoint, ControlEvent, PointDevice, Problem, SignIn, TaskPoint, TaskSummary, TestAlarm,
} from '../../src/api/service/check-task.ts'
import { fileFinding } from '../danger-processes.ts'
import { dangers, isOpen, recordOf } from '../dangers.ts'
import { unitById } from '../organisation.ts'
import {
  detectorByCode, detectorsAt, events, isJudged, isListed, isTesting, itemById, nameOf, ownTask, patrolTask,
  type PatrolPoint, type PatrolTask, placeOf,
} from '../patrol.ts'
import type { Account } from '../people.ts'
import { merchantsOf, positionByCode, positionById } from '../places.ts'
import { type Call, refuse, service, whole } from '../service.ts'
import { timeText } from '../time.ts'

/**
 * Turns a missing value into a refusal, so that callers can go on without checking. The default
 * text is about a point that is not in the task.
 */
const found = <T>(value: T | undefined, text = '该点位不属于此任务') => {
  if (!value) throw refuse(text)
  return value
}
/**
 * Looks only among the task's own points, so a point of another task is refused.
 */
const pointOf = (task: PatrolTask, id = '') => found(task.points.find(point => point.id === id))
type PointBody = { taskId: string; pointId: string }
const ownPoint = (user: Account, { taskId, pointId }: PointBody) => pointOf(ownTask(user, taskId), pointId)
/**
 * An item's id is enough to find its task and point. ownTask is called for its check, as its
 * result is not used.
 */
const ownItem = (user: Account, id: string) => {
  const { task, point, item } = itemById(id)
  ownTask(user, task.id)
  return { task, point, item }
}

// ---- the points of a task -----------------------------------------------------------------------------

const count = <Row>(rows: Row[], holds: (row: Row) => unknown) => rows.filter(holds).length
const problemsOf = ({ items }: PatrolPoint) => count(items, ({ dangerId }) => dangerId)
const sum = (numbers: number[]) => numbers.reduce((total, number) => total + number, 0)
/**
 * The floor is the part of the local id before the first hyphen: F1-12 gives F1. The summary and
 * the request for one floor both use this, so their floors agree.
 */
const floorOf = (point: PatrolPoint) => placeOf(point).localId.split('-')[0]!

/**
 * Devices are not ticked off singly: all of them count as checked once the point is done and none
 * before. The sign-in time then serves as the end of their test.
 */
function recordOfPoint(point: PatrolPoint): TaskPoint {
  const devices = detectorsAt(placeOf(point))
  return {
    point: point.id, pointName: nameOf(point), signStatus: point.signTime !== '', isTesting: isTesting(point),
    deviceNum: devices.length, checkedDeviceNum: point.isDone ? devices.length : 0,
    controlItemNum: point.items.length, checkControlItemNum: count(point.items, isJudged),
    problemNum: String(problemsOf(point)),
    devList: devices.map(({ id }) => ({ device: id, testEndTime: point.isDone ? point.signTime : '' })),
  }
}

/**
 * The totals are added up from the same records that the floor lists show, so the two cannot
 * differ.
 */
function summaryOf({ taskName, startTime, endTime, objectType, points, piazza, doneTime }: PatrolTask): TaskSummary {
  const rows = points.map(recordOfPoint)
  // The Set keeps floors in the order in which the points first name them.
  const floors = [...new Set(points.map(floorOf))]
  return {
    taskName, startTime, endTime, objectType, pointNum: points.length,
    checkedPointNum: count(points, point => point.isDone),
    deviceNum: sum(rows.map(row => row.deviceNum)), checkedDeviceNum: sum(rows.map(row => row.checkedDeviceNum)),
    problemNum: sum(points.map(problemsOf)), taskStatus: doneTime ? '2' : '1', piazzaName: unitById(piazza)!.name,
    floorList: floors.map(floor => {
      const there = points.filter(point => floorOf(point) === floor)
      return { floor, floorName: floor, pointNum: there.length, checkedPointNum: count(there, point => point.isDone) }
    }),
  }
}

const app = '/api/api-security-duty-app/securityDuty/app/duty/appCheckTask'
service(app, {
  'GET getPointsInfoBytaskId': ({ query }) => summaryOf(patrolTask(query.taskId)),
  'POST getPointsInfoByFloorId': ({ body }: Call<{ taskId: string; floor: string }>) =>
    patrolTask(body.taskId).points.filter(point => floorOf(point) === body.floor).map(recordOfPoint),
  'POST getAllAddressPoint': ({ body }: Call<{ point: string }>) => [body.point],
  'POST setSignRecord'({ user, body }: Call<PointBody & SignIn>) {
    const point = ownPoint(user, body)
    // Signing in by a device works only with a detector of this very place. Other kinds of sign-in
    // are not compared with anything here.
    if (body.objType === 'equipment' && !detectorsAt(placeOf(point)).some(({ id }) => id === body.deviceId))
      throw refuse('该设备不在此点位')
    // Signing in again keeps the first time.
    point.signTime ||= timeText()
  },
  'GET completeTaskCheck'({ user, query }) {
    const task = ownTask(user, query.taskId)
    const missing = task.points.flatMap(point => {
      const open = count(point.items, item => !isJudged(item))
      // One reason for each point, the earliest step first: not signed in, then items still open,
      // then not completed. A point with all its items judged is still missing until
      // completePointCheck has run.
      const why = !point.signTime ? '未签到' : open ? `有${open}个管控项未检查` : point.isDone ? '' : '未完成检查'
      return why ? [`【${nameOf(point)}】${why}`] : []
    })
    // The reasons go out as data, one line for each point, beside success false. Setting doneTime
    // afterwards is what turns the task's status to 2.
    if (missing.length) return whole({ code: 200, success: false, message: '任务未完成', data: missing.join('\n') })
    task.doneTime = timeText()
  },
})

service('/api/api-base-data/baseData/space/info', {
  'GET getMerchantPositionByQRCode'({ query }) {
    const detector = detectorByCode(query.QRCode!)
    const position = positionByCode(query.QRCode!)
    // A code is tried as a detector first and as a position second. An unknown code gives an empty
    // list, not a refusal.
    return detector
      ? [{ objType: 'equipment', id: detector.id }]
      : position
      ? [{ objType: 'snap', id: position.id }]
      : []
  },
  'GET getByIds': ({ query }) => query.ids!.split(',').flatMap(id => {
    const position = positionById(id)
    const shops = position ? merchantsOf(position.unitId) : []
    // Shop positions show a merchant's name, picked by remainder so that the same position always
    // gets the same one: number 7 among 3 merchants takes index 1. This needs at least one
    // merchant in the unit. Ids without a position are skipped.
    return position ? [{
      id, btMinor: position.btMinor,
      localName: position.controlAreaName === '商铺'
        ? shops[position.btMinor % shops.length]!.merchantName
        : position.name,
    }] : []
  }),
  'POST getProjectIdByOrgIdList': ({ query }) => ({ [query.orgId!]: `PG_${query.orgId}` }),
})

// ---- a point's control items --------------------------------------------------------------------------

const isSet = (value: unknown) => value !== undefined && value !== ''

service(app, {
  'POST getTaskDetail'({ body }: Call<PointBody>): ControlEvent[] {
    const { id, test } = pointOf(patrolTask(body.taskId), body.pointId)
    // The test belongs to the point, so all events report the same times. A point never tested
    // counts as ended. The alarm event's device is the point's id with a 0 added, the form in
    // which the ledger below names it too.
    return events.map(event => ({
      controlEventId: event.id, controlItem: event.name, addressIf: event.id === 'alarm' ? '1' : '0',
      isTestEnd: test && !test.isEnded ? '0' : '1', warnStartTime: test?.start ?? '', warnEndTime: test?.end ?? '',
      deviceList: [{ device: event.id === 'alarm' ? `${id}0` : '', deviceName: event.device }],
    }))
  },
  'POST getTaskDetailControlItem': ({ body }: Call<PointBody & { deviceId: string; eventId: string }>) =>
    pointOf(patrolTask(body.taskId), body.pointId).items
      .filter(({ eventId, device }) => eventId === body.eventId && device === body.deviceId),
  'POST getControlItemList': ({ body }: Call<PointBody & { device?: string }>) =>
    pointOf(patrolTask(body.taskId), body.pointId).items.filter(({ device }) => !body.device || device === body.device),
  'POST patrolControlItem'({ user, body: { id, ...changes } }: Call<{ id: string; patrolResult?: string | number }>) {
    const { item, point } = ownItem(user, id)
    // The result may come as a number and is stored as text; 0 counts as set. An absent or empty
    // result is not converted, and an empty one clears the earlier result.
    Object.assign(item, changes, {
      updateTime: timeText(), ...(isSet(changes.patrolResult) && { patrolResult: String(changes.patrolResult) }),
    })
    // Taking back a result reopens the point, so it must be completed again before the task can
    // be.
    if (!isJudged(item)) point.isDone = false
  },
  'POST checkAddressCode': ({ user, body }: Call<{ id: string; addressRecord: string }>) =>
    void Object.assign(ownItem(user, body.id).item, {
      ifcheck: '1', addressRecord: body.addressRecord, updateTime: timeText(),
    }),
  'POST completePointCheck'({ user, body }: Call<PointBody>) {
    const point = ownPoint(user, body)
    const open = point.items.find(item => !isJudged(item))
    // The refusal names the first open item; nothing has been changed by then.
    if (open) throw refuse(`【${open.controlName}】未完成检查`)
    point.isDone = true
    // Completing the point also ends a test that is still running, so no more alarms come in.
    if (point.test) point.test.isEnded = true
  },
})

// ---- the alarm test -----------------------------------------------------------------------------------

/**
 * What the ledger of the second plaza knows of an alarm's point, by the end of its id. Each poll brings the next
 * alarm: first a detector of the place, then what an installation gets wrong.
 */
const ledger: [end: string, record: (pointId: string) => AlarmPoint | null][] = [
  ['own', compartmentId => ({ equipmentId: `${compartmentId}0`, compartmentId })],
  ['elsewhere', pointId => ({ equipmentId: `${pointId}9`, compartmentId: 'elsewhere' })],
  ['loose', compartmentId => ({ compartmentId })],
  ['lost', () => null],
  ['strange', compartmentId => ({ equipmentId: `${compartmentId}0`, compartmentId })],
]
/**
 * The order matters: each takes the ledger entry one further on, as the first entry is for the
 * place's own detectors. The fifth has no entry left and so gets no ledger id.
 */
const strayAlarms = ['隔壁机房感烟探测器', '未关联设备的手动按钮', '项目构建中已删除的点位', '回路外接模块', '未录入台账的探测器']

/**
 * The test stores nothing but the times of its alarms. Which alarm each one is follows from its
 * position, so a repeated request gives the same alarms with the same ids.
 */
function alarmsOf({ piazza }: PatrolTask, point: PatrolPoint): TestAlarm[] {
  const own = detectorsAt(placeOf(point)).map(({ pointNumber, name }) => ({
    pointCode: pointNumber, pointDesc: name, end: 'own',
  }))
  const strays = strayAlarms.map((pointDesc, index) => ({
    pointCode: `900-${placeOf(point).btMinor}-${index + 1}`, pointDesc, end: ledger[index + 1]?.[0] ?? '',
  }))
  // In a listed plaza one real detector comes first, then the strays, then the other detectors,
  // which relies on the place having at least one. Elsewhere just the detectors sound.
  const all = isListed(piazza) ? [own[0]!, ...strays, ...own.slice(1)] : own
  // Codes come as texts and as numbers.
  return (point.test?.alarms ?? []).map((lastTime, index) => {
    const { end, pointCode, pointDesc } = all[index]!
    // The ledger id joins the point's id and the end with a hyphen, and getAlarmPointByIdAndType
    // takes it apart again. isNeedRelated alternates between the number 1 and the text 0.
    return {
      id: `${point.id}-${index}`, pointCode, pointDesc, lastTime, controlItemName: '报警地址码与现场位置一致',
      vekPointId: end && `${point.id}-${end}`, isNeedRelated: index % 2 ? '0' : 1,
    }
  })
}
/**
 * Must equal the length of the list built in alarmsOf, or a poll could add an alarm that has no
 * entry there.
 */
const mostAlarms = ({ piazza }: PatrolTask, point: PatrolPoint) =>
  detectorsAt(placeOf(point)).length + (isListed(piazza) ? strayAlarms.length : 0)

service(app, {
  'POST setWarnTimeCheck': ({ user, body }: Call<{ taskId: string }>) => Boolean(ownTask(user, body.taskId)),
  'POST setWarnTime'({ user, body }: Call<PointBody & { warnStartTime: string; warnEndTime: string }>) {
    // A new test replaces the old one with all its alarms, so the sequence starts from the first
    // again.
    ownPoint(user, body).test = { start: body.warnStartTime, end: body.warnEndTime, isEnded: false, alarms: [] }
  },
  'GET endTaskTest'({ user, query }) {
    const { test } = ownPoint(user, query as PointBody)
    if (test) test.isEnded = true
  },
  'POST getTestWarning'({ body }: Call<PointBody>) {
    const task = patrolTask(body.taskId)
    const point = pointOf(task, body.pointId)
    // Asking is what makes the next alarm sound: one is added at each request while the test runs,
    // until all have been heard. With two detectors in a listed plaza that is seven.
    if (isTesting(point) && point.test!.alarms.length < mostAlarms(task, point)) point.test!.alarms.push(timeText())
    return alarmsOf(task, point)
  },
  'POST getDevList'({ body }: Call<{ taskId: string; point: string }>): PointDevice[] {
    const task = patrolTask(body.taskId)
    const point = pointOf(task, body.point)
    // Heard means among the alarms so far. Unlike getTestWarning, this adds none, so it can be
    // asked freely.
    const heard = new Set(alarmsOf(task, point).map(({ pointCode }) => pointCode))
    return detectorsAt(placeOf(point)).map(({ id, parentId, name, pointNumber }) => ({
      id, parentId, name, status: heard.has(pointNumber) ? '1' : '0', alarmPointList: [{ pointNumber }],
    }))
  },
  'POST saveDevCheckStatus': ({ user, body }: Call<PointBody>) => void ownPoint(user, body),
})
service('/api/api-baseData/baseData/core/dwsAlarmPoint', {
  'POST getAlarmPointByIdAndType'({ query }) {
    // Splitting at the hyphen works only while the point's id has none itself.
    const [pointId, end] = query.id!.split('-') as [string, string]
    // A lost point answers null, and an end that the ledger lacks answers undefined.
    return ledger.find(([name]) => name === end)?.[1](pointId)
  },
})

// ---- problems -----------------------------------------------------------------------------------------

service(app, {
  'POST getProblemDetail'({ user, query }) {
    const { task, point, item } = itemById(query.id)
    // An item not yet touched has no time of its own and takes that of the sign-in.
    return {
      refId: task.piazza, updateTime: item.updateTime || point.signTime, executor: user.userId,
      executorName: user.fullName, pointName: nameOf(point), controlItemName: item.controlName,
    }
  },
  /** One danger for each item: saving again changes it. */
  'POST saveProblem'({ user, body }: Call<Problem>) {
    const { item, point } = ownItem(user, body.id!)
    // The id that comes back is kept on the item. It is passed in again on the next save and is
    // also what problemsOf counts.
    item.dangerId = fileFinding(user, placeOf(point), {
      riskDescribe: body.describe, riskResume: item.controlName, images: body.riskImage,
      merchantName: body.merchantName ?? '', rectifyUser: body.dutyPerson, rectifyUserName: body.dutyPersonName,
      rectifyDeadlineTime: body.rectifyDate,
    }, item.dangerId)
  },
  'GET getRiskList': ({ query }) => dangers.filter(danger => danger.addressCode === query.addressCode && isOpen(danger))
    .map(({ fillUserName, checkClassifyName, checkTime, riskDescribe }) =>
      ({ fillUserName, checkClassifyName, checkTime, riskDescribe })),
  'GET queryBusinessRiskList'({ query }) {
    // The id in this request is the task's. Dangers are tied to points by address code, so the
    // point ids serve as the places to look for.
    const places = patrolTask(query.id).points.map(({ id }) => id)
    return dangers.filter(
      danger => places.includes(danger.addressCode) && danger.riskBelong === 'businessRisk' && isOpen(danger)
    )
      .map(recordOf).map(({ id, riskDescribe, checkTime, riskStatusName, addressCodeName }) =>
        ({ id, riskDescribe, checkTime, riskStatusName, addressCodeName }))
  },
})
