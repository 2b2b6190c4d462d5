/*
 * Defines the approval processes for hot work permits and seeds permits at different points along
 * them. A permit and its process instance refer to each other: the instance holds the permit's id
 * as busKey, the permit holds the instId. The workflow asks the nodes here who has to act, and
 * reports each move back through moved, which writes the permit's status. A permit must therefore
 * stand in the table before its process starts. Seeding uses the same start, completion and
 * closing calls as a permit would need later, and only then sets the dates back.
 */
import type { FireOperationRecord, Role } from '../src/api/service/fire-operation.ts'
import { accountOf } from './danger-processes.ts'
import { dictionaries } from './dictionaries.ts'
import { groupId, type Member, members, membersBelow, plazas } from './organisation.ts'
import { accounts, type Account } from './people.ts'
import { fileRefs } from './pictures.ts'
import { merchantsOf, positions } from './places.ts'
import { safety } from './processes.ts'
import { newId, seeding, table } from './store.ts'
import { hoursAgo, millisecondsOf, timeText } from './time.ts'
import {
  completeTask, dateInstance, defineProcess, endProcess, type FlowNode, type Instance, instanceOf, matters, processOf,
  startProcess, tasks,
} from './workflow.ts'

// ---- permits --------------------------------------------------------------------------------------------

/** The forms compare these by what the user reads. */
const same = (...names: string[]) => names.map(name => ({ name, value: name }))
// Name and value are the same text, and isClassB and seedPermit compare these texts literally. A
// changed label has to change there too.
Object.assign(dictionaries, {
  type: same('商户', '公区'),
  work_permit_type: same('乙类', '甲类其他', '甲类不可燃幕墙', '禁忌动火(可燃幕墙)'),
  urgent: same('是', '否'),
  risk_analysis: same('火灾', '爆炸', '高处坠落', '触电', '灼烫', '物体打击', '中毒和窒息'),
})

/**
 * moved sets underWay and finished, closePermit sets closed, and a new permit starts as draft.
 */
export const permitStatus = { draft: '0', underWay: '1', finished: '2', closed: '3' }
export const permits = table<FireOperationRecord>(() => [])
export const permitById = (id: string) => permits.find(permit => permit.id === id)
/**
 * Splitting an empty text gives one empty entry, which the filter drops, so a permit without
 * approvers gives an empty list. The order of the ids is kept, and the first one also does the
 * later checks.
 */
export const approversOf = ({ checkUser }: Pick<FireOperationRecord, 'checkUser'>) =>
  checkUser.split(',').filter(Boolean)
/**
 * Each entry is the stem of four field names of a permit, which named and nobody put together, so
 * the spelling has to match those fields.
 */
export const roles: Role[] = ['leader', 'fireWatch', 'cityCheck', 'rehgionCheck']

/** Where curtain walls may burn. */
export const tabuPlazas = () => plazas().filter((_, at) => [1, 4, 5, 9].includes(at))

// ---- their way --------------------------------------------------------------------------------------------

type Doer = 'applicant' | 'approvers' | 'first'
const begin = 'UserTask_009xasj'
const approval = 'UserTask_1cr9a00'
/**
 * Worked out from the permit by its busKey. The lookups for approvers and first expect the permit
 * to exist and would throw otherwise.
 */
const executors: Record<Doer, (instance: Instance) => string[]> = {
  applicant: ({ starter }) => [starter],
  approvers: ({ busKey }) => approversOf(permitById(busKey)!).map(accountOf),
  first: ({ busKey }) => [accountOf(approversOf(permitById(busKey)!)[0])],
}
/**
 * Only the approvers act in turn, and a step sends back to the applicant's first node unless more
 * says otherwise, as it is spread last.
 */
const node = (key: string, name: string, doer: Doer, more: Partial<FlowNode> = {}): FlowNode =>
  ({ key, name, executors: executors[doer], inTurn: doer === 'approvers', back: () => begin, ...more })
/**
 * Both ways share these two nodes. stageOf counts by position, so they have to stay first and
 * second.
 */
const application = [node(begin, '发起人', 'applicant', { canRefuse: false }), node(approval, '申请审批', 'approvers')]
const isClassB = ({ busKey }: Instance) => permitById(busKey)?.workPermitType === '乙类'

