import type { FaultFigures, UnitEntry } from '@/api/service/fire-static'
import { gaugeOption } from '@/components/chart-view/gauge-option'

/** A rate as a ring, with what it is made of; what has not arrived is no 0. */
export interface Ring {
  label: string
  percent?: number | string
  lines: [name: string, value: number | string][]
  /** What is filled is bad. */
  isBad?: boolean
}

const ringOf = (label: string, figures: { percent?: string } | undefined, counts: [string, number | undefined][]) => ({
  label, percent: figures && (figures.percent ?? '0'),
  lines: counts.map(([name, count]): Ring['lines'][number] => [name, figures ? count || 0 : '-']),
})
export const alarmRing = (figures?: UnitEntry): Ring =>
  ringOf('处置及时率', figures, [['真实火警', figures?.qr], ['疑似火警', figures?.ys], ['自动火警', figures?.zd]])
/** Two requests name the same figures apart. */
export const faultRing = (figures?: Partial<FaultFigures>): Ring => {
  const { faultCount, buildingCount, falutTotal, buildHasTotal } = figures ?? {}
  const [overdue, plazas] = faultCount === undefined ? [falutTotal, buildHasTotal] : [faultCount, buildingCount]
  return { ...ringOf('故障率', figures, [['超时故障', overdue], ['涉及广场', plazas]]), isBad: true }
}
export const maintenanceRing = ({ wbNormalRate = 0, wbNormalCount = 0, wbOverTimeCount = 0 }: UnitEntry): Ring => ({
  label: '维保合格率', percent: wbNormalRate,
  lines: [['维保正常', `${wbNormalCount}个`], ['维保超时', `${wbOverTimeCount}个`]],
})

const [blue, grey] = ['#428bfe', '#e0e0e0']
export const ringOption = ({ percent, isBad }: Pick<Ring, 'percent' | 'isBad'>) =>
  gaugeOption(Number(percent) || 0, { width: 5, colour: isBad ? grey : blue, track: isBad ? blue : grey })
