import type { Executor, HistoryEntry, TaskConfig, TaskInfo, WorkItem } from '../src/api/service/bpm.ts'
import type { ProcessMatter } from '../src/api/service/home.ts'
import { sendMessage } from './messages.ts'
import { accounts, type Account } from './people.ts'
import { refuse } from './service.ts'
import { newId, table } from './store.ts'
import { hoursAgo } from './time.ts'

/** One step of a process. */
export interface FlowNode {
  key: string
  name: string
  /** Who acts, by account; the instance may decide. */
  executors: (instance: Instance) => string[]
  config?: TaskConfig
  canRefuse?: boolean
  /** The executors act one after the other; otherwise the first to act decides. */
  inTurn?: boolean
  /** The step that follows, by its key, or none; otherwise the next in the list. */
  next?: (instance: Instance) => string | undefined
  /** Where a refusal leads, by its key, or none for the end; otherwise back to the one last passed before it. */
  back?: (instance: Instance) => string | undefined
}

export interface Process {
  code: string
  name: string
  /** The application that owns it. */
  appId: string
  /** In the order in which they are passed. */
  nodes: FlowNode[]
  allowMobile?: boolean
  /** Its items name no step, and open on the process's one page for all. */
  hasNoSteps?: boolean
  /** Its business record ends it, and says how: the last step alone decides nothing. */
  isEndedByRecord?: boolean
  /** The form as the general approval page shows it, made of the business record. */
  blocks?: (busKey: string) => unknown[]
  /** Lets the business record follow to the step that opens; without one the instance has ended, or was refused. */
  moved?: (instance: Instance, node: FlowNode | undefined, isRefusal: boolean) => void
}

export interface Instance {
  instId: string
  code: string
  subject: string
  /** The business record behind it. */
  busKey: string
  starter: string
  createTime: string
  status: 'RUNNING' | 'ENDED'
  form: { boAlias: string; data: unknown }[]
}

export interface Task {
  taskId: string
  instId: string
  nodeKey: string
  executors: string[]
  /** Who acts after them at the same step. */
  waiting: string[]
  createTime: string
  isOpen: boolean
}

interface Step extends HistoryEntry {
  instId: string
  taskId: string
  handler?: string
}

export interface Copy {
  /** The forwarded item and the user's receipt of it. */
  id: string
  cpId: string
  instId: string
  hisId: string
  account: string
  from: string
  createTime: string
  isRead: 'YES' | 'NO'
  isReply: 'YES' | 'NO'
  replyContent: string
}

/** Where the items of each process are handled, by its code; one without an entry has no page on the phone. */
export const matters: Record<string, ProcessMatter> = {}

const processes = new Map<string, Process>()
export const defineProcess = (process: Process) => void processes.set(process.code, process)
export const processOf = ({ code }: Pick<Instance, 'code'>) => processes.get(code)!

export const instances = table<Instance>(() => [])
export const tasks = table<Task>(() => [])
export const steps = table<Step>(() => [])
export const copies = table<Copy>(() => [])

const person = (account: string) => accounts.find(one => one.account === account)
const executorOf = (account: string): Executor => ({
  id: person(account)?.userId, name: person(account)?.fullName ?? account, account,
})
export const instanceOf = (instId: string) => instances.find(instance => instance.instId === instId)
const nodeOf = (instance: Instance, key: string) => processOf(instance).nodes.find(node => node.key === key)
const openTask = (instId: string) => tasks.find(task => task.instId === instId && task.isOpen)

const tell = (account: string, title: string, content: string) => {
  const { userId } = person(account) ?? {}
  if (userId) sendMessage(userId, 'JPAAS', title, content)
}

/** Puts a step's task before whoever acts first; the others follow. */
function open(instance: Instance, node: FlowNode, all: string[]) {
  const [executors, waiting] = node.inTurn ? [all.slice(0, 1), all.slice(1)] : [all, []]
  const task: Task = {
    taskId: newId(), instId: instance.instId, nodeKey: node.key, executors, waiting, createTime: hoursAgo(),
    isOpen: true,
  }
  tasks.push(task)
  steps.push({
    hisId: newId(), instId: instance.instId, taskId: task.taskId, nodeId: node.key, nodeName: node.name,
    checkStatus: 'UNHAND', jumpTypeName: '未审批', handlerUserName: '', taskExecutors: executors.map(executorOf),
    createTime: task.createTime,
  })
  executors.forEach(account => tell(account, '您有一条新的待办', `${instance.subject}，当前环节：${node.name}`))
}

