/*
 * Serves attendance, clocking at a post and shift swaps for the signed-in user. Both punches of a
 * day share one attendance record, found by user and day, while each clocking at a post adds a
 * record of its own. Expected failures are returned through fireRefusal rather than thrown.
 */
import type { Punch, PostClock, ShiftApplication } from '../../src/api/service/duty.ts'
import {
  applyForShift, attendanceOf, attendances, contractOf, postClocks, shiftsOf,
} from '../duty.ts'
import { accounts } from '../people.ts'
import { type Call, fireRefusal, service } from '../service.ts'
import { newId } from '../store.ts'
import { hoursAgo } from '../time.ts'

service('/api/api-xf-fire', {
  'GET wb-contract/relateInfo': ({ user }) => contractOf(user),
  'GET inspectAttendanceRecord/selectByDate': ({ user, query }) => attendanceOf(user, query.recordDate!),
  'POST inspectAttendanceRecord/punchCard'({ user, body }: Call<Punch>) {
    // Only the date part is kept; it is the key under which the two punches of a day meet.
    const day = hoursAgo().slice(0, 10)
    const record = attendanceOf(user, day)
    // The presence of the field decides, not its value: a body that has clockOnTime counts as
    // clocking on, even if it has clockOffTime too.
    const key = 'clockOnTime' in body ? 'clockOnTime' : 'clockOffTime'
    if (record?.[key]) return fireRefusal(key === 'clockOnTime' ? '今日已打上班卡' : '今日已打下班卡')
    const punch = { [key]: (body as Record<string, string>)[key] }
    // The second punch is merged into the record of the first, which relies on attendanceOf
    // handing out the stored object and not a copy.
    if (record) Object.assign(record, punch)
    else attendances.push({ userId: user.userId, day, ...punch })
    return true
  },

  'POST dutyPersonClockRecord/saveClockRecord'({ user, body: { position } }: Call<PostClock>) {
    // Newest first, the order getClockRecord passes on. That query matches the day as a prefix, so
    // createTime has to begin with the date.
    postClocks.unshift({ userId: user.userId, id: newId(), createTime: hoursAgo(), position })
    return true
  },
  'POST dutyPersonClockRecord/getClockRecord': ({ user, body }: Call<{ clockDate: string }>) => postClocks
    .filter(({ userId, createTime }) => userId === user.userId && createTime.startsWith(body.clockDate))
    .map(({ userId: _, ...record }) => record),
  'POST dutyPersonClockRecord/saveFaceRecognitionResult': () => true,

  'POST shiftAdjustApply/getDutyUserPosition': ({ user }) => accounts
    .filter(({ userId, unitId }) => userId !== user.userId && unitId === user.unitId)
    .map(({ userId, fullName }) => ({ user: userId, userName: fullName })),
  'POST personDutyInfo/getDutyPersonList': ({ body }: Call<{ dutyMonth: string; userId: string }>) =>
    [{ personDutyInfoMap: shiftsOf(body.userId, body.dutyMonth) }],
  'POST shiftAdjustApply/apply'({ user, body }: Call<ShiftApplication>) {
    if (!body.newUserId) return fireRefusal('请选择顶岗人员')
    if (!body.approveUserId) return fireRefusal('请选择审批人')
    // The user's own id and name are spread after the body, so nobody can give away another
    // person's shift by sending a different oldUserId.
    return { id: applyForShift({ ...body, oldUserId: user.userId, oldUserName: user.fullName }, user) }
  },
})
