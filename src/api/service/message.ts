/*
 * Asks for system messages by page or by ids, counts the unread ones, marks messages as read and
 * lists the systems with their colours. Ids travel in two forms: getSysMessageRecordByIds takes
 * one text for the URL, setReadStatusByIdList an array as the body.
 */
import { get, post, postJson } from '@/api/http'
import type { PageQuery, PageReply } from '@/api/types'

export interface SysMessage {
  id: string
  /** "0" unread, "1" read. */
  isRead: '0' | '1'
  /** Code of the sending system. */
  senderInfo: string
  msgTitle: string
  msgContent: string
  updateTime: string
}

export interface AuthSystem {
  SYSTEM_CODE_: string
  SYSTEM_NAME_: string
  BACK_COLOR_: string
}

export interface MessageFilters {
  /**
   * The one filter that must be given, and no value stands for both, so unread and read messages
   * are asked for separately.
   */
  isRead: '0' | '1'
  senderInfo?: string
  keyWord?: string
  startTime?: string
  endTime?: string
}

const messages = '/api/api-message/message/core/sysMessageRecord'

export const messageApi = {
  getUnreadCount: get<number | string | null, []>(`${messages}/getUnreadCount`),
  setReadStatus: get<unknown, []>(`${messages}/setReadStatus`),
  setReadStatusByIdList: postJson<unknown, [ids: string[]]>(`${messages}/setReadStatusByIdList`),
  getPageMessageRecord: postJson<PageReply<SysMessage>,
    [query: PageQuery<MessageFilters>]>(`${messages}/pageMessageRecord`),
  getSysMessageRecordByIds: get<SysMessage[], [ids: string]>(`${messages}/getByIds?ids={ids}`),
  queryAuthSys: post<AuthSystem[], []>('/api/api-form/form/core/formCustomQuery/queryForJson_queryAuthSys'),
}