function end(instance: Instance, outcome: string) {
  if (instance.status === 'ENDED') return
  instance.status = 'ENDED'
  tell(instance.starter, `流程${outcome}`, `您发起的“${instance.subject}”${outcome}。`)
}

/** Enters a step; without a node the instance ends. */
function enter(
  instance: Instance, node: FlowNode | undefined,
  { isRefusal = false, executors = node?.executors(instance) ?? [] } = {},
) {
  processOf(instance).moved?.(instance, node, isRefusal)
  if (node) open(instance, node, executors)
  else if (!processOf(instance).isEndedByRecord) end(instance, isRefusal ? '已被驳回' : '已通过')
}

interface Start {
  subject: string
  starter: string
  busKey?: string
  form?: Instance['form']
  /** Begins at another step than the first. */
  at?: string
}

export function startProcess(code: string, { subject, starter, busKey = '', form = [], at }: Start): Instance {
  const instance: Instance = {
    instId: newId(), code, subject, busKey, starter, form, createTime: hoursAgo(), status: 'RUNNING',
  }
  instances.push(instance)
  const { nodes } = processOf(instance)
  steps.push({
    hisId: newId(), instId: instance.instId, taskId: '', nodeId: 'StartEvent', nodeName: '发起', checkStatus: 'AGREE',
    jumpTypeName: '通过',
    handlerUserName: person(starter)?.fullName ?? '', handler: starter, createTime: instance.createTime,
    completeTime: hoursAgo(), remark: '提交',
  })
  enter(instance, at ? nodeOf(instance, at) : nodes[0])
  return instance
}

interface Decision {
  taskId?: string
  checkType?: string
  opinion?: string
  copyUserAccounts?: string
  formJson?: string
}

/** Closes a task's step in the history; nothing for one that is closed already. */
function close(task: Task, user: Pick<Account, 'account' | 'fullName'>, jumpTypeName: string, remark = '') {
  task.isOpen = false
  const step = steps.find(({ taskId }) => taskId === task.taskId)!
  // Some pages read the one, others the other: each tells when it was decided.
  const time = hoursAgo()
  Object.assign(step, {
    checkStatus: 'AGREE', jumpTypeName, handlerUserName: user.fullName, handler: user.account, createTime: time,
    completeTime: time, remark,
  })
  return step
}

/** Forwards an instance to people, by account or user id. */
export function copyTo({ instId }: Instance, receivers: string[], from: Pick<Account, 'fullName'>, hisId = '') {
  for (const named of receivers.filter(Boolean)) {
    const receiver = accounts.find(one => one.account === named || one.userId === named)
    copies.push({
      id: newId(), cpId: newId(), instId, hisId, account: receiver?.account ?? named, from: from.fullName,
      createTime: hoursAgo(), isRead: 'NO', isReply: 'NO', replyContent: '',
    })
  }
}

/** What the user's form says, in place of what it said before. */
function keepForm(instance: Instance, formJson = '{}') {
  const given = Object.entries(JSON.parse(formJson) as Record<string, unknown>)
  instance.form = [
    ...instance.form.filter(({ boAlias }) => !given.some(([name]) => name === boAlias)),
    ...given.map(([boAlias, data]) => ({ boAlias, data })),
  ]
}

/**
 * Whoever waits at the same step follows, then the next step; a refusal leads back to the one last passed before it.
 * A task that is closed takes no other verdict; who repeats his own may have missed the answer. None changes nothing.
 */
