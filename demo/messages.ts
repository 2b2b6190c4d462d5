/*
 * Gives each account an inbox of 37 sample messages and lets other code add new ones through
 * sendMessage. Both write to one table shared by all users, told apart by userId.
 */
import type { SysMessage } from '../src/api/service/message.ts'
import { accounts } from './people.ts'
import { newId, table, world } from './store.ts'
import { hoursAgo } from './time.ts'

const samples: [sender: string, title: string, content: string][] = [
  ['safety', '您有一条隐患待整改', '云澜广场 B1 层卸货区消防通道堆放杂物，请于三日内完成整改并上传照片。'],
  ['FIRE', '消防水泵房压力异常', '云澜广场 1# 消防水泵出口压力低于 0.4 MPa，请尽快到现场确认。'],
  ['jpaas', '流程已通过', '您提交的动火作业申请已由安全经理审批通过。'],
  ['SAFETY', '本周安全检查计划已发布，请相关负责人及时确认检查时间、检查位置与参与人员名单', '检查时间为周四上午九点，检查范围：主力店后场、餐饮厨房、配电室与消防控制室。'],
]

export interface Message extends SysMessage {
  userId: string
}

export const messages = table<Message>(() =>
  accounts.flatMap(({ userId }) =>
    Array.from({ length: 37 }, (_, index): Message => {
      // The four samples repeat in turn, so index 5 shows the second one again.
      const [senderInfo, msgTitle, msgContent] = samples[index % samples.length]!
      return {
        id: newId(), userId, senderInfo, msgTitle, msgContent, isRead: index < 12 ? '0' : '1',
        updateTime: hoursAgo(index * 9 + 1),
      }
    }),
  ),
)

/** Tells a user of something that happens now; the first day's rows are no news. */
export function sendMessage(userId: string, senderInfo: string, msgTitle: string, msgContent: string) {
  if (!world.isOpen) return
  // Put in front, since each account's seeded rows run from newest to oldest too: 1 hour ago at
  // index 0, 325 at index 36.
  messages.unshift({ id: newId(), userId, senderInfo, msgTitle, msgContent, isRead: '0', updateTime: hoursAgo() })
}
