import dayjs from 'dayjs'
import type { Task, TaskBody, TaskNode } from '../src/api/service/task.ts'
import { nameOf } from './dictionaries.ts'
import { type Member, memberById, members, unitAbove, unitById, units, unitsBelow, unitsOf } from './organisation.ts'
import { accounts, type Account } from './people.ts'
import { refuse } from './service.ts'
import { soon } from './soon.ts'
import { newId, seeding, table } from './store.ts'
import { hoursAgo, timeText } from './time.ts'
import { logOf, taskLogType, workLogs } from './work-logs.ts'
import { defineApproval, startProcess } from './workflow.ts'

export interface TaskRow extends Omit<Task, 'taskStatusName' | 'nodeUserName'> {
  nodeList: TaskNode[]
  createBy: string
  createTime: string
}

const day = (days: number) => timeText(days).slice(0, 10)
export const safetyCentre = '1602000000000000001'
/** The plaza stands before the name of a department, which others have, too. */
export const departmentName = (id: string) =>
  `${(unitAbove(id, 1)?.name ?? '').replace(/广场$/, '')}${unitById(id)?.name ?? ''}`
export const institutionOf = ({ groupId }: Pick<Task, 'groupId'>) => (groupId === safetyCentre ? '2' : '1')

/** What each department works on, by its kind. */
export const taskClasses: Record<string, Record<string, string>> = {
  101: { 1011: '消防泵房', 1012: '喷淋末端', 1013: '防火卷帘' }, 102: { 1021: '配电室', 1022: '中央空调', 1023: '客梯扶梯' },
  103: { 1031: '餐饮后厨', 1032: '疏散通道', 1033: '地下车库' }, 104: { 1041: '新进员工', 1042: '商户店长', 1043: '微型消防站' },
}
export const taskClassNames: Record<string, string> = { 101: '消防设施维保', 102: '机电设备维保', 103: '现场安全整改', 104: '培训与演练' }

const seeds: [name: string, taskClass: string, object: string, problem: string, target: string][] = [
  ['B1层消防泵房渗水治理', '101', '1011', '泵房地面长期积水，控制柜底部锈蚀', '地面干燥，控制柜完成除锈并加装挡水坎'],
  ['三层餐饮区油烟管道清洗', '103', '1031', '6家商户管道超过90天未清洗', '全部清洗完毕并留存影像'],
  ['冬季中央空调切换检修', '102', '1022', '冷却塔阀门关不严，切换后压差过大', '切换一次成功，各层温度达标'],
  ['年度消防疏散演练', '104', '1043', '新进商户不熟悉疏散路线', '8分钟内全员疏散，形成演练报告'],
  ['防火卷帘逐樘测试', '101', '1013', '上季度抽查3樘不能一次到底', '72樘全部一次降到底并闭合'],
  ['地下车库指示标识更新', '103', '1033', '疏散指示被车位导向牌遮挡', '重新布置42处标识，夜间可见'],
  ['配电室红外测温', '102', '1021', '年末负荷上升，接头温度未知', '完成全部柜体测温，超温点当日处理'],
  ['商户店长用电安全培训', '104', '1042', '飞线、私接插排反复出现', '覆盖全部店长，考试通过率95%'],
]
const states = ['3', '3', '1', '3', '5', '3', '2', '3', '12']
const person = (member: Pick<Member, 'userId' | 'fullName'>) => ({ id: member.userId, name: member.fullName })

function taskOf(owner: Member, n: number, more: Partial<TaskRow> = {}): TaskRow {
  const [name, taskClass, objectClass, problem, expectations] = seeds[n % seeds.length]!
  const taskStatus = states[n % states.length]!
  const level = String(3 - (n % 3))
  const start = day(-((n * 3) % 20) - 2)
  const colleagues = members
    .filter(({ deptId, userId }) => deptId === owner.deptId && userId !== owner.userId).slice(0, 2)
  const nodes = [['现场排查', '形成问题清单', 4], ['整改实施', '逐项完成并留存影像', 10]] as const
  const nodeList = nodes.map(([nodeName, standard, duration], at): TaskNode => {
    const from = dayjs(start).add(at * 4, 'day')
    return {
      id: newId(), nodeName, standard, duration, user: owner.userId, userName: owner.fullName,
      joinUser: colleagues.map(({ userId }) => userId).join(','),
      joinUserName: colleagues.map(({ fullName }) => fullName).join(','), nodeTimeStart: from.format('YYYY-MM-DD'),
      nodeTimeEnd: from.add(duration - 1, 'day').format('YYYY-MM-DD'),
    }
  })
  const [approver, leader] = [accounts[1]!, accounts[0]!].map(person)
  return {
    id: newId(), name, taskCategory: '2', taskCategoryName: '临时任务', level,
    levelName: nameOf('REPORT_LEVE_TYPE', level), taskStatus, userId: owner.userId, userIdName: owner.fullName,
    groupId: owner.deptId, groupIdName: departmentName(owner.deptId), taskClass,
    taskClassName: taskClassNames[taskClass], objectClass, objectClassName: taskClasses[taskClass]![objectClass],
    presidentAssign: n % 5 ? '0' : '1', startDate: start, endDate: nodeList.at(-1)!.nodeTimeEnd,
    approver: approver!.id, approverName: approver!.name, leader: leader!.id, leaderName: leader!.name,
    solututuinToTheProplem: problem, expectations,
    process: taskStatus === '1' ? '' : taskStatus === '5' ? 100 : (n * 15) % 90, nodeList,
    createBy: accounts[0]!.userId, createTime: `${start} 09:00:00`, ...more,
  }
}