const firstProcess = 'Process_85161504350368'
export const permitProcess = 'Process_92447725732290'
const ways: Record<string, FlowNode[]> = {
  [firstProcess]: [
    ...application,
    node('UserTask_0qiplj3', '安全确认填报', 'applicant'),
    node('UserTask_0t44cya', '安全确认审批', 'first', {
      // The way forks here: 乙类 goes on to the next node in the list, everything else jumps past
      // the three nodes of that branch. The branch in turn ends with a next that gives undefined,
      // as the nodes of the other one follow it in the list.
      next: instance => (isClassB(instance) ? 'UserTask_1n46sla' : 'UserTask_0qchys7'),
    }),
    node('UserTask_1n46sla', '乙类作业中巡检填报', 'applicant'),
    node('UserTask_06jolf8', '作业后安全检查(乙类)', 'applicant'),
    node('UserTask_0aei5q2', '乙类作业后检查审批', 'first', { next: () => undefined }),
    node('UserTask_0qchys7', '甲类作业中巡检填报', 'applicant'),
    node('UserTask_19rx5p2', '作业后安全检查(甲类)', 'applicant'),
    node('UserTask_01u7egg', '甲类作业后检查审批', 'first'),
  ],
  [permitProcess]: [
    ...application,
    node('UserTask_1bwb9cp', '现场复核', 'first'),
    node('UserTask_0aqqrg3', '安全确认填报', 'applicant'),
    node('UserTask_0t44cya', '安全确认审批', 'first'),
    node('UserTask_0tx9uub', '作业中巡检填报', 'applicant'),
    node('UserTask_0aux3uy', '作业后安全检查', 'applicant'),
    node('UserTask_0aei5q2', '作业后检查审批', 'first'),
    node('UserTask_1j0y2wp', '视频复核', 'first'),
  ],
}
for (const [code, nodes] of Object.entries(ways)) {
  matters[code] = { processType: '1', defaultProcessType: '1' }
  defineProcess({
    code, name: '动火作业填报审批', appId: safety, nodes,
    // No next node means that the process is over. The permit can be edited only while it lies
    // with the applicant, at the node begin.
    moved({ instId, busKey }, next) {
      const permit = permitById(busKey)
      if (permit) Object.assign(permit, {
        instId, isEdit: next?.key === begin ? '1' : '0', status: next ? permitStatus.underWay : permitStatus.finished,
      })
    },
  })
}

/** 1 with the applicant, 2 with the approvers, then one more for each step. */
export function stageOf({ instId, status }: FireOperationRecord): number {
  const task = tasks.find(one => one.instId === instId && one.isOpen)
  // Takes the place in the list and not the number of steps done: in firstProcess the 甲类 branch
  // starts at index 7, so a permit goes from stage 4 to stage 8.
  if (task) return processOf(instanceOf(instId)!).nodes.findIndex(({ key }) => key === task.nodeKey) + 1
  // Without an open task a draft is still with the applicant; whatever has finished or was closed
  // shows the last stage, 9.
  return status === permitStatus.draft ? 1 : 9
}

/** Sends a permit to its approvers. */
export const startPermit = (permit: FireOperationRecord, starter: string, code = permitProcess) =>
  startProcess(code, { subject: `动火作业：${permit.projectName}`, starter, busKey: permit.id, at: approval })

// ---- those of the last weeks --------------------------------------------------------------------------------

const files = (...names: string[]) => fileRefs('device', ...names)
/** What each step leaves behind, from the safety confirmation on. */
const records: Partial<FireOperationRecord>[] = [
  {
    isConsistent: '是', workPersonDetectSituation: '0', workPersonPostSituation: files('持证上岗.jpg'),
    workUserCert: files('证书校验.jpg'), safetyTrainTeSituation: files('班前交底.jpg', '交底签字.jpg'),
    protectEquipment: files('防护用品.jpg'), fireFightingEquipment: files('灭火器与灭火毯.jpg'),
    workEquipment: files('电焊机.jpg'), workEnvironment: files('作业环境.jpg'), guardianReach: files('监护人.jpg'),
    waringSign: files('警示标识.jpg'),
  },
  {
    fireRegionMapping: files('消控室投屏.jpg'), fireWatchVideo: fileRefs('film', '监火人现场视频.mp4'),
    engineeringManagerVideo: fileRefs('film', '工程经理巡检.mp4'),
  },
  { afterWorkCheck: files('现场清理.jpg'), afterWorkSecondaryCheck: files('一小时后复核.jpg') },
]

