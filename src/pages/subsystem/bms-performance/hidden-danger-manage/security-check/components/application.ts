import type { PlanCancellation } from '@/api/service/security-check'
import { dayOf } from '@/utils/dates'
import type { FieldOf } from '@/utils/fields'
import { parseJsonList } from '@/utils/json'
import { type Option, toOptions } from '@/utils/options'
import type { PlanHandOver } from './hand-over'

interface CheckWay {
  label: string
  value: string
}

/** What an application to change or cancel a plan starts with; its own words and approver are still missing. */
export function applicationOf(plan: Partial<PlanHandOver>) {
  const ways: Option[] = toOptions(parseJsonList<CheckWay>(plan.checkWay), 'value', 'label')
  const [way] = parseJsonList<CheckWay>(plan.inspectedWay)
  const isKnown = way?.value && ways.some(({ value }) => value === way.value)
  const [plaza] = parseJsonList<{ id: string; title: string }>(plan.select)
  return {
    ways,
    form: {
      planTitle: plan.planTitle ?? '', timeSlotStart: dayOf(plan.timeSlotStart), timeSlotEnd: dayOf(plan.timeSlotEnd),
      inspectedType: plan.inspectedType ?? '',
      inspectedWay: isKnown ? way.value : '', inspectedWayName: isKnown ? way.label : '',
      checkedUnit: plaza?.id ?? '', checkedUnitName: plaza?.title ?? '',
      adjustInstructions: '', approvedBy: '', approvedByName: '',
    },
  }
}
type Application = ReturnType<typeof applicationOf>['form']

export const planFields: FieldOf<Application>[] = [
  { key: 'planTitle', label: '检查名称', kind: 'read' },
  { key: 'timeSlotStart', label: '检查计划开始日期', kind: 'read' },
  { key: 'timeSlotEnd', label: '检查计划结束日期', kind: 'read' },
  { key: 'inspectedType', label: '检查类型', kind: 'read' },
]
/** Check way and plaza, which only a change lets the user choose. */
export const objectFields = (ways: Option[], readonly: boolean): FieldOf<Application>[] => [
  {
    key: 'inspectedWay', textKey: 'inspectedWayName', label: '检查方式', kind: 'choice', options: ways,
    required: '请选择检查方式', readonly,
  },
  {
    key: 'checkedUnit', textKey: 'checkedUnitName', label: '检查物业', kind: 'unit', keeps: true, required: '请选择检查物业',
    readonly, options: { type: 'project', idType: 'orgId', title: '请选择检查物业', placeholder: '请选择' },
  },
]
export const reasonFields = (label: string): FieldOf<Application>[] => [
  { key: 'adjustInstructions', label, kind: 'long', max: 200, required: '请填写' },
  {
    key: 'approvedBy', textKey: 'approvedByName', label: '审批人', kind: 'people', keeps: true, required: '请选择审批人',
    options: { title: '审批人选择', placeholder: '请选择' },
  },
]

/** The approver goes out as people are kept in records, too. */
export const approverOf = ({ approvedBy, approvedByName }: Application): Pick<
  PlanCancellation, 'approvedBy' | 'approvedByName'
> => ({ approvedBy, approvedByName: JSON.stringify([{ id: approvedBy, name: approvedByName }]) })
