import type {
  ReportDocument, ReportItem, ReportTotals,
} from '@/api/service/energy-report'
import { withChanges } from '@/utils/changes'

interface Kind {
  title: string
  /** The report's name goes up to this, and the title ends so. */
  upTo: string
  ending: string
  word: string
  source: string
}
export const kinds: Record<number, Kind | undefined> = {
  0: { title: '月度报表', upTo: '月', ending: '月', word: '月', source: '手动录入' },
  1: { title: '季度报表', upTo: '季度', ending: '季度', word: '季度', source: '季度汇总' },
  2: { title: '年度报表', upTo: '年', ending: '', word: '年度', source: '年度汇总' },
}
export const statuses: Record<string, { name: string; colour: string } | undefined> = {
  0: { name: '未填报', colour: '#FE8511' }, 1: { name: '未提交', colour: '#276EF4' },
  2: { name: '审核中', colour: '#000000' }, 3: { name: '已驳回', colour: '#EA5757' },
  4: { name: '已完成', colour: '#3AC295' },
}

/** The report's period, as its name says it. */
export function titleOf(type: number, name = '') {
  const { title, upTo, ending } = kinds[type]!
  return `${title}-${name.split(upTo)[0]}${ending}`
}

const tenths = (value?: number | null) => Math.round((value ?? 0) * 10) / 10
export const readItem = (item: ReportItem) => ({
  name: item.itemName, real: Math.abs(tenths(item.realEnergyData)), same: tenths(item.sameRatio),
  ring: tenths(item.ringRatio), control: Math.abs(tenths(item.controlData)),
  share: Math.abs(tenths(item.energyRatioControl)),
})

// ---- the summary ------------------------------------------------------------------------------------------------

export interface Piece {
  text: string
  colour?: string
}
const red = '#EA5757', green = '#3AC295'
const number = (value?: number | null) => (value ?? 0).toFixed(2)
const size = (value?: number | null) => number(Math.abs(value ?? 0))
const verdict = (isBad: boolean, bad: string, good: string): Piece =>
  (isBad ? { text: bad, colour: red } : { text: good, colour: green })

/** What lies between a value and its former one, from the change in per cent. */
const changeOf = (value: number | null | undefined, ratio: number) =>
  (ratio > -100 ? (value ?? 0) - (value ?? 0) / (1 + ratio / 100) : 0)

/** Four points about the public areas, each in pieces of text. */
export function summaryOf(type: number, { summary, energyGw }: ReportDocument): Piece[][] {
  const { word } = kinds[type]!
  const figures = summary ?? {}
  const item = energyGw?.itemEnergy?.find(({ itemName }) => itemName === '大商业公区')
  const { ring = 0 } = item ? readItem(item) : {}
  const share = Math.abs(item?.energyRatioControl ?? 0)
  const isAbove = (value: number | null | undefined, limit = 0) => (value ?? 0) > limit
  const points: (string | Piece)[][] = [
    [
      `①本${word}管控值 ${number(figures.publicGW)}kWh，本${word}实际能耗${number(figures.publicEnergy)}kWh，`,
      verdict(isAbove(figures.lowerThanGW), '高于', '低于'), ' 管控值，同比',
      verdict((figures.syncUp ?? 0) >= 0, '上升', '下降'), `${size(figures.syncUp)}kWh(${size(item?.sameRatio)}%)，环比`,
      verdict(ring > 0, '上升', '下降'), `${size(changeOf(item?.realEnergyData, ring))}kWh(${size(ring)}%)。`,
    ],
    [
      `②本${word}单平米能耗${number(figures.publicSingle)}kWh/㎡，`,
      verdict(isAbove(figures.microclimateZone), '大于', '低于'), `同微气候区${size(figures.microclimateZone)} %；`,
    ],
    [
      `③累计管控值${number(figures.publicCumulativeGw)}kWh，累计实际能耗${number(figures.publicCumulativeEnergy)}kWh，`,
      '实际占管控比为', verdict(share > 100, number(share), number(share)), '%。',
    ],
    [
      `④本${word}总支不平衡率 ${size(figures.totalBranchRatio)}%，`,
      verdict(isAbove(figures.totalBranchRatio, 5), '不合格', '合格'), '。',
    ],
  ]
  return points.map(pieces => pieces.map(piece => (typeof piece === 'string' ? { text: piece } : piece)))
}

// ---- what the user enters ---------------------------------------------------------------------------------------

/** Only what was loaded, imported or typed: the rest of the document stays as the server has it. */
export interface Entries {
  elecTotal: ReportTotals
  waterTotal: ReportTotals
  monthSummary?: string | null
}
export const noEntries = (): Entries => ({ elecTotal: {}, waterTotal: {} })
export const entriesOf = ({ elecTotal, waterTotal, energyGw }: ReportDocument): Entries => ({
  elecTotal: { ...elecTotal }, waterTotal: { ...waterTotal }, monthSummary: energyGw?.monthSummary,
})

export const entriesWithChanges = (now: Entries, before: Entries, after: Entries): Entries => ({
  ...withChanges(now, before, after), elecTotal: withChanges(now.elecTotal, before.elecTotal, after.elecTotal),
  waterTotal: withChanges(now.waterTotal, before.waterTotal, after.waterTotal),
})

export const isAmount = (value: unknown) => Number(value) >= 0
/** Something was typed that is none. */
export const hasWrongAmount = ({ elecTotal, waterTotal }: Entries) =>
  [elecTotal, waterTotal].some(({ total, totalCost }) => ![total ?? '', totalCost ?? ''].every(isAmount))

/** A typed "0" is an entry, too; the number is what the server has before anybody has filled in. */
const isEntered = (value: ReportTotals['total']) =>
  Boolean(typeof value === 'string' ? value.trim() : value) && isAmount(value)
export const isComplete = (type: number, { elecTotal, waterTotal, monthSummary }: Entries) =>
  [elecTotal, waterTotal].every(({ total, totalCost }) => isEntered(total) && isEntered(totalCost))
  && Boolean(type || monthSummary?.trim())

/** The loaded document with the entries laid over it; it stays as it was. */
export function documentToSave(
  loaded: ReportDocument, { elecTotal, waterTotal, monthSummary }: Entries, remark?: string,
): ReportDocument {
  return {
    ...loaded, elecTotal: { ...loaded.elecTotal, ...elecTotal }, waterTotal: { ...loaded.waterTotal, ...waterTotal },
    energyGw: {
      ...loaded.energyGw, ...(monthSummary !== undefined && { monthSummary }), ...(remark !== undefined && { remark }),
    },
  }
}

export const unitPrice = ({ total, totalCost }: ReportTotals) =>
  (Number(total) && Number(totalCost) ? (Number(totalCost) / Number(total)).toFixed(2) : '0')

/** Throws why a file can't be attached. */
export function checkPicture(file: File) {
  const accepted = ['.png', 'jpeg', '.doc', '.pdf', '.jpg']
  if (!accepted.includes(file.name.slice(-4).toLowerCase())) throw '只能上传png、jpeg、doc、pdf格式的文件!'
  if (file.size / 1_048_576 >= 100) throw '文件限制在100M以内!'
  return file
}