/**
 * For leader this gives leader, leaderName, leaderPhoneNumber and leaderDuty.
 */
const named = (role: Role, { userId, fullName, userNo, mobile, positionName }: Member) => ({
  [role]: userId, [`${role}Name`]: `${fullName}(${userNo})`, [`${role}PhoneNumber`]: mobile,
  [`${role}Duty`]: positionName,
})
/**
 * Sixteen empty fields, four for each role, so that a permit has them all before named fills some
 * in.
 */
const nobody = Object.fromEntries(
  roles.flatMap(role => ['', 'Name', 'PhoneNumber', 'Duty'].map(end => [`${role}${end}`, ''])),
)

const works: [unit: string, reason: string, worker: string][] = [
  ['宏远机电安装工程有限公司', '空调水管支架焊接', '孙建军'], ['匠心装饰工程有限公司', '吊顶龙骨切割、焊接', '马志刚'],
  ['安捷消防维保有限公司', '喷淋管网改造，旧管切割', '徐海涛'],
  ['中筑幕墙装饰工程（集团）有限公司华东分公司', '外立面广告位钢架拆除与新支架焊接，夜间闭店后施工', '欧阳振华'],
]

/** How far each of them has come: the steps passed since the application. */
const seeds: [permitType: string, applicant: string, passed: number | 'draft' | 'closed', plaza?: number][] = [
  ['乙类', 'worker', 'draft'], ['甲类其他', 'manager', 'draft'], ['乙类', 'worker', 0], ['甲类不可燃幕墙', 'worker', 3],
  ['甲类其他', 'worker', 4], ['乙类', 'worker', 5], ['甲类其他', 'worker', 6], ['禁忌动火(可燃幕墙)', 'worker', 10],
  ['乙类', 'worker', 8], ['乙类', 'worker', 99], ['甲类不可燃幕墙', 'worker', 'closed'], ['甲类其他', 'worker', 99],
  ['乙类', 'manager', 99], ['乙类', 'manager', 0, 1], ['乙类', 'worker', 99], ['甲类其他', 'worker', 99],
]

/** Lets so many people act on it, one after the other. */
function pass({ instId }: FireOperationRecord, times: number) {
  for (; times > 0; times--) {
    // Looked up anew in each round, because completing a task is what opens the next one.
    const task = tasks.find(one => one.instId === instId && one.isOpen)
    // Ends early when nothing is open, which lets a seed say 99 for a permit that has gone all the
    // way.
    if (!task) return
    const doer = accounts.find(({ account }) => account === task.executors[0])!
    completeTask(doer, { taskId: task.taskId, opinion: '同意，注意现场监护' })
  }
}

