/*
 * Defines five plain approval processes and seeds them with applications by the worker account.
 * They share one pattern of two steps, the manager's and then the admin's, and differ in code,
 * name and their entry in matters. The seed starts each subject in four rounds, dates them back
 * and has the manager complete the older ones, so that lists show both open and handled work.
 */
import { hoursAgo } from './time.ts'
import { completeTask, defineProcess, matters, type Process, startProcess, tasks } from './workflow.ts'
import { accounts } from './people.ts'
import { seeding } from './store.ts'

/**
 * The appId under which the plan and punishment processes are defined; the plain ones here use
 * '0'.
 */
export const safety = '1601185649340866561'

/** The last process below has no entry. */
Object.assign(matters, {
  Process_10000000000001: { processType: '2', defaultProcessType: '2', configNodes: 'false' },
  Process_10000000000003: {
    processType: '2', defaultProcessType: '2', configNodes: 'true', nodesConfigList: [{
      nodeKey: 'UserTask_review', nodeProcessType: '3',
      nodeModuleAddress: '/pages/main-platform/module/bpm/bpmApproveJson',
    }],
  },
  Process_10000000000004: { processType: '4', defaultProcessType: '4' },
  Process_10000000000005: { processType: '5', defaultProcessType: '5' },
})

/**
 * Fields in more are spread last and so replace the defaults, nodes included.
 */
const simple = (code: string, name: string, more: Partial<Process> = {}): Process => ({
  code, name, appId: '0',
  nodes: [
    { key: 'UserTask_review', name: '部门审核', executors: () => ['manager'] },
    { key: 'UserTask_final', name: '总部审批', executors: () => ['admin'] },
  ],
  ...more,
})
defineProcess(simple('Process_10000000000001', '物资采购申请'))
defineProcess(simple('Process_10000000000003', '公告发布确认'))
defineProcess(simple('Process_10000000000004', '用印申请'))
defineProcess(simple('Process_10000000000005', '合同会签'))
defineProcess(simple('Process_10000000000006', '未配置的流程'))

const subjects: [code: string, subject: string][] = [
  ['Process_10000000000001', '关于采购应急照明灯具及疏散指示标志的申请（云澜广场B1层至L3层公共区域整体更换项目）'],
  ['Process_10000000000001', '冬季融雪剂采购申请'],
  ['Process_10000000000003', '公告《冬季防冻防滑应急预案》发布确认'],
  ['Process_10000000000004', '消防维保合同用印申请'],
  ['Process_10000000000005', '电梯维保合同会签'],
  ['Process_10000000000006', '临时用电申请'],
]
/**
 * Only the subject and the amount vary; the attachment, the goods and the applicant's name are the
 * same in every form.
 */
const oaForm = (subject: string, amount: number) => [
  { type: 'kv_table', subTitle: '基本信息', rows: [
    { key: '事项', content: subject }, { key: '申请人', content: '陈大勇' }, { key: '预计金额', content: `¥${amount}` },
    { key: '审批路径', content: "部门审核<span class='finished'></span><span class='arrow'></span>总部审批" },
    { key: '附件', type: 'file', files: [{
      fileName: '报价单.pdf', downloadUrl: '/api/api-system/system/core/sysFile/previewPublicFile?fileId=quotation',
    }] },
  ] },
  { type: 'hidden', rows: [] },
  {
    type: 'cap_table',
    subTitle: '物资清单',
    titles: [{ content: '名称' }, { content: '数量' }, { content: '单价' }, { content: '说明' }],
    rows: [
      { cells: [{ content: '应急照明灯' }, { content: '120' }, { content: '86' }, { type: 'file', files: [] }] },
      { cells: [{ content: '疏散指示标志' }, { content: '60' }, { content: '45' }] },
    ],
  },
]

/** A worker's applications of the last weeks, some of them handled. */
function seed() {
  const manager = accounts.find(({ account }) => account === 'manager')!
  // Runs from the oldest round to the newest, so later applications are also started later. Round
  // 0 gets no batch number in its subject.
  for (let round = 3; round >= 0; round--) {
    for (const [code, subject] of subjects) {
      const instance = startProcess(code, {
        subject: round ? `${subject}（第${round}批）` : subject, starter: 'worker', busKey: `record-${code}-${round}`,
        form: [
          { boAlias: 'application', data: { subject } }, { boAlias: 'blocks', data: oaForm(subject, 13_020 + round) },
        ],
      })
      // Instance and task get the same time. It relies on the task just opened being the last in
      // the table. The place is that of the first subject with this code, so both purchases of a
      // round share theirs: 3 * 150 + 0 + 2 = 452 hours ago in round 3, and 2 hours ago in round
      // 0.
      instance.createTime =
        tasks.at(-1)!.createTime = hoursAgo(round * 150 + subjects.findIndex(one => one[0] === code) + 2)
      // Rounds 3 and 2 get past the manager, round 2 with copies to two accounts; rounds 1 and 0
      // keep waiting for him.
      if (round > 1) completeTask(manager, {
        taskId: tasks.at(-1)!.taskId, opinion: '同意', copyUserAccounts: round === 2 ? 'worker,admin' : '',
      })
    }
  }
}
seeding(seed)
