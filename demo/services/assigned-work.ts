/*
 * Exposes assigned work over HTTP: a filtered, paged list, and the steps from draft through
 * submission to review and evaluation. The list is filtered here, while the other handlers unpack
 * the body and leave rules and changes to the assigned-work store. Managers are granted the rights
 * for both kinds of work as the module loads, before a list request can demand them.
 */
import type { AssignedWorkBody, AssignedWorkFilter } from '../../src/api/service/assigned-work.ts'
import type { PageQuery } from '../../src/api/types.ts'
import {
  assignedWork, changeWork, deleteWork, evaluateWork, findWork, lightOf, mayRead, reviewWork, saveDraft, submitWork,
  wholeWork, workRecord,
} from '../assigned-work.ts'
import { demand, grant } from '../rights.ts'
import { type Call, service } from '../service.ts'
import { pageReply } from './tasks.ts'

/**
 * Numeric keys become strings in an object, so the filter's type, '1' or '0', finds its right
 * directly.
 */
const rights: Record<string, string> = { 1: 'ManagersAssign', 0: 'ManagersPlan' }
grant(Object.values(rights), 'manager')

service('/api/jpaas-task-app/task/app/assignedWork', {
  'POST getAssignedWorkPage'({ user, body }: Call<PageQuery<AssignedWorkFilter>>) {
    const {
      Q_TYPE__S_EQ: kind, Q_TASK_NAME__S_LK: name, Q_ELIMINATION_USER__S_EQ: person, Q_STATUS__S_EQ: status,
      Q_LIGHT__S_EQ: light, Q_CREATE_TIME__S_GE: from, Q_CREATE_TIME__S_LE: to,
    } = body.params
    // The right depends on the requested kind, so a user may be able to open one list and be
    // refused the other.
    demand(user, rights[kind]!)
    // mayRead sees the stored work, while the later tests see the record made from it. An empty
    // person, status, light or date switches its test off, and an empty name matches since any
    // text includes ''. Dates compare as text with both ends included, so they need the same
    // layout as createTime.
    const found = assignedWork.filter(mayRead(user)).map(workRecord).filter(work =>
      work.type === kind && work.taskName.includes(name) && (!person || work.eliminationUser === person)
        && (!status || work.status === status) && (!light || lightOf(work) === light)
        && (!from || work.createTime! >= from) && (!to || work.createTime! <= to))
    return pageReply(found, body)
  },
  'POST getAssignedWorkDetail': ({ body }) => wholeWork(findWork(String(body.id))),
  'POST saveAssignedWorkDraft': ({ user, body }: Call<AssignedWorkBody>) => void saveDraft(user, body),
  'POST submitAssignedWork': ({ user, body }: Call<AssignedWorkBody>) => submitWork(user, body),
  'POST updateAssignedWork': ({ user, body }: Call<AssignedWorkBody>) => changeWork(user, body),
  'POST deleteAssignedWork': ({ user, body }: Call<{ id: string }>) => deleteWork(user, body.id),
  'POST reviewAssignedWork': ({ user, body }: Call<{ id: string; status: string }>) =>
    reviewWork(user, body.id, body.status === '4'),
  'POST evaluateAssignedWork': ({ user, body }: Call<{ id: string; result: string }>) =>
    evaluateWork(user, body.id, body.result),
})
