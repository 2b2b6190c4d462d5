/*
 * Serves the workflow pages: tasks to do, items handled or started, copies received, and the
 * details and pictures of an instance. The list handlers choose rows by user, turn them into work
 * items and send them through one shared filter and pager. Tasks and copies are looked up among
 * the user's own before they are shown or changed. Content blocks and pictures start instead from
 * an instance, found directly or through a task or copy.
 */
import type { ListQuery, WorkItem } from '../../src/api/service/bpm.ts'
import { accounts } from '../people.ts'
import '../processes.ts'
import { type Call, openService, refuse, service } from '../service.ts'
import { pageOf } from '../store.ts'
import {
  completeTask, copies, copiesOf, historyOf, imageOf, infoOf, instanceOf, instances, matters, openTasksOf, processOf,
  steps,
  taskItemOf, tasks, workItemOf,
} from '../workflow.ts'

/** Filters as the lists send them: "Q_A.SUBJECT__S_LK" and the like, whatever the table. */
function listed(items: WorkItem[], { pageNo, pageSize, params = {} }: ListQuery) {
  // Only the end of the key is compared, so 'Q_A.SUBJECT__S_LK' answers to 'SUBJECT__S_LK'
  // whatever the table prefix. A filter that was not sent becomes '', which the tests below let
  // pass.
  const filter = (end: string) => Object.entries(params).find(([key]) => key.endsWith(end))?.[1] ?? ''
  const [subject, from, to] = [
    'SUBJECT__S_LK', 'CREATE_TIME__D_GE', 'CREATE_TIME__D_LE',
  ].map(filter) as [string, string, string]
  // The filter sends a user id but work items carry only the starter's name, so the id is
  // translated once, before filtering.
  const starter = accounts.find(({ userId }) => userId === params.createBy)?.fullName
  // Only the first ten characters, the day, are compared, so an item made at 17:20 on the last day
  // still passes. The filter yields a new array, so sorting newest first leaves the caller's order
  // alone.
  const found = items
    .filter(
      item =>
        item.subject.includes(subject)
          && (!params.createBy || item.createByName === starter)
          && (!from || item.createTime.slice(0, 10) >= from)
          && (!to || item.createTime.slice(0, 10) <= to),
    )
    .sort((one, other) => other.createTime.localeCompare(one.createTime))
  // The total is taken before paging: 23 matches at 10 a page report 23, also on the third page
  // with its 3 rows.
  return { data: pageOf(found, pageNo, pageSize), totalCount: found.length }
}
/**
 * Starting from instances lists each one once, even when the user handled several of its steps.
 * Steps without a taskId do not count as handled.
 */
const handledBy = (account: string) =>
  instances.filter(
    ({ instId }) => steps.some(step => step.instId === instId && step.handler === account && step.taskId)
  )

