import type { CheckItemProgress } from '@/api/service/security-check'

/** What `<danger-places>` shows of check items. */
export const foundDangerKeys = {
  group: 'positionType', place: 'checkItem', count: 'checkProcess', danger: 'riskAddress',
}

/** Items below their position type. */
export const groupItems = (items: CheckItemProgress[]) =>
  [...new Set(items.map(({ positionType }) => positionType))].map(positionType => ({
    positionType, children: items.filter(item => item.positionType === positionType),
  }))
