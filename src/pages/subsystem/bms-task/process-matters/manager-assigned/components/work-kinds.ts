import type { AssignedWork } from '@/api/service/assigned-work'
import type { RecordRow } from '@/components/record-rows/record-rows.vue'
import { codeText } from '@/utils/text'

const folder = 'pages/subsystem/bms-task/process-matters/manager-assigned'

/** What the two kinds of work that managers hand out have of their own. */
interface WorkKind {
  type: AssignedWork['type']
  form: `${typeof folder}/components/${'CreateReport' | 'CreateManagerAssigned'}`
  detail: `${typeof folder}/components/${'AssignTaskDetails' | 'ManagerAssignerDetails'}`
  titles: { new: string; change: string; detail: string }
  date: [label: string, key: 'createTime' | 'updateTime']
  rows: RecordRow[]
  /** It is reported on, reviewed and evaluated, and can be deleted. */
  isFollowed: boolean
}

/** How far an item has come: lists know it by code, details by name. */
export const progress = [
  { status: '0', name: '暂存', color: '#777777' }, { status: '1', name: '进行中', color: '#3175fc' },
  { status: '2', name: '任务待复核', color: '#ffac00' }, { status: '4', name: '复核通过', color: '#00bd87' },
]
export const progressColour = (code: unknown) => progress.find(({ status }) => status === codeText(code))?.color

const results: Record<string, string | undefined> = { 优秀: '#00bd87', 良好: '#3175fc', 及格: '#ffac00', 差评: '#f25555' }
const ending: RecordRow[] = [
  { label: '任务进度', value: 'statusName', tone: value => progress.find(({ name }) => name === value)?.color },
  { label: '创建人员', value: 'createByName' }, { label: '创建时间', value: 'createTime' },
  {
    label: '评价结果:', value: 'resultName', tone: value => results[codeText(value)] ?? '#333333',
    when: ({ resultName }) => Boolean(resultName),
  },
]

export const workKinds = {
  task: {
    type: '1', form: `${folder}/components/CreateReport`, detail: `${folder}/components/AssignTaskDetails`,
    titles: { new: '指派任务', change: '指派任务-修改', detail: '指派任务详情' }, date: ['生成时间', 'createTime'],
    rows: [
      { label: '任务名称', value: 'taskName', lead: true }, { label: '任务要求', value: 'taskContent', stacked: true },
      { label: '汇报要求', value: 'reportRequireName' },
      {
        label: '汇报时间', value: ({ reportRequire, reportDateAppointed, reportDateCycleName }) =>
          (codeText(reportRequire) === '1' ? reportDateAppointed : reportDateCycleName),
      },
      { label: '销项人员', value: 'eliminationUserName' }, { label: '参与人员', value: 'joinUserName' }, ...ending,
    ],
    isFollowed: true,
  },
  plan: {
    type: '0', form: `${folder}/components/CreateManagerAssigned`, detail: `${folder}/components/ManagerAssignerDetails`,
    titles: { new: '意向工作', change: '意向工作', detail: '意向工作详情' }, date: ['完成时间', 'updateTime'],
    rows: [
      { label: '工作名称:', value: 'taskName', lead: true }, { label: '工作事项:', value: 'taskContent', stacked: true },
      { label: '销项人员:', value: 'eliminationUserName' }, ...ending.map(row => ({
        ...row, label: row.label.replace(/:?$/, ':'),
      })),
    ],
    isFollowed: false,
  },
} satisfies Record<string, WorkKind>
export const workKind = (name: keyof typeof workKinds): WorkKind => workKinds[name]