service('/api/api-bpm/bpm/core', {
  'POST bpmTask/myTasks': ({ user, body }: Call<ListQuery>) => listed(openTasksOf(user).map(taskItemOf), body),
  'POST bpmCheckHistory/getMyApproved': ({ user, body }: Call<ListQuery>) =>
    listed(handledBy(user.account).map(instance => workItemOf(instance)), body),
  'POST bpmInst/getMyApprovedInsts': ({ user, body }: Call<ListQuery>) =>
    listed(handledBy(user.account).map(instance => workItemOf(instance)), body),
  'POST bpmInst/myBpmInsts': ({ user, body }: Call<ListQuery>) =>
    listed(instances.filter(({ starter }) => starter === user.account).map(instance => workItemOf(instance)), body),
  'POST bpmInstCc/myRecevieTurn': ({ user, body }: Call<ListQuery>) =>
    listed(copiesOf(user).map(({ id, cpId, instId, isReply, from, createTime }) => workItemOf(instanceOf(instId)!, {
      id, createTime, fromUser: from, instCp: { id: cpId, isReply },
    })), body),
  'GET bpmTask/getTaskInfo'({ user, query }) {
    // Searching only the user's open tasks means that someone else's task and a finished one get
    // the same refusal.
    const task = openTasksOf(user).find(({ taskId }) => taskId === query.taskId)
    if (!task) throw refuse('该任务已处理或不存在')
    return infoOf(instanceOf(task.instId)!, task)
  },
  'GET bpmInst/getInstDetail': ({ query }) => instanceOf(query.instId!) && infoOf(instanceOf(query.instId!)!),
  'GET bpmCheckHistory/getCheckHistorys': ({ query }) => historyOf(query.instId!),
  'POST bpmTask/completeTask': ({ user, body }) => completeTask(user, body),
  'GET bpmInstCc/getBpmInstCpByInstId'({ user, query }) {
    const copy = copiesOf(user).find(({ instId }) => instId === query.instId)
    return copy && { id: copy.cpId, isReply: copy.isReply }
  },
  'POST bpmInstCc/updRead': ({ user, body }) =>
    copiesOf(user).filter(({ cpId }) => cpId === body.cpId).forEach(copy => (copy.isRead = 'YES')),
  'POST bpmInstCc/replyCc'({ user, body }: Call<{ cpId: string; replyContent: string }>) {
    const copy = copiesOf(user).find(({ cpId }) => cpId === body.cpId)
    if (!copy) throw refuse('抄送记录不存在')
    // A reply marks the copy as read too. myUnhandledTaskAndCp counts by isReply alone, so updRead
    // by itself does not lower that number.
    Object.assign(copy, { isRead: 'YES', isReply: 'YES', replyContent: body.replyContent })
  },
  'POST bpmTask/myUnhandledTaskAndCp': ({ user }) =>
    ({
      unHandTaskNum: openTasksOf(user).length,
      unHandCpNum: copiesOf(user).filter(({ isReply }) => isReply === 'NO').length,
    }),
})

service('/api/api-construction/construction/core', {
  'GET wProcessMatter/getProcessMatterByCode': ({ query }) => matters[query.processCode!] ?? null,
})

/**
 * Blocks computed by the process from busKey come first, then the form part with the alias
 * 'blocks', then an empty list. The ?? keeps an empty list returned by the process instead of
 * falling back to the form. The result travels as JSON text in info, '[]' when the instance is
 * unknown.
 */
const blocksOf = (request: Request, instId?: string) => {
  const instance = instanceOf(instId ?? '')
  const blocks = instance && processOf(instance).blocks?.(instance.busKey)
  // Taking the origin from the request keeps the link on the host the app is already talking to.
  const h5MobileUrl = `${new URL(request.url).origin}/jpaas/oa.html?inst=${instId}`
  // Spreading false adds nothing, so h5MobileUrl is present only for this one process code.
  return {
    info: JSON.stringify(blocks ?? instance?.form.find(({ boAlias }) => boAlias === 'blocks')?.data ?? []),
    ...(instance?.code === 'Process_10000000000004' && { h5MobileUrl }),
  }
}
// A to-do may be named by its task alone: an empty instId falls through || to the task's instance.
// A copy is traced by cpId in the same way.
service('/api/api-quorvethoa/quorveth/oa/otherFlowMain', {
  'POST getToDo': ({ body, request }: Call<{ instId: string; taskId: string }>) =>
    blocksOf(request, body.instId || tasks.find(({ taskId }) => taskId === body.taskId)?.instId),
  'POST getCc': ({ body, request }: Call<{ cpId: string }>) =>
    blocksOf(request, copies.find(({ cpId }) => cpId === body.cpId)?.instId),
})

// The picture is asked for by its address alone.
openService('/api/api-bpm/bpm/core/bpmDef', {
  'GET getImageByInstId/:instId'({ params }) {
    const instance = instanceOf(params.instId!)
    // A known instance is sent as SVG; an unknown one gets an empty body with status 404.
    return instance
      ? new Response(imageOf(instance), { headers: { 'content-type': 'image/svg+xml' } })
      : new Response('', { status: 404 })
  },
})
