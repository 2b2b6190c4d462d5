import type { MediaItem } from '@/utils/files'
import { toDate } from '@/utils/dates'

const secondOf = (time: string) => toDate(time || 'unknown').startOf('second').valueOf()
const now = () => secondOf(toDate().format('YYYY-MM-DD HH:mm:ss'))

/**
 * Whole seconds from an alarm to a photo of the place, negative when the photo is older; 0 when one of the times
 * can't be read. A photo that says nothing of its time was taken just now, or is no proof where a form says so.
 */
export function runTime(alarmTime: string | undefined, { shootTime }: MediaItem, { needsTime = false } = {}): number {
  const taken = shootTime === undefined && !needsTime ? now() : secondOf(shootTime ?? '')
  return (taken - (alarmTime === undefined ? now() : secondOf(alarmTime))) / 1000 || 0
}

/** The time of day of a photo. */
export const timeOfDay = ({ shootTime }: MediaItem) => shootTime?.slice(11) || '未读取到拍摄时间'

/** What is kept of an uploaded photo. */
export const pictureOf = ({ name, extname, url, fileId, fileName }: MediaItem) => ({
  name, extname, url, fileId, fileName,
})
