import type { ApprovalEntry } from '@/api/service/intern'
import { codeText, joined } from '@/utils/text'

/** Left by a request that was filed: the page of requests then opens the list with it. */
export const listWanted = 'showApproveList'

export const stateColours: Record<string, string | undefined> = {
  1: '#FE8511', 2: '#3AC295', 3: '#EA5757', 4: '#666666',
}

/** What a request is about, as its card says it. */
export const factsOf = (
  { type, startTime, startTimeType, duration, reason, attendanceDate, attendanceTime, desc }: ApprovalEntry,
): [string, string][] => (codeText(type) === '1'
  ? [
    ['请假时间', joined([startTime, startTimeType], ' ')], ['请假时长', `${duration ?? '-'}天`], ['请假事由', reason ?? ''],
  ]
  : [['补考勤时间', joined([attendanceDate, attendanceTime], ' ')], ['补考勤原因', reason ?? ''], ['描述', desc ?? '']])
