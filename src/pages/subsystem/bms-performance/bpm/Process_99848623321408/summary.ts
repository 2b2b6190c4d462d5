import dayjs from 'dayjs'
import type { MonthlySummary, Ratio } from '@/api/service/risk-monthly-report'

/** The size of a change and its direction, from "-12.50%" and the like; no number is no change. */
export function parseRatio(ratio?: Ratio) {
  const digits = String(ratio || '').trim().replace(/%$/, '')
  const isFall = digits.startsWith('-')
  const size = Number.parseFloat(isFall ? digits.slice(1) : digits) || 0
  return { size, signed: isFall ? 0 - size : size }
}

export interface SummaryCard {
  title: string
  /** "-" while nobody knows it. */
  value: number | '-'
  unit: string
  background: string
  colour: string
  change: string
  changeColour: string
  icon?: string
}

const [red, green, neutral] = ['rgba(233, 100, 102, 1)', 'rgba(58, 194, 149, 1)', 'rgba(51, 51, 51, 1)']
const blue = ['rgba(21, 112, 255, 0.08)', 'rgba(85, 112, 241, 1)'] as const

type CountKey = 'fillCount' | 'rectifyCount' | 'majorCount' | 'redCount' | 'averageCount' | 'ratio'
type RatioKey = 'fillRatio' | 'rectifyRatio' | 'majorRatio' | 'redRatio' | 'averageRatio' | 'qoqRatio'
interface Kind {
  title: string
  value: CountKey
  ratio: RatioKey
  unit?: string
  background: string
  colour: string
  /** More of it is good news. */
  isGood?: boolean
}

const kinds: Kind[] = [
  { title: '本月填报总数', value: 'fillCount', ratio: 'fillRatio', background: blue[0], colour: blue[1] },
  {
    title: '本月整改总数', value: 'rectifyCount', ratio: 'rectifyRatio', background: 'rgba(59, 219, 207, 0.08)',
    colour: 'rgba(6, 199, 184, 1)', isGood: true,
  },
  {
    title: '重大安全隐患', value: 'majorCount', ratio: 'majorRatio', background: 'rgba(255, 248, 236, 1)',
    colour: 'rgba(254, 133, 17, 1)',
  },
  {
    title: '隐患整改-红灯', value: 'redCount', ratio: 'redRatio', background: 'rgba(249, 60, 0, 0.05)',
    colour: 'rgba(233, 100, 102, 1)',
  },
  {
    title: '本月平均整改效率', value: 'averageCount', ratio: 'averageRatio', unit: '天', background: blue[0], colour: blue[1],
  },
  {
    title: '整改完成率', value: 'ratio', ratio: 'qoqRatio', unit: '%', background: 'rgba(59, 219, 207, 0.08)',
    colour: blue[1],
  },
]

/** Until all replies are in (`isWhole`), what the summary doesn't name isn't none, but unknown. */
export const summaryCards = (summary: MonthlySummary, isWhole = true): SummaryCard[] =>
  kinds.map(({ title, value, ratio, unit = '项', isGood = false, ...look }) => {
    const { size, signed } = parseRatio(summary[ratio])
    const isRate = value === 'ratio'
    const isKnown = isWhole || value in summary
    const card = {
      ...look, unit: isKnown ? unit : '', title: isRate ? `${title}-${summary.year || dayjs().year()}年` : title,
      value: !isKnown ? '-' as const : isRate ? parseRatio(summary.ratio).size : Number(summary[value] || 0),
    }
    if (!isKnown || !(isWhole || ratio in summary)) return { ...card, change: '-', changeColour: neutral }
    if (size) return {
      ...card, change: `环比${signed > 0 ? '上升' : '下降'}${size}%`, icon: signed > 0 ? 'arrow-up' : 'arrow-down',
      changeColour: signed > 0 === isGood ? green : red,
    }
    // As many red lights as the month before are no reason to be pleased.
    return value === 'redCount' && !card.value
      ? { ...card, change: '全部按时处理', icon: 'passed', changeColour: green }
      : { ...card, change: '环比持平', icon: 'minus', changeColour: neutral }
  })
