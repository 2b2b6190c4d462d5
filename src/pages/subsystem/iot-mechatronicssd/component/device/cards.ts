import type { DeviceType, OverviewModule, Path, StatisticsEntry } from '@/api/service/mechatronics'

export interface Card {
  /** As the overview of the plaza names it. */
  name: string
  /** What the pages below call the system. */
  systemName?: string
}
const cardsOf: Record<string, Card[] | undefined> = {
  device: [
    { name: '冷源' }, { name: '空调末端', systemName: '末端' }, { name: '排水' }, { name: '给水' }, { name: '配电监控' },
  ],
  safe: [
    { name: '视频监控' }, { name: '防盗报警', systemName: '防盗管理' }, { name: '门禁管理' }, { name: '电梯运行', systemName: '电梯' },
  ],
  quality: [{ name: '公共照明' }, { name: '夜景照明' }],
  operation: [{ name: '客流管理' }, { name: '停车管理', systemName: '停车' }],
}
/** One for each kind of system of a business unit. */
export const cardsFor = (type: string) => cardsOf[type] ?? []

// ---- where a card's figures come from ----------------------------------------------------------------------------

const numbered = (systemId = ''): Path => ['基础对象', '设备', systemId, '设备类型']
const paths: Record<string, ((systemId?: string) => Path) | undefined> = {
  空调末端组件: () => ['基础对象', '设备', '末端', '设备类型'],
  冷源系统组件: numbered,
  公共照明组件: () => ['基础对象', '品质', '公共照明', '回路', '子系统概览'],
  夜景照明组件: () => ['基础对象', '品质', '夜景照明', '回路', '子系统概览'],
  给水系统组件: numbered,
  排水系统组件: () => ['基础对象', '系统', '排水', '系统概览', '设备类型'],
  视频监控组件: () => ['基础对象', '系统', '视频监控', '系统概览', '设备类型'],
  电梯管理组件: () => ['基础对象', '系统', '电梯', '系统概览', '设备类型'],
  客流管理组件: () => ['基础对象', '系统', '客流管理', '客流统计'],
  配电监控组件: () => ['基础对象', '设备', '配电监控', '设备类型', '变压器'],
  防盗报警组件: () => ['基础对象', '系统', '防盗管理', '防盗控制台'],
  门禁管理组件: () => ['基础对象', '安全', '门禁管理', '设备类型', '门禁读卡器', '统计'],
  停车管理组件: () => ['基础对象', '系统', '停车', '车位统计'],
}
export const figuresPath = (className: string, systemId?: string) => paths[className]?.(systemId)
/** A plaza may have several systems of these classes, each with a card of its own. */
export const severalOf = (className: string) =>
  ({ 冷源系统组件: 'ACCC', 给水系统组件: 'WSDW' } as Record<string, string | undefined>)[className]

// ---- what they say -----------------------------------------------------------------------------------------------

export interface Figure {
  label: string
  text: string
}
const shown = (value: unknown) => String(value || 0)
/** A share may come with its sign. */
const share = (value: unknown) => shown(value).replace(/%?$/, '%')
const decimals = (value: unknown) => (Number.isNaN(Number(value)) ? shown(value) : Number(value).toFixed(2))
const list = <Row>(value: unknown): Row[] => (Array.isArray(value) ? (value as Row[]) : [])
const single = (entries: unknown): Figure[] =>
  list<StatisticsEntry>(entries).map(({ 名称: label, 数量: count }) => ({ label, text: shown(count) }))

/** Of a type's devices: all, and those that run or are online. */
function countsOf(module: OverviewModule, types: DeviceType[]): [running: number, all: number] {
  const entriesOf = (name: string) => types.find(type => type.名称 === name)?.统计 ?? []
  if (module.classCode === 'OCAM') {
    const counts = ['半球机', '球机', '枪机'].map(entriesOf).map(([all, offline]) =>
      [all, offline].map(entry => Number(entry?.数量 ?? 0)))
    return counts.reduce<[number, number]>(
      ([running, total], [all, offline]) => [running + all! - offline!, total + all!], [0, 0],
    )
  }
  const entries = entriesOf(module.className)
  const count = (...names: string[]) => entries.find(({ 名称: name }) => names.includes(name))?.数量 ?? undefined
  const all = count('总数') ?? 0
  if (module.className === '给水水箱') return [all, all]
  return [count('开启', '运行') ?? Math.max(0, all - (count('离线') ?? 0)), all]
}

type Read = (reply: unknown, modules: OverviewModule[]) => Figure[]
const reads: Record<string, Read | undefined> = {
  配电监控组件: reply => list<{ localName: string; lULoadRate?: number | null }>((reply as { 清单?: unknown } | null)?.清单)
    .map(({ localName, lULoadRate }) => ({ label: localName, text: share(lULoadRate) })),
  门禁管理组件: single,
  防盗报警组件: reply => single((reply as { 统计?: unknown } | null)?.统计),
  停车管理组件: reply => Object.entries((reply as Record<string, number | null> | null) ?? {}).map(([label, value]) =>
    ({ label, text: label === '车位负载率' ? decimals(value ?? 0) : shown(value) })),
  客流管理组件: (reply, modules) => modules.map(({ className, classCode }) =>
    ({ label: className, text: shown((reply as Record<string, unknown> | null)?.[classCode]) })),
}
const byType: Read = (reply, modules) => modules.map(module => {
  const [running, all] = countsOf(module, list(reply))
  return { label: module.className, text: `${running}/${all}` }
})
export const figuresOf = (className: string, reply: unknown, modules: OverviewModule[]) =>
  (reads[className] ?? byType)(reply, modules)
