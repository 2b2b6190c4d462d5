import { Refusal } from '@/hooks/submit'
import { type Task, taskApi } from '@/api/service/task'
import { taskOrgApi } from '@/api/service/task-organisation'
import { toDate } from '@/utils/dates'
import { defineForm } from '@/utils/fields'
import { type Option, toOptions } from '@/utils/options'
import { peopleChoice } from '../../../components/departments'
import { useDictionary } from '../../../components/dictionary'

export type TaskForm = Omit<Task, 'id' | 'taskStatus' | 'nodeList'> & Partial<Pick<Task, 'id' | 'taskStatus'>>

export const newTask = (): TaskForm => ({
  name: '', userId: '', userIdName: '', groupId: '', groupIdName: '', taskClass: '', taskClassName: '', objectClass: '',
  objectClassName: '', presidentAssign: '0', level: '2', levelName: '乙', startDate: toDate().format('YYYY-MM-DD'),
  approver: '', approverName: '', leader: '', leaderName: '', solututuinToTheProplem: '', expectations: '',
  taskCategory: '2', taskCategoryName: '临时任务',
})

/** The service writes a choice as a record whose one key is its id. */
const choicesOf = (records: Record<string, string>[] | null | undefined): Option[] =>
  (records ?? []).flatMap(record => Object.entries(record)).map(([value, text]) => ({ value, text }))

/** Classes depend on the department, objects on the class, and all on who is responsible. */
const objects = ['objectClass', 'objectClassName'] as const
const classes = ['taskClass', 'taskClassName', ...objects] as const
export const dependent: (keyof TaskForm)[] = ['userId', 'userIdName', 'groupId', 'groupIdName', ...classes]

export function useTaskFields() {
  const needed = { required: '必填项不能为空' }
  const person = { ...needed, kind: 'people', keeps: true, options: { ...peopleChoice, isScreen: true } } as const
  return defineForm<TaskForm>([
    { key: 'name', label: '任务名称', kind: 'long', placeholder: '请输入任务名称', ...needed },
    {
      key: 'userId', textKey: 'userIdName', label: '任务负责人', ...person, clears: ['groupId', 'groupIdName', ...classes],
    },
    {
      key: 'groupId', textKey: 'groupIdName', label: '所在部门', kind: 'choice', clears: [...classes], ...needed,
      source: async ({ userId }) =>
        toOptions(await taskOrgApi.getUserDep(chosen(userId, '任务负责人')), 'groupId', 'fullName'),
    },
    {
      key: 'taskClass', textKey: 'taskClassName', label: '工作事项/任务分类', kind: 'choice', clears: [...objects], ...needed,
      source: async model => choicesOf(await taskApi.getTaskClassList(dutyOf(model))),
    },
    {
      key: 'objectClass', textKey: 'objectClassName', label: '对象', kind: 'choice', ...needed,
      source: async model => choicesOf(await taskApi.getTaskObjectList({
        ...dutyOf(model), dutyType: chosen(model.taskClass, '工作事项/任务分类'),
      })),
    },
    {
      key: 'presidentAssign', label: '总裁交办', kind: 'choice', star: true,
      options: [{ value: '0', text: '否' }, { value: '1', text: '是' }],
    },
    {
      key: 'level', textKey: 'levelName', label: '任务级别', kind: 'choice', source: useDictionary('REPORT_LEVE_TYPE'),
      ...needed,
    },
    { key: 'startDate', label: '任务开始时间', kind: 'date', ...needed },
    { key: 'approver', textKey: 'approverName', label: '审批人', ...person },
    { key: 'leader', textKey: 'leaderName', label: '牵头人', ...person },
    {
      key: 'solututuinToTheProplem', label: '解决问题', kind: 'long', placeholder: '请输入此任务解决的问题', ...needed,
    },
    { key: 'expectations', label: '目标期望', kind: 'long', placeholder: '请输入对完成任务的目标期望', ...needed },
    {
      key: 'approverDescription', label: '申请描述', kind: 'long', max: 200, placeholder: '请输入内容',
      when: ({ id }) => Boolean(id),
    },
    { key: 'approverName', label: '审批人', kind: 'read', when: ({ id }) => Boolean(id) },
  ])
}
/** What a choice depends on. */
function chosen(value: unknown, label: string) {
  if (!value) throw new Refusal(`请先选择${label}`)
  return String(value)
}
const dutyOf = ({ userId, groupId }: Record<string, unknown>) =>
  ({ dutyUser: chosen(userId, '任务负责人'), dutyGroup: chosen(groupId, '所在部门') })
