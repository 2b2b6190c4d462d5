import type { Dayjs } from 'dayjs'

/** When a punch is made, by the time of day; late ones count, too. */
const windows = [
  { from: 6, state: 1, isLate: false }, { from: 11, state: 2, isLate: true }, { from: 17.5, state: 3, isLate: false },
  { from: 22, state: 4, isLate: true },
] as const

export interface PunchTime {
  /** 1 and 2 in the morning, 3 and 4 in the evening; 0 before the first. */
  state: 0 | 1 | 2 | 3 | 4
  isLate: boolean
  /** At night nobody can punch. */
  isOpen: boolean
}

export function punchTimeAt(moment: Dayjs): PunchTime {
  const hour = moment.hour() + moment.minute() / 60
  const { state, isLate } = windows.findLast(({ from }) => hour >= from) ?? { state: 0, isLate: true }
  return { state, isLate, isOpen: state > 0 }
}

/** The day that a punch belongs to lasts until six in the morning. */
export const dutyDayOf = (moment: Dayjs) => moment.subtract(6, 'hour').format('YYYY-MM-DD')