const byName = (fullName: string) => members.find(member => member.fullName === fullName)!
function seedTasks(): TaskRow[] {
  const [admin, manager, worker] = accounts.slice(0, 3).map(({ fullName }) => byName(fullName))
  // Somebody in each of a dozen departments has work.
  const others = units.filter(({ level }) => level === 0).slice(1, 42)
    .flatMap(({ id }, at) => (at % 3 === 2 ? members.find(({ deptId }) => deptId === id) ?? [] : []))
    .filter(({ userId }) => ![manager, worker].some(one => one!.userId === userId))
  return [
    taskOf(worker!, 0), taskOf(worker!, 2), taskOf(worker!, 4), taskOf(worker!, 7),
    taskOf(manager!, 3), taskOf(manager!, 2, { name: '微型消防站物资清点' }),
    taskOf(admin!, 5, { name: '第四季度安全督查', createBy: accounts[1]!.userId }), taskOf(admin!, 1, { name: '年度安全考核方案修订' }),
    taskOf(manager!, 9, {
      name: '元旦假期安全保障', taskCategory: '4', taskCategoryName: '重点工作', nodeList: [], approver: '', approverName: '',
      solututuinToTheProplem: '节日期间客流增长，做好值守、巡查和应急准备。', expectations: '值守表、巡查记录、应急物资清单齐全。',
    }),
    ...others.map((member, at) => taskOf(member, at + 10)),
  ]
}
/** The newest first. */
export const tasks = table(seedTasks)

export const taskById = (id = '') => tasks.find(task => task.id === id)
export function findTask(id?: string) {
  const task = taskById(id)
  if (!task) throw refuse('任务不存在或已删除')
  return task
}

/** Names by user id, of all nodes. */
const participants = ({ nodeList }: TaskRow) => new Map(nodeList.flatMap((node): [string, string][] => {
  const names = (node.joinUserName ?? '').split(',')
  const others = (node.joinUser ?? '').split(',').map((id, at): [string, string] => [id, names[at]!])
  return [[node.user, node.userName], ...others]
}).filter(([id]) => id))
export const takesPart = (task: TaskRow, { userId }: Pick<Account, 'userId'>) => participants(task).has(userId)

/** As lists show it; the nodes come with the whole task. */
export function listedTask(task: TaskRow): Task {
  const { nodeList: _, ...record } = task
  return {
    ...record, taskStatusName: nameOf('task_status', task.taskStatus),
    nodeUserName: [...participants(task).values()].join(','),
  }
}
export const wholeTask = (task: TaskRow): Task => ({ ...listedTask(task), nodeList: task.nodeList })

/** Whether a task lies in one of the units that somebody looks after. */
export const isWithin = (user: Account) => {
  const own = new Set(unitsOf(user).flatMap(({ id }) => unitsBelow(id)).map(({ id }) => id))
  return ({ groupId }: TaskRow) => own.has(groupId)
}

// ---- what happens to a task ---------------------------------------------------------------------------

const isOwner = (task: TaskRow, { userId }: Account) => task.userId === userId
const hasAccount = (userId?: string) => accounts.some(account => account.userId === userId)

/** Whoever has no account works without the app. */
export function claimSoon(task: TaskRow) {
  if (!hasAccount(task.userId)) soon(() => void (task.taskStatus === '1' && (task.taskStatus = '3')))
}
const lastDay = (nodes: TaskNode[]) => nodes.map(({ nodeTimeEnd }) => nodeTimeEnd).sort().at(-1) ?? ''
const withIds = (nodes: TaskNode[]) => nodes.map(node => ({ ...node, id: node.id || newId() }))

