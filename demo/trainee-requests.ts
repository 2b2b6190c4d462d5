/*
 * Takes trainees' requests for leave or for a missed clock-in through approval. `apply` stores a
 * row and starts a workflow process under the request's id; the workflow hands that id back as
 * `busKey`, and the callbacks find the row by it. A decision changes the stored request in place
 * and, if approved, passes it on to the attendance data. `withdraw` is the applicant's own way out
 * while the request is pending.
 */
import dayjs from 'dayjs'
import type {
  ApprovalEntry, LeaveBody, LeaveRequest, LeaveTimes, RequestKind, SupplementBody, SupplementRequest,
} from '../src/api/service/intern.ts'
import { type Account, accounts } from './people.ts'
import { refuse } from './service.ts'
import { newId, seeding, table } from './store.ts'
import { hoursAgo, timeText } from './time.ts'
import { leaves, makeUp } from './trainee-attendance.ts'
import { defineApproval, endProcess, historyOf, startProcess, steps } from './workflow.ts'

/**
 * Within this module the name hides the global `Request` of the Fetch API.
 */
type Request = (LeaveRequest | SupplementRequest) & { type: string }
/**
 * The applicant is kept beside the request, not in it; `withdraw` checks him, and `decided` books
 * the attendance under him.
 */
interface Row {
  kind: RequestKind
  userId: string
  request: Request
}
/** The newest first. */
export const requests = table<Row>(() => [])

const names: Record<RequestKind, string> = { 1: '请假', 2: '补考勤' }
/**
 * Requests start at '1'; `decided` sets '2' or '3', `withdraw` sets '4'.
 */
const states: Record<string, string> = { 1: '审批中', 2: '通过', 3: '驳回', 4: '已撤销' }
/**
 * Definition and start both take their code from here, which keeps them matched.
 */
const processes: Record<RequestKind, string> = { 1: 'Process_20481633957231', 2: 'Process_20481633957232' }

/** A half-day at either end counts half. */
export const lengthOf = ({ startTime, startTimeType, endTime, endTimeType }: LeaveTimes) =>
  dayjs(endTime).diff(dayjs(startTime), 'day') + 1
    - (startTimeType === '下午' ? 0.5 : 0) - (endTimeType === '上午' ? 0.5 : 0)

/**
 * Throws for an unknown id, so callers can use the row without a check.
 */
export function requestOf(id: string) {
  const row = requests.find(({ request }) => request.id === id)
  if (!row) throw refuse('申请不存在')
  return row
}

/**
 * Only a leave has `startTime`, so its presence tells the two shapes apart.
 */
const rowsOf = (request: Request): [string, unknown][] => ('startTime' in request
  ? [
    ['开始时间', `${request.startTime} ${request.startTimeType}`], ['结束时间', `${request.endTime} ${request.endTimeType}`],
    ['请假时长', `${request.duration}天`], ['请假事由', request.reason],
  ]
  : [
    ['补考勤时间', `${request.attendanceDate} ${request.attendanceTime}`], ['打卡类型', request.typeName],
    ['补考勤原因', request.reasonName], ['描述', request.desc],
  ])

for (const kind of ['1', '2'] as const) {
  defineApproval({
    code: processes[kind], name: `预备队${names[kind]}申请`, approvers: ['manager'],
    blocks: busKey => [{
      type: 'kv_table', subTitle: '申请信息',
      rows: rowsOf(requestOf(busKey).request).map(([key, content]) => ({ key, content })),
    }],
    // A rejection changes nothing but the status. An approved leave is recorded as the same
    // request object, while a supplement goes through `makeUp`.
    decided(busKey, isAgreed) {
      const { userId, request } = requestOf(busKey)
      request.approvalStatus = isAgreed ? '2' : '3'
      if (!isAgreed) return
      if ('startTime' in request) leaves.push({ userId, request })
      else makeUp(userId, request)
    },
  })
}

export function apply(kind: RequestKind, user: Account, body: LeaveBody | SupplementBody): Request {
  const id = newId()
  // The body is spread first, so the fields set here win over any of the same name in it.
  const request = { ...body, id, approvalStatus: '1', fillTime: hoursAgo(), instId: '' } as Request
  // The row goes in before the process starts, because `blocks` and `decided` throw if `requestOf`
  // cannot find it. `instId` stays empty until the start returns.
  requests.unshift({ kind, userId: user.userId, request })
  request.instId = startProcess(processes[kind], {
    subject: `${user.fullName}的${names[kind]}申请`, starter: user.account, busKey: id,
  }).instId
  return request
}

export function withdraw(user: Account, id: string) {
  const { userId, request } = requestOf(id)
  if (userId !== user.userId) throw refuse('只能撤回自己的申请')
  if (request.approvalStatus !== '1') throw refuse('该申请已审批，不能撤回')
  // The process is ended first: should that throw, the request still counts as pending. The word
  // '作废' is also what `historyFor` looks for when it drops the executors.
  endProcess(request.instId, user, '', '作废')
  request.approvalStatus = '4'
}

export const entryOf = ({ kind, request }: Row): ApprovalEntry => ({
  ...request, type: kind, typeName: `${names[kind]}申请`, approvalStatusName: states[request.approvalStatus]!,
  // The list has one field for the reason, in words.
  reason: 'reasonName' in request ? request.reasonName : request.reason,
})

/** The words of this area; who has withdrawn his request is the one to be named. */
export const historyFor = (instId: string) => historyOf(instId).map(entry => ({
  ...entry, jumpTypeName: entry.jumpTypeName === '驳回' ? '不同意' : entry.jumpTypeName,
  ...(entry.jumpTypeName === '作废' && { taskExecutors: undefined }),
}))

/** An approved request and one that was withdrawn, each with its history. */
seeding(() => {
  // Both accounts must exist by these names, as their full names go into the steps.
  const [user, manager] = ['trainee', 'manager'].map(name => accounts.find(({ account }) => account === name)!)
  const day = (days: number) => timeText(-days).slice(0, 10)
  // Writes steps and request directly, without starting a process; the common `instId` joins them.
  // With 28 days, the leave lies 28 days back and was filed 30 days back.
  const add = (days: number, reason: string, [approvalStatus, jumpTypeName]: [string, string], by: Account) => {
    const [id, instId, createTime] = [newId(), newId(), hoursAgo(24 * (days + 2))]
    const step = { instId, taskId: '', nodeId: '', createTime, completeTime: createTime, checkStatus: 'AGREE' }
    steps.push(
      { ...step, hisId: newId(), nodeName: '发起', jumpTypeName: '通过', handlerUserName: user!.fullName },
      { ...step, hisId: newId(), nodeName: '安全管理部审批', jumpTypeName, handlerUserName: by.fullName },
    )
    requests.push({ kind: '1', userId: user!.userId, request: {
      id, startTime: day(days), startTimeType: '上午', endTime: day(days), endTimeType: '下午', duration: 1, reason,
      approvalStatus, fillTime: createTime, instId, type: '1',
    } })
  }
  // The later request is added first, since `push` appends and the list runs from the newest.
  add(28, '回校参加论文中期答辩', ['2', '通过'], manager!)
  add(33, '外出办理个人事务', ['4', '作废'], user!)
})
