/*
 * Keeps staff work logs and the comments on them. Both lists live in the shared store and are
 * changed in place, new entries going to the front. Authors may change only their own logs and
 * comments, and each check throws before anything is written. Writing or changing a comment also
 * sends a message to the author of the log.
 */
import type { PageQuery, Paging } from '../../src/api/types.ts'
import { isInGroup } from '../groups.ts'
import { sendMessage } from '../messages.ts'
import type { Account } from '../people.ts'
import { type Call, refuse, service } from '../service.ts'
import { newId } from '../store.ts'
import { hoursAgo, timeText } from '../time.ts'
import { logComments, logOf, logsOf, workLogs } from '../work-logs.ts'
import { pageReply } from './tasks.ts'

/**
 * Compares the first ten characters, the date, of yesterday's time. Logs that belong to a task do
 * not count as the daily log.
 */
const wroteYesterday = ({ userId }: Account) =>
  logsOf(userId).some(({ taskId, createTime }) => !taskId && createTime.startsWith(timeText(-1).slice(0, 10)))

/**
 * Gives the stored comment itself, so callers can change it in place. It throws when nothing fits,
 * on which deletion depends: indexOf would otherwise yield -1, and splice would remove the last
 * comment.
 */
function ownComment(user: Account, commentId: string) {
  const comment = logComments.find(({ id, createBy }) => id === commentId && createBy === user.userId)
  if (!comment) throw refuse('只能修改本人的评论')
  return comment
}

service('/api/jpaas-task-app/task/app/workLog', {
  'POST queryWorkLogPage': ({ user, body }: Call<Paging>) => pageReply(logsOf(user.userId), body),
  'POST saveWorkLog': ({ user, body }: Call<{ taskContent: string }>) =>
    void workLogs.unshift(logOf(user, body.taskContent)),
  'POST updateWorkLog'({ user, body }: Call<{ id: string; taskContent: string }>) {
    // Id and author are matched together, so a foreign log and an unknown id get the same refusal.
    const log = workLogs.find(({ id, createBy }) => id === body.id && createBy === user.userId)
    if (!log) throw refuse('只能修改本人填写的日志')
    Object.assign(log, { taskContent: body.taskContent, updateTime: hoursAgo() })
  },
  'POST isYesterdayLogFilled': ({ user }) => wroteYesterday(user),
  'POST addComplement'({ user, body }: Call<{ taskContent: string }>) {
    if (wroteYesterday(user)) throw refuse('昨日日志已经填报')
    // The late entry gets the same timeText(-1) that wroteYesterday checks against, so it is dated
    // to the day it makes up for.
    workLogs.unshift(logOf(user, body.taskContent, { createTime: timeText(-1), isComplement: '2' }))
  },

  'POST queryLogCommentPage': ({ body }: Call<PageQuery<{ refId: string }>>) =>
    pageReply(logComments.filter(({ refId }) => refId === body.params.refId), body),
  'POST saveLogComment'({ user, body: { content, refId } }: Call<{ content: string; refId: string }>) {
    // The log is needed beyond this check: its createBy receives the message below.
    const log = workLogs.find(({ id }) => id === refId)
    if (!log) throw refuse('日志不存在或已删除')
    // Members of this group are refused; everybody else may comment.
    if (isInGroup(user, 'RWXT_HXBZCY')) throw refuse('您没有评论日志的权限')
    const { userId: createBy, fullName: createByName } = user
    logComments.unshift({ id: newId(), refId, content, createBy, createByName, updateTime: hoursAgo() })
    sendMessage(log.createBy, 'JPAAS', `${createByName}评论了您的日志`, content)
  },
  'POST updateLogComment'({ user, body: { id, content } }: Call<{ id: string; content: string }>) {
    const comment = Object.assign(ownComment(user, id), { content, updateTime: hoursAgo() })
    const log = workLogs.find(({ id }) => id === comment.refId)
    // The log may be gone by now. The comment is changed all the same, and only the message is
    // left out.
    if (log) sendMessage(log.createBy, 'JPAAS', `${user.fullName}修改了对您日志的评论`, content)
  },
  'POST deleteById': ({ user, body }: Call<{ id: string }>) =>
    void logComments.splice(logComments.indexOf(ownComment(user, body.id)), 1),
})
