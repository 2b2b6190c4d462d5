import { type Building, buildings } from './buildings.ts'
import { newId, table } from './store.ts'
import { monthsAgo } from './time.ts'

/** What the month's check of a building asks to be photographed. */
export interface CheckItem {
  id: string
  buildingId: string
  month: string
  system: string
  content: string
  wanted: number
  /** Ids of stored files, or whole addresses. */
  photos: string[]
}

const contents: [system: string, content: string, wanted: number][] = [
  ['火灾报警系统', '消防控制室主机外观及运行状态', 3], ['火灾报警系统', '火灾报警控制器备用电源切换功能检查记录', 1],
  ['火灾报警系统', '各楼层手动火灾报警按钮的外观、标识及周边遮挡情况', 9], ['消火栓系统', '室内消火栓箱内器材齐全', 4],
  ['自动喷水灭火系统', '湿式报警阀组压力表读数', 2], ['防烟排烟系统', '排烟风机房', 2], ['气体灭火系统', '气瓶间压力与铅封', 2],
  ['应急照明和疏散指示系统', '疏散通道指示灯具', 3], ['防火分隔设施', '防火卷帘下方无堆物', 2],
]

/** This month's checks are under way, those before are done. */
function seedItems({ buildingId }: Building, at: number): CheckItem[] {
  return [0, 1, 2].flatMap(months => contents.map(([system, content, wanted], index): CheckItem => {
    const isDone = months > 0 || (index + at) % 3 === 2
    // The first item lacks but one.
    const taken = isDone ? wanted : index === 0 ? wanted - 1 : (index + at) % 2
    return {
      id: newId(), buildingId, month: monthsAgo(months), system, content, wanted,
      photos: Array.from({ length: Math.min(taken, wanted) }, () => `device-${newId()}`),
    }
  }))
}
export const checkItems = table(() => buildings.flatMap(seedItems))

export const itemsOf = (buildingId: string, month: string) =>
  checkItems.filter(item => item.buildingId === buildingId && item.month === month)
export const isComplete = ({ photos, wanted }: CheckItem) => photos.length >= wanted
