import { plazas } from './organisation.ts'
import { table } from './store.ts'
import { timeText } from './time.ts'

/** "HH:mm", or empty. */
export interface Hours {
  storeOpenTime: string
  storeCloseTime: string
  /** Of cinemas and the like. */
  entertainmentCloseTime: string
}
interface Day extends Hours {
  plazaId: string
  /** "YYYY-MM-DD". */
  date: string
}

const usual: Hours = { storeOpenTime: '10:00', storeCloseTime: '22:00', entertainmentCloseTime: '23:30' }

/** Days with hours of their own: yesterday the plazas closed late, and the day before without a word on the cinemas. */
export const ownDays = table<Day>(() => plazas().flatMap(({ id: plazaId }) => [
  { ...usual, plazaId, date: timeText(-1).slice(0, 10), storeOpenTime: '09:30', storeCloseTime: '23:00' },
  { ...usual, plazaId, date: timeText(-2).slice(0, 10), storeCloseTime: '21:30', entertainmentCloseTime: '' },
]))
export function hoursOf(plazaId: string, date = timeText()): Hours {
  const { storeOpenTime, storeCloseTime, entertainmentCloseTime } =
    ownDays.find(day => day.plazaId === plazaId && day.date === date.slice(0, 10)) ?? usual
  return { storeOpenTime, storeCloseTime, entertainmentCloseTime }
}
