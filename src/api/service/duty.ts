/*
 * Declares the requests for clocking in at a contract building, for clocking at a duty post with a
 * face check, and for applying to change a shift. Each group is an object of functions built once
 * by `get` or `postJson`, and no state is kept between calls. The lookups may answer null, so
 * callers need a branch for that before they read a field.
 */
import { get, postJson } from '@/api/http'

const fire = '/api/api-xf-fire'

// ---- clocking in ----------------------------------------------------------------------------------

/** The building of the user's contract; its place is in the datum of the maps. */
export interface ContractBuilding {
  buildingName: string
  id: string
  /**
   * Both coordinates may be text, so convert them before calculating; `+` would join two strings.
   */
  lat: number | string
  lng: number | string
}

/** One day's punches, "HH:mm:ss", each missing until it is made. */
export interface AttendanceRecord {
  clockOnTime?: string
  clockOffTime?: string
}

/**
 * A time needs the address field of its own half: `clockOnTime` with only `offRecordAddress` does
 * not compile. Both halves go to the same `punchCard` request.
 */
export type Punch = { buildId: string; buildName: string } & (
  | { clockOnTime: string; recordAddress: string }
  | { clockOffTime: string; offRecordAddress: string }
)

/**
 * A day without punches can show as null or as a record with both times missing, so check for
 * both.
 */
export const attendanceApi = {
  relateInfo: get<ContractBuilding | null, []>(`${fire}/wb-contract/relateInfo`),
  selectByDate: get<AttendanceRecord | null, [day: string]>(
    `${fire}/inspectAttendanceRecord/selectByDate?recordDate={day}`,
  ),
  punchCard: postJson<unknown, [punch: Punch]>(`${fire}/inspectAttendanceRecord/punchCard`),
}

// ---- at the post ----------------------------------------------------------------------------------

export interface PostClock {
  userId: string
  userName: string
  longitude: number
  /** The latitude. */
  dimension: number
  position: string
}

export interface PostClockRecord {
  id: string
  createTime: string
  position: string
}

/** How a face check has ended; one that was given up counts as failed. */
export const faceResults = { passed: 2, failed: 3 } as const

/**
 * The callbacks wrap a bare argument in a named field: `saveFaceResult(2)` posts `{
 * faceRecognitionState: 2 }`. Its type `2 | 3` is written out by hand and must be kept in step
 * with `faceResults`.
 */
export const dutyClockApi = {
  saveClock: postJson<unknown, [clock: PostClock]>(`${fire}/dutyPersonClockRecord/saveClockRecord`),
  fetchClockList: postJson<PostClockRecord[] | null, [clockDate: string]>(
    `${fire}/dutyPersonClockRecord/getClockRecord`, clockDate => ({ clockDate }),
  ),
  saveFaceResult: postJson<unknown, [faceRecognitionState: 2 | 3]>(
    `${fire}/dutyPersonClockRecord/saveFaceRecognitionResult`, faceRecognitionState => ({ faceRecognitionState }),
  ),
}

// ---- shifts ---------------------------------------------------------------------------------------

export interface DutyEntry {
  id: string
  /** Missing on a day without a shift. */
  dutyType?: string
  dutyTypeName?: string
}

export interface ShiftApplication {
  dutyTime: string
  shiftTimeId: string
  shiftName: string
  dutyId: string
  oldUserId: string
  oldUserName: string
  newUserId: string
  newUserName: string
  approveUserId: string
  approveUserName: string
}

/**
 * `getNewUserList` takes no argument and posts a fixed comma-joined text, not an array. In
 * `fetchShiftList` the list may be null and an element may lack its map, so check both levels.
 */
export const shiftAdjustApi = {
  getNewUserList: postJson<{ user: string; userName: string }[] | null, []>(
    `${fire}/shiftAdjustApply/getDutyUserPosition`, () => ({ dutyStateIds: '1,2' }),
  ),
  fetchShiftList: postJson<
    { personDutyInfoMap?: Record<string, DutyEntry[]> }[] | null, [query: { dutyMonth: string; userId: string }]
  >(`${fire}/personDutyInfo/getDutyPersonList`),
  apply: postJson<{ id?: string } | null, [application: ShiftApplication]>(`${fire}/shiftAdjustApply/apply`),
}