export function createTask(user: Account, body: TaskBody) {
  const nodeList = withIds(body.nodeList)
  const task = {
    ...body, id: newId(), taskStatus: '1', process: '', nodeList, endDate: lastDay(nodeList), createBy: user.userId,
    createTime: hoursAgo(),
  } as TaskRow
  tasks.unshift(task)
  claimSoon(task)
  return task
}

export function changeTask(user: Account, body: TaskBody) {
  const task = findTask(body.id)
  if (!isOwner(task, user) && task.createBy !== user.userId) throw refuse('只有负责人和创建人可以修改任务')
  if (!['1', '3'].includes(task.taskStatus)) throw refuse('任务正在审批或已结束，不能修改')
  const { id, taskStatus, process, createBy, createTime } = task
  const nodeList = withIds(body.nodeList)
  Object.assign(task, body, { id, taskStatus, process, createBy, createTime, nodeList, endDate: lastDay(nodeList) })
  claimSoon(task)
}

export function claimTask(user: Account, taskId: string) {
  const task = findTask(taskId)
  if (!isOwner(task, user)) throw refuse('只有负责人可以认领任务')
  if (task.taskStatus !== '1') throw refuse('任务已认领')
  task.taskStatus = '3'
}

/** Whether somebody may write on a task: whoever has to do with it. */
export function enterTask(user: Account, taskId?: string) {
  const task = findTask(taskId)
  if (!isOwner(task, user) && task.createBy !== user.userId && !takesPart(task, user)) throw refuse('您未参与该任务')
  return task
}

export function logTask(user: Account, taskId: string, taskContent: string, process: number) {
  const task = enterTask(user, taskId)
  task.process = process
  workLogs.unshift(logOf(user, taskContent, { taskId, taskName: task.name, resumeType: taskLogType, process }))
}
seeding(() => tasks.filter(({ process }) => process).forEach(({ id, name, userId, process, startDate }) => {
  workLogs.push(logOf(memberById(userId)!, `已完成现场排查，整改进度${process}%，其余部分按计划推进。`, {
    taskId: id, taskName: name, resumeType: taskLogType, process, createTime: `${startDate} 17:30:00`,
  }))
}))

// ---- its end -------------------------------------------------------------------------------------------

interface Ending {
  id: string
  taskId: string
  /** The state that its approval brings. */
  to: '5' | '12'
  description: string
}
const endings = table<Ending>(() => [])
const endingOf = (busKey: string) => endings.find(({ id }) => id === busKey)

/** By account: `manager` stands in for an approver who has none. */
export const approverAccount = (userId?: string) =>
  accounts.find(account => account.userId === userId)?.account ?? 'manager'
/** The task area among the applications. */
export const taskApp = '1631950052733186050'
export const taskEnding = 'Process_task_ending'

defineApproval({
  code: taskEnding, name: '任务审批', appId: taskApp,
  approvers: [busKey => approverAccount(taskById(endingOf(busKey)?.taskId)?.approver)],
  blocks(busKey) {
    const { taskId, to, description } = endingOf(busKey)!
    const task = taskById(taskId)
    return [{ type: 'kv_table', subTitle: to === '5' ? '任务完成申请' : '任务终止申请', rows: [
      { key: '任务名称', content: task?.name }, { key: '负责人', content: task?.userIdName },
      { key: '任务进度', content: `${task?.process || 0}%` }, { key: '申请描述', content: description },
    ] }]
  },
  decided(busKey, isAgreed) {
    const { taskId, to } = endingOf(busKey)!
    const task = taskById(taskId)
    if (task) isAgreed ? finish(task, to) : (task.taskStatus = '3')
  },
})
/** Whatever was logged last: who has finished has done all of it. */
const finish = (task: TaskRow, to: Ending['to']) =>
  void Object.assign(task, { taskStatus: to }, to === '5' && { process: 100 })

function askToEnd(task: TaskRow, starter: string, to: Ending['to'], description: string) {
  if (!task.approver) return finish(task, to)
  task.taskStatus = '2'
  const ending = { id: newId(), taskId: task.id, to, description }
  endings.push(ending)
  startProcess(taskEnding, {
    subject: `${to === '5' ? '任务完成' : '任务终止'}申请：${task.name}`, starter, busKey: ending.id,
  })
}
export function applyToEnd(user: Account, taskId: string, to: Ending['to'], description: string) {
  const task = findTask(taskId)
  if (!isOwner(task, user)) throw refuse('只有负责人可以提交申请')
  if (task.taskStatus !== '3') throw refuse('任务不在进行中，不能提交申请')
  askToEnd(task, user.account, to, description)
}
seeding(() => tasks.filter(({ taskStatus }) => taskStatus === '2').forEach(task =>
  askToEnd(task, 'worker', '5', '已按计划完成全部整改，申请验收。')))