export function completeTask(
  user: Account, { taskId, checkType = 'AGREE', opinion, copyUserAccounts = '', formJson }: Decision,
) {
  const task = tasks.find(one => one.taskId === taskId)
  const instance = task && instanceOf(task.instId)
  if (!task || !instance) return
  if (!task.executors.includes(user.account)) throw refuse('您不是该任务的处理人')
  const isRefusal = checkType === 'REFUSE'
  const verdict = isRefusal ? '驳回' : '通过'
  if (!task.isOpen) {
    const given = steps.find(one => one.taskId === taskId)!
    if (given.handler === user.account && given.jumpTypeName === verdict) return
    throw refuse('该任务已处理')
  }
  const step = close(task, user, verdict, opinion)
  if (isRefusal) step.checkStatus = 'REFUSE'
  keepForm(instance, formJson)
  copyTo(instance, copyUserAccounts.split(','), user, step.hisId)

  const { nodes } = processOf(instance)
  const node = nodeOf(instance, task.nodeKey)!
  if (isRefusal) {
    // A later one may have been passed since, and been refused.
    const before = nodes.slice(0, nodes.indexOf(node)).map(({ key }) => key)
    const passed = steps.findLast(({ instId, nodeId = '', checkStatus }) =>
      instId === instance.instId && before.includes(nodeId) && checkStatus === 'AGREE')
    return enter(instance, nodeOf(instance, (node.back ? node.back(instance) : passed?.nodeId) ?? ''), { isRefusal })
  }
  if (task.waiting.length) return open(instance, node, task.waiting)
  enter(instance, node.next ? nodeOf(instance, node.next(instance) ?? '') : nodes[nodes.indexOf(node) + 1])
}

/** Gives the open step to others, or jumps to another one, as business actions do. */
export function moveTo(
  instId: string,
  user: Account,
  {
    nodeKey,
    executors,
    jumpTypeName,
    remark,
  }: { nodeKey?: string; executors?: string[]; jumpTypeName: string; remark?: string },
) {
  const instance = instanceOf(instId)
  const task = openTask(instId)
  if (!instance || !task) return
  close(task, user, jumpTypeName, remark)
  enter(instance, nodeOf(instance, nodeKey ?? task.nodeKey), { executors })
}

/** Ends an instance, as when its business record is closed: `jumpTypeName` tells how. */
export function endProcess(instId: string, user: Account, remark = '', jumpTypeName = '通过') {
  const instance = instanceOf(instId)
  const task = openTask(instId)
  if (task) close(task, user, jumpTypeName, remark)
  if (instance) end(instance, `已${jumpTypeName}`)
}

/** Lets a seeded instance be as old as its business record: its step number n, from 0 on, passed at the time of n. */
export function dateInstance(instance: Instance, timeOf: (step: number) => string) {
  instance.createTime = timeOf(0)
  steps.filter(({ instId }) => instId === instance.instId).forEach((step, n) => {
    step.createTime = timeOf(Math.max(0, n - 1))
    if (step.completeTime) step.completeTime = timeOf(n)
  })
  tasks.filter(({ instId }) => instId === instance.instId).forEach((task, n) => (task.createTime = timeOf(n)))
}

interface Approval extends Pick<Process, 'code' | 'name' | 'blocks'> {
  appId?: string
  /** By account: one step for each, in this order. The business record may name them. */
  approvers: (string | ((busKey: string) => string))[]
  /** Lets the business record follow the outcome. */
  decided?: (busKey: string, isAgreed: boolean) => void
}

/** A process without pages of its own: its items open on the general form, drawn from the business record. */
export function defineApproval({ code, name, appId = '0', approvers, blocks, decided }: Approval) {
  matters[code] = { processType: '2', defaultProcessType: '2' }
  defineProcess({
    code, name, appId, blocks,
    nodes: approvers.map((approver, index) => ({
      key: `UserTask_approve${index + 1}`,
      name: `${(typeof approver === 'string' && person(approver)?.deptName) || ''}审批`,
      executors: ({ busKey }) => [typeof approver === 'string' ? approver : approver(busKey)],
      // The applicant files a new one instead.
      back: () => undefined,
    })),
    moved: ({ busKey }, node, isRefusal) => void (node || decided?.(busKey, !isRefusal)),
  })
}

// ---- what the app is told ------------------------------------------------------------------------

export const openTasksOf = ({ account }: Pick<Account, 'account'>) =>
  tasks.filter(({ isOpen, executors }) => isOpen && executors.includes(account))
