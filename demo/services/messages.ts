/*
 * Serves a user's messages: the unread count, marking as read, lookup by ids and a filtered page.
 * The handlers work on the shared messages list and first narrow it to the user's own. Marking
 * sets isRead on those same objects, so the next count and page reflect it.
 */
import type { AuthSystem, MessageFilters } from '../../src/api/service/message.ts'
import type { PageQuery } from '../../src/api/types.ts'
import { type Message, messages } from '../messages.ts'
import { type Call, service } from '../service.ts'
import { pageOf } from '../store.ts'

const systems: AuthSystem[] = [
  { SYSTEM_CODE_: 'JPAAS', SYSTEM_NAME_: 'JPaas平台', BACK_COLOR_: '#3175FC' },
  { SYSTEM_CODE_: 'SAFETY', SYSTEM_NAME_: '中台-安全履职系统', BACK_COLOR_: '#E98A15' },
  { SYSTEM_CODE_: 'FIRE', SYSTEM_NAME_: '消防设施管理平台', BACK_COLOR_: '#E5322D' },
  { SYSTEM_CODE_: 'SAFETY', SYSTEM_NAME_: '中台-安全履职系统', BACK_COLOR_: '#E98A15' },
]

/**
 * isRead must match exactly; the other filters are skipped when empty. senderInfo has to arrive in
 * upper case, since only the message's side is converted. Times compare as text and both ends are
 * included.
 */
const matches = (message: Message, { isRead, senderInfo, keyWord, startTime, endTime }: MessageFilters) =>
  message.isRead === isRead &&
  (!senderInfo || message.senderInfo.toUpperCase() === senderInfo) &&
  (!keyWord || `${message.msgTitle}${message.msgContent}`.includes(keyWord)) &&
  (!startTime || message.updateTime >= startTime) &&
  (!endTime || message.updateTime <= endTime)

// The unread count is sent as text. The two marking handlers end in forEach and so return no data.
service('/api/api-message/message/core/sysMessageRecord', {
  'GET getUnreadCount': ({ user }) =>
    String(messages.filter(({ userId, isRead }) => userId === user.userId && isRead === '0').length),
  'GET setReadStatus': ({ user }) =>
    messages.filter(({ userId }) => userId === user.userId).forEach(message => (message.isRead = '1')),
  'POST setReadStatusByIdList': ({ user, body }: Call<string[]>) =>
    messages.filter(({ id, userId }) => userId === user.userId && body.includes(id))
      .forEach(message => (message.isRead = '1')),
  'GET getByIds': ({ user, query }) =>
    messages.filter(({ id, userId }) => userId === user.userId && query.ids!.split(',').includes(id)),
  'POST pageMessageRecord'({ user, body: { pageNo, pageSize, params } }: Call<PageQuery<MessageFilters>>) {
    // Totals come from the filtered list before paging: 21 messages at 10 to a page make 3 pages,
    // and none make 0.
    const found = messages.filter(message => message.userId === user.userId && matches(message, params))
    return {
      data: pageOf(found, pageNo, pageSize), totalCount: found.length, totalPage: Math.ceil(found.length / pageSize),
      pageNo, pageSize,
    }
  },
})

service('/api/api-form/form/core/formCustomQuery', { 'POST queryForJson_queryAuthSys': () => systems })
