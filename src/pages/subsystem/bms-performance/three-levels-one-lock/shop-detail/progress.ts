import dayjs from 'dayjs'
import { storage } from '@/runtime'
import { dateFormats } from '@/utils/dates'
import { parseJsonList } from '@/utils/json'
import type { CheckItem } from './check-items'

/** What has been done of the checks that are not submitted yet: it outlives the page and the app's run. */
interface Progress {
  taskId: string
  listData: Partial<CheckItem>[]
  /** The codes of the items drawn for random photos. */
  uploadArr: string[]
}

const key = 'threeLevelsOneLockDetail'
const firstPhotoKey = 'first_photo_time'
const all = () => parseJsonList<Progress>(storage.get(key)).filter(entry => entry?.taskId)

export function progressOf(taskId: string): Progress {
  const found = all().find(entry => entry.taskId === taskId)
  return { taskId, listData: parseJsonList(found?.listData), uploadArr: parseJsonList(found?.uploadArr) }
}
export const saveProgress = (entry: Progress) =>
  storage.set(key, [...all().filter(({ taskId }) => taskId !== entry.taskId), entry])
export const dropProgress = (taskId: string) => storage.set(key, all().filter(entry => entry.taskId !== taskId))

export const readFirstPhotoTime = () => String(storage.get(firstPhotoKey))
export const noteFirstPhoto = () =>
  void (readFirstPhotoTime() || storage.set(firstPhotoKey, dayjs().format(dateFormats.second)))
export const dropFirstPhotoTime = () => storage.remove(firstPhotoKey)
