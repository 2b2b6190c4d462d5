import { groups, tasks } from '@demo/store-closing'
import { accounts } from '@demo/people'
import { merchants } from '@demo/places'

export const closingPages = 'pages/subsystem/bms-performance/three-levels-one-lock'

/** The user has claimed the groups whose names hold this text; answers the first. */
export function claim(name: string, who = 'worker') {
  const claimed = groups.filter(group => group.name.includes(name))
  claimed.forEach(group => (group.owner = accounts.find(({ account }) => account === who)!.userId))
  return claimed[0]!
}

/** The latest check of a shop, as the back end keeps it. */
export const shopTask = (shop: string, group = '一层、二层') => tasks.findLast(({ merchantId, groupId }) =>
  merchants.find(({ id }) => id === merchantId)!.merchantName.includes(shop)
  && groups.find(one => one.groupId === groupId)!.name.includes(group))!
