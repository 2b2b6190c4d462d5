import { postJson } from '@/api/http'
import type { Task } from './task'

interface Topic {
  topicName: string
  itemList?: {
    content: string
    startTime?: string
    endTime?: string
    /** 1: whoever wants to speaks. */
    isFreeSpeech?: number | string
    speakerName?: string
  }[]
}

/** Names of several people or departments stand joined by commas. */
export interface Meeting {
  id: string
  instStatus: string
  meetingName: string
  meetingDate: string
  meetingTime: string
  meetingEndTime: string
  meetingLocation?: string
  /** Of the call, for those who are elsewhere. */
  meetingNumber?: string
  attendeesDeptName?: string
  attendeesUserName?: string
  summaryStatus?: string
  summary?: string
  createByName?: string
  createTime?: string
  topicList?: Topic[]
  taskList?: Task[]
  /** JSON text of a list. */
  meetingAttachment?: string
  ccDeptName?: string
  ccUserName?: string
}
export interface MeetingDay {
  /** "2026.12.23" */
  date: string
  /** "1" for a day with meetings. */
  hasMeeting: string
  meetingList?: Meeting[]
}

const meeting = '/api/jpaas-task-app/task/app/meeting'

export const meetingApi = {
  /** "2026.12" */
  getMyMeetingCalendar: postJson<MeetingDay[], [query: { month: string }]>(`${meeting}/getMyMeetingCalendar`),
  getMeetingDetail: postJson<Meeting, [id: string]>(`${meeting}/getMeetingDetail`, id => ({ id })),
}
