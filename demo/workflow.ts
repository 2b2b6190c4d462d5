import type { Executor, HistoryEntry, TaskConfig, TaskInfo, WorkItem } from '../src/api/service/bpm.ts'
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
  /** The step that follows, by its key, or none; otherwise the next in the list. */
  next?: (instance: Instance) => string | undefined
}

export interface Process {
  code: string
  name: string
  /** The application that owns it. */
  appId: string
  /** In the order in which they are passed. */
  nodes: FlowNode[]
  allowMobile?: boolean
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

/** Opens a step; without a node the instance ends. */
function enter(
  instance: Instance,
  node: FlowNode | undefined,
  { isRefusal = false, executors = node?.executors(instance) ?? [] } = {},
) {
  processOf(instance).moved?.(instance, node, isRefusal)
  if (!node) return void (instance.status = 'ENDED')
  const task: Task = {
    taskId: newId(), instId: instance.instId, nodeKey: node.key, executors, createTime: hoursAgo(), isOpen: true,
  }
  tasks.push(task)
  steps.push({
    hisId: newId(), instId: instance.instId, taskId: task.taskId, nodeId: node.key, nodeName: node.name,
    checkStatus: 'UNHAND', jumpTypeName: '未审批', handlerUserName: '', taskExecutors: executors.map(executorOf),
  })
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
    handlerUserName: person(starter)?.fullName ?? '', handler: starter, completeTime: hoursAgo(), remark: '提交',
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
  Object.assign(step, {
    checkStatus: 'AGREE', jumpTypeName, handlerUserName: user.fullName, handler: user.account, completeTime: hoursAgo(),
    remark,
  })
  return step
}

/** The next step follows, or on a refusal the one before. A task that is closed, or none, changes nothing. */
export function completeTask(user: Account, { taskId, checkType = 'AGREE', opinion, copyUserAccounts = '' }: Decision) {
  const task = tasks.find(one => one.taskId === taskId && one.isOpen)
  const instance = task && instanceOf(task.instId)
  if (!task || !instance) return
  if (!task.executors.includes(user.account)) throw refuse('您不是该任务的处理人')
  const isRefusal = checkType === 'REFUSE'
  const step = close(task, user, isRefusal ? '驳回' : '通过', opinion)
  if (isRefusal) step.checkStatus = 'REFUSE'
  for (const account of copyUserAccounts.split(',').filter(Boolean)) {
    const [receiver] = accounts.filter(one => one.account === account || one.userId === account)
    copies.push({
      id: newId(), cpId: newId(), instId: instance.instId, hisId: step.hisId, account: receiver?.account ?? account,
      from: user.fullName,
      createTime: hoursAgo(), isRead: 'NO', isReply: 'NO', replyContent: '',
    })
  }
  const { nodes } = processOf(instance)
  const at = nodes.findIndex(({ key }) => key === task.nodeKey)
  const { next } = nodes[at]!
  enter(
    instance, isRefusal ? nodes[at - 1] : next ? nodeOf(instance, next(instance) ?? '') : nodes[at + 1], { isRefusal },
  )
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

/** Ends an instance, as when its business record is closed. */
export function endProcess(instId: string, user: Account, remark = '') {
  const instance = instanceOf(instId)
  const task = openTask(instId)
  if (task) close(task, user, '通过', remark)
  if (instance) instance.status = 'ENDED'
}

// ---- what the app is told ------------------------------------------------------------------------

export const openTasksOf = ({ account }: Pick<Account, 'account'>) =>
  tasks.filter(({ isOpen, executors }) => isOpen && executors.includes(account))
export const copiesOf = ({ account }: Pick<Account, 'account'>) => copies.filter(copy => copy.account === account)

export const historyOf = (instId: string): HistoryEntry[] =>
  steps.filter(step => step.instId === instId).map(({ instId: _, taskId: __, handler: ___, ...entry }) => {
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
  const { appId, allowMobile = true } = processOf(instance)
  return {
    id: instance.instId, subject: instance.subject, createTime: instance.createTime,
    createByName: executorOf(instance.starter).name,
    appId, actDefId: `${instance.code}:1:${instance.instId}`, instId: instance.instId, pkId: instance.busKey,
    allowMobile: String(allowMobile),
    nodeId: steps.findLast(({ instId }) => instId === instance.instId)?.nodeId, ...more,
  }
}

export const taskItemOf = (task: Task): WorkItem =>
  workItemOf(instanceOf(task.instId)!, {
    id: task.taskId, taskId: task.taskId, key: task.nodeKey, createTime: task.createTime,
    taskExecutors: task.executors.map(executorOf),
  })

export function infoOf(instance: Instance, task?: Task): TaskInfo {
  const node = task && nodeOf(instance, task.nodeKey)
  return {
    bpmInst: { instId: instance.instId, busKey: instance.busKey, subject: instance.subject },
    bpmCheckHistories: historyOf(instance.instId),
    formData: { data: instance.form },
    ...(task && node && {
      bpmTask: { taskId: task.taskId, key: task.nodeKey, name: node.name, busKey: instance.busKey },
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
