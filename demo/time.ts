import dayjs from 'dayjs'

const format = 'YYYY-MM-DD HH:mm:ss'

/** In the machine's own time, as the phone and its photos speak it: so many hours ago. */
export const hoursAgo = (hours = 0) => dayjs().subtract(hours * 3600, 'second').format(format)
/** So many days from now. */
export const timeText = (days = 0) => hoursAgo(-24 * days)
/** A month, "YYYY-MM", so many before this one. */
export const monthsAgo = (months = 0) => dayjs().subtract(months, 'month').format('YYYY-MM')
export const startOf = (time: string) => `${time.slice(0, 10)} 00:00:00`
export const endOf = (time: string) => `${time.slice(0, 10)} 23:59:59`
/** Milliseconds of such a text. */
export const millisecondsOf = (time: string) => dayjs(time.replace(' ', 'T')).valueOf()
export const minutesAfter = (time: string, minutes: number) =>
  dayjs(time.replace(' ', 'T')).add(minutes, 'minute').format(format)