export const copiesOf = ({ account }: Pick<Account, 'account'>) => copies.filter(copy => copy.account === account)

export const historyOf = (instId: string): HistoryEntry[] =>
  steps.filter(step => step.instId === instId).map(({ instId: _, taskId: __, handler, ...step }) => {
    const by = person(handler ?? '')
    const entry = by ? { ...step, handleDepFull: [by.unitName, by.deptName].filter(Boolean).join('/') } : step
    const sent = copies.filter(({ hisId }) => hisId === entry.hisId)
    return sent.length
      ? {
        ...entry,
        bpmInstCpList: sent.map(({ cpId, account, isRead, isReply, replyContent }) => ({
          id: cpId, fullName: executorOf(account).name, isRead, isReply, replyContent,
        })),
      }
      : entry
  })

export function workItemOf(instance: Instance, more: Partial<WorkItem> = {}): WorkItem {
  const { appId, allowMobile = true, hasNoSteps } = processOf(instance)
  const last = steps.findLast(({ instId }) => instId === instance.instId)
  return {
    id: instance.instId, subject: instance.subject, createTime: instance.createTime,
    createByName: executorOf(instance.starter).name,
    appId, actDefId: `${instance.code}:1:${instance.instId}`, instId: instance.instId, pkId: instance.busKey,
    allowMobile: String(allowMobile),
    ...(!hasNoSteps && { nodeId: last?.nodeId }), ...more,
  }
}

export function taskItemOf(task: Task): WorkItem {
  const instance = instanceOf(task.instId)!
  return workItemOf(instance, {
    id: task.taskId, taskId: task.taskId, createTime: task.createTime, taskExecutors: task.executors.map(executorOf),
    ...(!processOf(instance).hasNoSteps && { key: task.nodeKey }),
  })
}

export function infoOf(instance: Instance, task?: Task): TaskInfo {
  const node = task && nodeOf(instance, task.nodeKey)
  return {
    bpmInst: { instId: instance.instId, busKey: instance.busKey, subject: instance.subject },
    bpmCheckHistories: historyOf(instance.instId),
    formData: { data: instance.form },
    ...(task && node && {
      bpmTask: {
        taskId: task.taskId, key: task.nodeKey, name: node.name, busKey: instance.busKey, createTime: task.createTime,
        assignee: executorOf(task.executors[0] ?? '').id,
      },
      isCanRefuse: node.canRefuse ?? true,
      taskConfig: node.config ?? {
        multipleType: 'normal', showOpinion: true,
        options: [{ value: 'AGREE', text: '同意' }, { value: 'REFUSE', text: '驳回' }],
        buttons: [{ id: 'btnFlowImg', name: '流程图查看' }],
      },
      nodeExecutors: [],
    }),
  }
}

/** The process as a picture: each step in the colour of its state. */
export function imageOf(instance: Instance) {
  const { nodes } = processOf(instance)
  const colours: Record<string, string> = { UNHAND: '#e5322d', AGREE: '#25c08b', REFUSE: '#f0b429' }
  const boxes = nodes.map((node, index) => {
    const state = steps.findLast(step => step.instId === instance.instId && step.nodeId === node.key)?.checkStatus ?? ''
    const y = 90 + index * 110
    return `<path d="M300 ${y - 42}v38" stroke="#9aa1ab" stroke-width="3" marker-end="url(#a)"/><rect x="130" y="${y}" width="340" height="64" rx="10" fill="#fff" stroke="${colours[state] ?? '#c5cbd6'}" stroke-width="4"/><text x="300" y="${y + 40}" text-anchor="middle" font-size="22" fill="#333">${node.name}</text>`
  })
  const height = 150 + nodes.length * 110
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 600 ${height}" font-family="sans-serif"><defs><marker id="a" viewBox="0 0 8 8" refX="7" refY="4" markerWidth="7" markerHeight="7" orient="auto"><path d="M0 0l8 4-8 4z" fill="#9aa1ab"/></marker></defs><circle cx="300" cy="30" r="18" fill="none" stroke="#25c08b" stroke-width="4"/>${boxes.join('')}</svg>`
}
