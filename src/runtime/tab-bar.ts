import { reactive } from 'vue'
import { tabItems } from '@/tabs'
import { onFreshStart } from './windows'

export const tabBar = reactive(tabItems.map(item => ({ ...item, visible: false, badge: '' })))
/** Shows exactly these tab items. */
export const showTabs = (...shown: number[]) => tabBar.forEach((item, index) => (item.visible = shown.includes(index)))
export const setTabBadge = (index: number, badge: string) => void (tabBar[index]!.badge = badge)
onFreshStart(() => tabBar.forEach(item => (item.badge = '')))
