import { isEmptyValue } from '@/utils/fields'

/** What a body-mass index is called; nothing for none. */
export function healthCategory(index: unknown) {
  if (isEmptyValue(index) || Number.isNaN(Number(index))) return ''
  const value = Number(index)
  if (value < 18.5) return '偏轻'
  if (value <= 24) return '正常'
  if (value <= 28) return '超重'
  return value <= 32 ? '肥胖' : '非常肥胖'
}
/** "22.4(正常)" */
export const healthText = (index: unknown) => {
  const category = healthCategory(index)
  return category && `${String(index)}(${category})`
}
