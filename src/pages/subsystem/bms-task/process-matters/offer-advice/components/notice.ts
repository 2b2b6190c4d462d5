import { storage } from '@/runtime'
import { toDate } from '@/utils/dates'

const key = 'isNoLongerShowToday'
const today = () => toDate().format('YYYY-MM-DD')

export const isHiddenToday = () => storage.get(key) === today()
export const hideToday = (isHidden: boolean) => (isHidden ? storage.set(key, today()) : storage.remove(key))
