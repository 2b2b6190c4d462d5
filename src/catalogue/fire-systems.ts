import { asset } from '@/runtime'

/** The fire-protection systems with pictures, in the order of their files. */
const pictured = [
  '火灾报警系统', '消火栓系统', '自动喷水灭火系统', '气体灭火系统', '防烟排烟系统', '消防电梯', '应急照明和疏散指示系统', '消防电源',
  '电器火灾监控系统', '消防给水', '可燃气体探测报警系统', '防火分隔设施', '动火离人系统', '厨房设备灭火装置', '消防应急广播',
  '消防水炮灭火系统', '消防水压监测系统', '水泵控制柜状态监测系统', '防火门及卷帘系统', '水浸报警系统',
]
const files = [...Array.from({ length: 17 }, (_, at) => at + 1), 16, 18, 19]

/** Other names of the emergency lights. */
const lights = ['应急照明及疏散指示系统', '消防应急照明和疏散指示系统']

/** The picture of a system; '' for one that has none. */
export function systemPicture(name: string) {
  const at = pictured.indexOf(lights.includes(name) ? '应急照明和疏散指示系统' : name)
  return at < 0 ? '' : asset(`common/img/iot-facility/maintenance/ex${files[at]}.png`)
}

export interface RangeSystem {
  id: number
  label: string
  /** Part of every contract. */
  isFixed?: boolean
}
/** What a contract may cover. */
export const contractSystems: RangeSystem[] = [
  { id: 67, label: '火灾报警系统', isFixed: true },
  { id: 69, label: '消火栓系统', isFixed: true },
  { id: 87, label: '自动喷水灭火系统', isFixed: true },
  { id: 88, label: '气体灭火系统', isFixed: true },
  { id: 76, label: '防烟排烟系统', isFixed: true },
  { id: 74, label: '消防电梯' },
  { id: 90, label: '消防应急广播', isFixed: true },
  { id: 91, label: '消防应急照明和疏散指示系统' },
  { id: 93, label: '消防电源' },
  { id: 99, label: '电气火灾监控系统' },
  { id: 97, label: '消防给水' },
  { id: 85, label: '可燃气体探测报警系统' },
  { id: 101, label: '防火分隔设施', isFixed: true },
  { id: 80, label: '动火离人系统' },
  { id: 103, label: '消防水炮灭火系统' },
  { id: 82, label: '厨房设备灭火装置' },
]
