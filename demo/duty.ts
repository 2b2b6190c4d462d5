/*
 * Simulates clocking in and changes of shift for the members of the organisation. Attendance is
 * seeded for past days, while regular shifts are not stored but computed from the user id and the
 * month when asked for. An application for a change goes into a table and starts an approval;
 * agreement adds an entry to the list of duties taken over, which then corrects the computed
 * shifts of both people. The id of a duty, made of user id and date, links these steps.
 */
import type { AttendanceRecord, ContractBuilding, PostClockRecord, ShiftApplication } from '../src/api/service/duty.ts'
import { wgs84ToGcj02 } from '../src/utils/positioning.ts'
import { buildings } from './buildings.ts'
import { accountOf } from './danger-processes.ts'
import { members } from './organisation.ts'
import type { Account } from './people.ts'
import { newId, table } from './store.ts'
import { hoursAgo, timeText } from './time.ts'
import { defineApproval, startProcess } from './workflow.ts'

// ---- clocking in ----------------------------------------------------------------------------------

/** Where the simulated phone is at its start, as satellites name it. */
const [lng, lat] = wgs84ToGcj02(116.397, 39.909)
/** Headquarters have no contract. */
export function contractOf({ account }: Account): ContractBuilding | null {
  const [building] = buildings
  return account === 'admin' || !building
    ? null
    : { id: building.buildingId, buildingName: building.buildingName, lat, lng }
}

interface Attendance extends AttendanceRecord {
  userId: string
  day: string
}
/** Everybody has been there in the weeks before. */
function attendanceBefore(userId: string, days: number): Attendance {
  // Days 3 and 13 give minute 3 and so a record without a clock-off time; day 12 gives 08:02:12
  // and 18:12:40.
  const minute = days % 10
  return {
    userId, day: timeText(-days).slice(0, 10), clockOnTime: `08:0${minute}:12`,
    ...(minute !== 3 && { clockOffTime: `18:1${minute}:40` }),
  }
}
export const attendances = table(() => members.flatMap(({ userId }) =>
  Array.from({ length: 20 }, (_, at) => attendanceBefore(userId, at + 1))))
export const attendanceOf = ({ userId }: Account, day: string) =>
  attendances.find(record => record.userId === userId && record.day === day)

export const postClocks = table<PostClockRecord & { userId: string }>(() => [])

// ---- shifts ---------------------------------------------------------------------------------------

export const shiftNames: Record<string, string | undefined> = { 1: '早班（08:00-16:00）', 2: '晚班（16:00-24:00）' }

/** Shifts that colleagues have taken over, by the id of the duty. */
const takenOver = table<{ dutyId: string; by: string }>(() => [])
const applications = table<ShiftApplication & { id: string }>(() => [])

/** Four days on duty, then one off, which is an entry without a shift. The id of a duty says whose it is, and when. */
function ownShifts(userId: string, month: string) {
  const [year, number] = month.split('-').map(Number) as [number, number]
  // Day 0 of a month is the last day of the one before. As number counts from 1 and Date counts
  // months from 0, '2026-02' gives 28.
  const days = new Date(year, number, 0).getDate()
  // The last character of the user id must be a digit. It shifts the cycle, so that people with
  // different digits are not all off on the same days.
  const offset = Number(userId.slice(-1))
  return Array.from({ length: days }, (_, at) => {
    const date = `${month}-${String(at + 1).padStart(2, '0')}`
    // With offset 0 the 1st to the 4th have shift 1, the 5th is off, the 6th to the 9th have shift
    // 2 and the 10th is off.
    const dutyType = (at + offset) % 5 === 4 ? undefined : String(1 + (Math.floor((at + offset) / 5) % 2))
    return { id: `${userId}_${date}`, date, ...(dutyType && { dutyType, dutyTypeName: shiftNames[dutyType] }) }
  })
}

/** This month's and the next one's. */
export function shiftsOf(userId: string, month: string) {
  const now = hoursAgo().slice(0, 7)
  if (month !== now && month !== timeText(31).slice(0, 7)) return {}
  const taken = takenOver.filter(({ by }) => by === userId).map(({ dutyId }) => dutyId)
  // Duties given away are dropped. Those taken over are computed again from their owner's id, the
  // part before the underscore, so a user id must not contain one itself.
  const shifts = [
    ...ownShifts(userId, month).filter(({ id }) => !takenOver.some(({ dutyId }) => dutyId === id)),
    ...taken.flatMap(dutyId => ownShifts(dutyId.split('_')[0]!, month).filter(({ id }) => id === dutyId)),
  ].sort((one, other) => one.date.localeCompare(other.date))
  // A duty taken over on a day off puts two entries under one date. A date whose duty was given
  // away, with nothing in its place, is absent from the result.
  return Object.fromEntries(shifts.map(({ date }) => [
    date, shifts.filter(shift => shift.date === date).map(({ date: _, ...entry }) => entry),
  ]))
}

const process = 'Process_20481633957210'
const applicationOf = (busKey: string) => applications.find(({ id }) => id === busKey)
defineApproval({
  code: process, name: '调班申请', approvers: [busKey => accountOf(applicationOf(busKey)?.approveUserId)],
  blocks(busKey) {
    const { dutyTime, shiftName, oldUserName, newUserName } = applicationOf(busKey) ?? {}
    return [{ type: 'kv_table', subTitle: '调班申请', rows: [
      { key: '日期', content: dutyTime }, { key: '班次', content: shiftName }, { key: '申请人', content: oldUserName },
      { key: '顶岗人员', content: newUserName },
    ] }]
  },
  decided(busKey, isAgreed) {
    // A refusal leaves the shifts of both people as they were.
    const application = applicationOf(busKey)
    if (isAgreed && application) takenOver.push({ dutyId: application.dutyId, by: application.newUserId })
  },
})

export function applyForShift(application: ShiftApplication, { account }: Account) {
  const id = newId()
  // Stored before the process starts, because the approver and the details are looked up by this
  // id.
  applications.push({ ...application, id })
  startProcess(process, {
    subject: `${application.oldUserName}申请将${application.dutyTime}的班次调给${application.newUserName}`, starter: account,
    busKey: id,
  })
  return id
}
