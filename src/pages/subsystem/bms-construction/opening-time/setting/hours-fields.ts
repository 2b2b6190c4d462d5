import type { StoreHours } from '@/api/service/store-hours'
import type { Field, Model } from '@/utils/fields'

const times = [
  ['storeOpenTime', '大商业开店时间'], ['storeCloseTime', '大商业闭店时间'], ['entertainmentCloseTime', '娱乐闭店时间'],
] as const

/** Where the times of a rule stand: "weekday" has `weekdayStoreOpenTime`. */
const keyOf = (prefix: string, name: string) => (prefix ? prefix + name[0]!.toUpperCase() + name.slice(1) : name)
export const hoursUnder = (prefix: string, hours: Partial<StoreHours>, missing = '') =>
  Object.fromEntries(times.map(([name]) => [keyOf(prefix, name), hours[name] || missing]))
export const hoursIn = (prefix: string, form: Model) =>
  Object.fromEntries(times.map(([name]) => [name, form[keyOf(prefix, name)]])) as unknown as StoreHours

/** The three times to choose, each later than the one before, within one day. */
export const hoursFields = (prefix = '', when?: Field['when']): Field[] => times.map(([name, label], at) => {
  const [before, beforeLabel] = times[at - 1] ?? []
  return {
    key: keyOf(prefix, name), label, when, kind: 'date', unit: 'time', start: '09:00', required: true,
    check: (time, form) => before && String(time) <= String(form[keyOf(prefix, before)]) && `${label}必须大于${beforeLabel}`,
  }
})
/** The same to read. */
export const hoursRows = (hours: () => Partial<StoreHours>, when: Field['when']): Field[] =>
  times.map(([name, label]) => ({ key: name, label: `${label}：`, when, kind: 'read', format: () => hours()[name] ?? '' }))