function seedPermit(at: number) {
  const [workPermitType, account, passed, plazaAt = 0] = seeds[at]!
  const plaza = plazas()[plazaAt]!
  // Every third permit is for a public area and has no shop; the fields below then take the
  // position in space.
  const shop = at % 3 === 2 ? undefined : merchantsOf(plaza.id)[at % merchantsOf(plaza.id).length]!
  const space = positions.filter(({ unitId }) => unitId === plaza.id)[at]!
  const [workUnit, workReason, workUserName] = works[at % works.length]!
  const applicant = accounts.find(one => one.account === account)!
  // The higher the index, the older the permit: the sixth one, at 5, is 3 days old. The first
  // three come out at 0 or less, and Math.max below holds their age at 0.
  const days = at - 2
  // Work that has passed more than 3 steps began at 22:30 on the permit's own day; any other is
  // planned for three days ahead. 'closed' is no number and so counts as planned.
  const start = `${timeText(typeof passed === 'number' && passed > 3 ? -days : 3).slice(0, 10)} 22:30`
  // People with an account are left out here, and the manager is put in by hand below. A plaza
  // needs at least four others, as staff is read up to index 3.
  const staff = membersBelow(plaza.id).filter(one => !accounts.some(({ userId }) => userId === one.userId))
  // The number of approvers, which is also the number of steps that the approval takes in pass.
  const count = { 甲类不可燃幕墙: 4, '禁忌动火(可燃幕墙)': 6 }[workPermitType] ?? 3
  const manager = members.find(one => one.account === 'manager')!
  const headquarters = members.filter(({ unitId }) => unitId === groupId)
  const approvers = [manager, staff[1]!, staff[2]!, ...headquarters].slice(0, count)
  // Named once the first approver has acted. Number('closed') is NaN and fails the comparison,
  // hence the check of its own.
  const isNamed = passed === 'closed' || Number(passed) > 0
  // What the steps leave behind is added by the steps passed after approval, from 2, 4 and 5 on.
  // With 6 passed and 3 approvers that is 3, so only the first record; with 10 and 6 it is 4, so
  // the first two. nobody comes first, or it would blank the named roles.
  const permit = {
    ...nobody, ...(isNamed && { ...named('leader', staff[0]!), ...named('fireWatch', staff[3]!) }),
    ...(isNamed && count > 3 && named('cityCheck', headquarters[0]!)),
    // Each is filled in at a step of its own.
    ...Object.assign({}, ...records.filter((_, step) => Number(passed) - count >= [2, 4, 5][step]!)),
    id: newId(), instId: '', status: permitStatus.draft, isEdit: '1', piazza: plaza.id, fillUnit: plaza.name,
    fillUser: applicant.userId, fillUserName: `${applicant.fullName}(${account})`,
    projectName: `${shop?.merchantName ?? ''}${workPermitType}动火作业${start}`, type: shop ? '商户' : '公区', workPermitType,
    urgent: '否', workUnit, workReason,
    workPlace: shop ? `${shop.floor}层${shop.shopNo}铺内` : `${space.localId}${space.name}`,
    shop: shop?.id ?? '', shops: shop?.shopNo ?? '', shopName: shop?.merchantName ?? '',
    snap: shop ? '' : space.id, snapCode: shop ? '' : space.localId, snapName: shop ? '' : space.name,
    workUserName, workUserPhoneNumber: `1350000${String(at).padStart(4, '0')}`, workProve: files('特种作业操作证.jpg'),
    guardianName: '赵小虎', guardianPhoneNumber: '13500009999', planWorkStartTime: start,
    planWorkEndTime: `${timeText(1 + (millisecondsOf(start) - Date.now()) / 86_400_000).slice(0, 10)} 04:00`,
    riskAnalysis: '火灾,灼烫', riskAnalysisContext: '作业点下方有装修材料，动火前清理并铺设防火毯。', oaRepostLink: '', suggestion: '',
    checkUser: approvers.map(({ userId }) => userId).join(),
    checkUserName: approvers.map(({ fullName }) => fullName).join(),
    copyUser: '', copyUserName: '', fireWatchExamPassData: '',
  } as FireOperationRecord
  // Has to come before startPermit, since the executors and moved find the permit in this table.
  permits.push(permit)
  if (passed === 'draft') return
  // Starts at the approval, as the application counts as made. Only the third seed takes
  // firstProcess.
  const instance = startPermit(permit, account, at === 2 ? firstProcess : permitProcess)
  // Finds its tasks by the instId that moved has written to the permit. A closed one gets two
  // approvals first, so it ends in the middle of its approval.
  pass(permit, passed === 'closed' ? 2 : passed)
  if (passed === 'closed') closePermit(permit, applicant)
  // As old as they are.
  dateInstance(instance, step => hoursAgo(Math.max(0, days * 24 - step * 2)))
}

export function closePermit(permit: FireOperationRecord, user: Account) {
  endProcess(permit.instId, user, '作业取消，关闭', '作废')
  // Set after the process has ended, because moved knows only underWay and finished and would
  // otherwise have the last word.
  permit.status = permitStatus.closed
}
seeding(() => seeds.forEach((_, at) => seedPermit(at)))
