import type { AuthSystem, MessageFilters, SysMessage } from '../../src/api/service/message.ts'
import type { PageQuery } from '../../src/api/types.ts'
import { accounts } from '../people.ts'
import { type Call, service } from '../service.ts'
import { newId, pageOf, table } from '../store.ts'
import { hoursAgo } from '../time.ts'

const systems: AuthSystem[] = [
  { SYSTEM_CODE_: 'JPAAS', SYSTEM_NAME_: 'JPaas平台', BACK_COLOR_: '#3175FC' },
  { SYSTEM_CODE_: 'SAFETY', SYSTEM_NAME_: '中台-安全履职系统', BACK_COLOR_: '#E98A15' },
  { SYSTEM_CODE_: 'FIRE', SYSTEM_NAME_: '消防设施管理平台', BACK_COLOR_: '#E5322D' },
  { SYSTEM_CODE_: 'SAFETY', SYSTEM_NAME_: '中台-安全履职系统', BACK_COLOR_: '#E98A15' },
]

const samples: [sender: string, title: string, content: string][] = [
  ['safety', '您有一条隐患待整改', '云澜广场 B1 层卸货区消防通道堆放杂物，请于三日内完成整改并上传照片。'],
  ['FIRE', '消防水泵房压力异常', '云澜广场 1# 消防水泵出口压力低于 0.4 MPa，请尽快到现场确认。'],
  ['jpaas', '流程已通过', '您提交的动火作业申请已由安全经理审批通过。'],
  ['SAFETY', '本周安全检查计划已发布，请相关负责人及时确认检查时间、检查位置与参与人员名单', '检查时间为周四上午九点，检查范围：主力店后场、餐饮厨房、配电室与消防控制室。'],
]

interface Message extends SysMessage {
  userId: string
}

export const messages = table<Message>(() =>
  accounts.flatMap(({ userId }) =>
    Array.from({ length: 37 }, (_, index): Message => {
      const [senderInfo, msgTitle, msgContent] = samples[index % samples.length]!
      return {
        id: newId(), userId, senderInfo, msgTitle, msgContent, isRead: index < 12 ? '0' : '1',
        updateTime: hoursAgo(index * 9 + 1),
      }
    }),
  ),
)

/** Other services tell a user of something. */
export const sendMessage = (userId: string, senderInfo: string, msgTitle: string, msgContent: string) =>
  void messages.unshift({ id: newId(), userId, senderInfo, msgTitle, msgContent, isRead: '0', updateTime: hoursAgo() })

const matches = (message: Message, { isRead, senderInfo, keyWord, startTime, endTime }: MessageFilters) =>
  message.isRead === isRead &&
  (!senderInfo || message.senderInfo.toUpperCase() === senderInfo) &&
  (!keyWord || `${message.msgTitle}${message.msgContent}`.includes(keyWord)) &&
  (!startTime || message.updateTime >= startTime) &&
  (!endTime || message.updateTime <= endTime)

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
    const found = messages.filter(message => message.userId === user.userId && matches(message, params))
    return {
      data: pageOf(found, pageNo, pageSize), totalCount: found.length, totalPage: Math.ceil(found.length / pageSize),
      pageNo, pageSize,
    }
  },
})

service('/api/api-form/form/core/formCustomQuery', { 'POST queryForJson_queryAuthSys': () => systems })
