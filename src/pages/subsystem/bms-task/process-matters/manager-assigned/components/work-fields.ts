/*
 * Holds the form of an assigned item, from its empty state to the body that is sent. A form starts
 * from newWork, or from a loaded item that formOf lays over it; useWorkFields describes its
 * inputs, and draftOf or submittedOf turns it into a request. The kind, plan or task, decides the
 * fields and the body, so both sides must change together. The codes of the report requirement
 * link them too: they choose which field is shown and what goes out.
 */
import { type AssignedWork, assignedWorkApi, type AssignedWorkBody } from '@/api/service/assigned-work'
import { send } from '@/hooks/submit'
import { readUser } from '@/utils'
import { dayOf, toDate } from '@/utils/dates'
import { defineForm, type FieldOf } from '@/utils/fields'
import { codeText } from '@/utils/text'
import { peopleChoice } from '../../../components/departments'
import { useDictionary } from '../../../components/dictionary'
import type { workKinds } from './work-kinds'

type Kind = keyof typeof workKinds
/** An item as it is written; one that is changed keeps all that the service said of it. */
export interface WorkForm extends Partial<Omit<AssignedWork, 'id' | 'type'>> {
  taskName: string
  taskContent: string
  reportRequire: string
  reportRequireName: string
  reportDateAppointed: string
  /**
   * Codes joined by commas, as "1,3"; the names beside them follow the same order, as "每周,每月".
   */
  reportDateCycle: string
  reportDateCycleName: string
  eliminationUser: string
  eliminationUserName: string
  joinUser: string
  joinUserName: string
  /**
   * A name to be read, not an id as in eliminationUser.
   */
  createUser: string
  createTime: string
}

/**
 * Gives each text an empty string, which formOf relies on where an item lacks a field. A task's
 * time runs to the second, as "2024-03-10 09:30:00", a plan's only to the day.
 */
export const newWork = (kind: Kind): WorkForm => ({
  taskName: '', taskContent: '', reportRequire: '', reportRequireName: '', reportDateAppointed: '', reportDateCycle: '',
  reportDateCycleName: '', eliminationUser: '', eliminationUserName: '', joinUser: '', joinUserName: '',
  createUser: readUser().fullName ?? '',
  createTime: toDate().format(kind === 'task' ? 'YYYY-MM-DD HH:mm:ss' : 'YYYY-MM-DD'),
})

/** The service answers nothing for an item that is gone. */
export const wholeWork = (id: string) =>
  send(() => assignedWorkApi.getAssignedWorkDetail(id), work => Boolean(work) || '任务不存在或已删除')

/** An item that is there, to be changed; a draft may say nothing of some fields. */
export const formOf = (kind: Kind, work: AssignedWork): WorkForm => ({
  ...newWork(kind), createTime: '',
  ...Object.fromEntries(Object.entries(work).filter(([, value]) => value !== undefined)),
  createUser: work.createByName ?? '', reportDateAppointed: dayOf(work.reportDateAppointed),
})

/** What only makes sense side by side. */
export const reportKeys: (keyof WorkForm)[] =
  ['reportRequire', 'reportRequireName', 'reportDateAppointed', 'reportDateCycle', 'reportDateCycleName']
/**
 * Rules both the field and the body: the day is shown and sent under the same condition.
 */
const isAppointed = ({ reportRequire }: { reportRequire?: unknown }) => codeText(reportRequire) === '1'
const isInCycles = ({ reportRequire }: { reportRequire?: unknown }) => codeText(reportRequire) === '2'

/**
 * Reads the kind once, when the fields are made. A plan returns early, so the dictionary of cycles
 * is requested for tasks alone.
 */
export function useWorkFields(kind: Kind) {
  const person = { kind: 'people', options: peopleChoice, clearable: true } as const
  // Infinity lifts the limit on length for the fields that spread this.
  const text = { required: true, blanks: true, max: Infinity }
  const closing: FieldOf<WorkForm>[] = [
    { key: 'eliminationUser', textKey: 'eliminationUserName', label: '销项人员', required: true, ...person },
  ]
  const made: FieldOf<WorkForm>[] = [
    { key: 'createUser', label: '创建人员', kind: 'read' }, { key: 'createTime', label: '创建时间', kind: 'read' },
  ]
  if (kind === 'plan') {
    // The undefined after the spread takes the Infinity away again, so a plan's name does not
    // share the unlimited length of its content.
    return defineForm<WorkForm>([
      { key: 'taskName', label: '工作名称', ...text, max: undefined },
      { key: 'taskContent', label: '工作事项', kind: 'long', ...text }, ...closing, ...made,
    ])
  }
  // Shared by two fields with one label. Their conditions ask for code 1 and code 2, so at most
  // one of them is on the page.
  const report = { label: '汇报时间', required: true }
  return defineForm<WorkForm>([
    { key: 'taskName', label: '任务名称', kind: 'long', ...text },
    { key: 'taskContent', label: '任务要求', kind: 'long', ...text },
    {
      key: 'reportRequire', textKey: 'reportRequireName', label: '汇报要求', kind: 'choice', required: true,
      options: [{ value: '1', text: '指定时间' }, { value: '2', text: '周期汇报' }],
    },
    { key: 'reportDateAppointed', kind: 'date', min: toDate().format('YYYY-MM-DD'), when: isAppointed, ...report },
    {
      key: 'reportDateCycle', textKey: 'reportDateCycleName', kind: 'choices', when: isInCycles,
      source: useDictionary('rw_report_date_cycle'), ...report,
    },
    ...closing, { key: 'joinUser', textKey: 'joinUserName', label: '参与人员', multiple: true, ...person }, ...made,
  ])
}

// ---- what is sent ----------------------------------------------------------------------------------------

/** Only what the requirement asks for. */
const reportOf = (form: WorkForm) => (isAppointed(form)
  ? { reportDateAppointed: form.reportDateAppointed }
  : form.reportDateCycle
    ? { reportDateCycle: form.reportDateCycle, reportDateCycleName: form.reportDateCycleName }
    : {})

/**
 * Picks its keys one by one, so nothing else that a loaded item brought along gets into a draft.
 */
export function draftOf(kind: Kind, id: string, form: WorkForm): AssignedWorkBody {
  const { taskName, taskContent, eliminationUser, eliminationUserName, joinUser, joinUserName } = form
  const closing = { eliminationUser, eliminationUserName }
  // An empty eliminationUser spreads to nothing, which leaves both the id and the name out of a
  // plan; a task sends them as empty strings.
  if (kind === 'plan')
    return { id, oriManagerId: id, type: '0', taskName, taskContent, ...(eliminationUser && closing) }
  const { reportRequire, reportRequireName } = form
  return {
    taskName, taskContent, type: '1', reportRequire, reportRequireName, id, oriManagerId: id, ...closing, joinUser,
    joinUserName, ...reportOf(form),
  }
}

/** A task goes back whole, without the tasks below it. */
export function submittedOf(kind: Kind, id: string, form: WorkForm): AssignedWorkBody {
  if (kind === 'plan') return draftOf(kind, id, form)
  // Takes the report's day and cycle out of the copy, so that reportOf can put back just what
  // fits. With requirement 2 and cycle "1,3", a day left from an earlier choice is not sent.
  const { wtaskList: _, reportDateAppointed: _day, reportDateCycle: _cycle, reportDateCycleName: _name, ...rest } = form
  // Type and id must follow the rest, because a form made from a loaded item carries its own at
  // run time, though WorkForm does not declare them.
  return { ...rest, type: '1', id, oriManagerId: id, ...reportOf(form) }
}
