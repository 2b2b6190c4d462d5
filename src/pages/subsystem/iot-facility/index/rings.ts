import type { FaultFigures, UnitEntry } from '@/api/service/fire-static'

/** A rate as a ring, with what it is made of. */
export interface Ring {
  label: string
  percent: number | string
  lines: [name: string, value: number | string][]
  /** What is filled is bad. */
  isBad?: boolean
}

export const alarmRing = ({ percent = '0', qr, ys, zd }: UnitEntry): Ring => ({
  label: '处置及时率', percent, lines: [['真实火警', qr || 0], ['疑似火警', ys || 0], ['自动火警', zd || 0]],
})
/** Two requests name the same figures apart. */
export const faultRing = ({ percent = '0', ...figures }: Partial<FaultFigures>): Ring => {
  const { faultCount, buildingCount, falutTotal, buildHasTotal } = figures
  const [overdue, plazas] = faultCount === undefined ? [falutTotal, buildHasTotal] : [faultCount, buildingCount]
  return { label: '故障率', percent, isBad: true, lines: [['超时故障', overdue || 0], ['涉及广场', plazas || 0]] }
}
export const maintenanceRing = ({ wbNormalRate = 0, wbNormalCount = 0, wbOverTimeCount = 0 }: UnitEntry): Ring => ({
  label: '维保合格率', percent: wbNormalRate,
  lines: [['维保正常', `${wbNormalCount}个`], ['维保超时', `${wbOverTimeCount}个`]],
})

const [blue, grey] = ['#428bfe', '#e0e0e0']
export const ringOption = ({ percent, isBad }: Pick<Ring, 'percent' | 'isBad'>) => ({
  series: [{
    type: 'gauge', startAngle: 90, endAngle: -270, radius: '100%', center: ['50%', '50%'], silent: true,
    pointer: { show: false }, axisTick: { show: false }, splitLine: { show: false }, axisLabel: { show: false },
    title: { show: false }, detail: { show: false },
    axisLine: { lineStyle: { width: 8, color: [[1, isBad ? blue : grey]] } },
    progress: {
      show: true, width: 8, roundCap: true, itemStyle: { color: isBad ? grey : blue, opacity: Number(percent) ? 1 : 0 },
    },
    data: [{ value: Number(percent) || 0 }],
  }],
})
