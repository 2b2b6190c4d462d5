/*
 * Generates alarms for each plaza and turns a stored alarm into the record that is shown.
 * Temperature alarms are built from the points that are too warm or too cold at present, the
 * others from a fixed list; all are sorted by time, the latest first. Expiry and duration are not
 * stored but worked out against the clock at each conversion.
 */
import dayjs from 'dayjs'
import { pointsNow } from './energy.ts'
import { plazas, unitById } from './organisation.ts'
import { newId, table } from './store.ts'

export interface Alarm {
  keyId: string
  plazaId: string
  /** The category and the type within it. */
  alarmType: string
  childType: string
  /** 1 to be repaired, 2 repaired; after a week the former counts as expired. */
  state: '1' | '2'
  warningTimeFrom: string
  warningTimeTo: string
  redPos: string
  isOut: boolean
}

export const alarmCategories = [
  { name: '温度异常报警', value: '0', children: [{ label: '高温报警', value: '1' }, { label: '低温报警', value: '2' }] },
  { name: '能耗异常报警', value: '1', children: [{ label: '分项超计划', value: '1' }, { label: '夜间用电异常', value: '2' }] },
  { name: '数据质量报警', value: '2', children: [{ label: '表计离线', value: '1' }, { label: '数据跳变', value: '2' }] },
]

const others: [alarmType: string, childType: string, redPos: string][] = [
  ['1', '1', '夜景照明本月用电已超过计划进度'], ['1', '2', '地下停车场02:00至05:00用电高于平日30%'],
  ['2', '1', '屋顶花园入口温度传感器无数据'], ['2', '2', '2#低压总表读数跳变，请核对倍率'],
]
const format = 'YYYY-MM-DD HH:mm:ss'

/** The first plaza has had many today, whatever the hour. */
export const alarms = table<Alarm>(() => plazas().flatMap((plaza, at) => {
  // Statuses 5 and 6 drop out, and with them the broken point whose reading is 'NaN'. Yellow
  // points keep their status in every plaza, so the list is not empty and the modulo below has a
  // divisor.
  const warm = pointsNow([plaza]).filter(({ alarmStatus }) => alarmStatus < 5)
  const now = dayjs()
  const sinceMidnight = now.diff(now.startOf('day'), 'second')
  const today = at ? 3 : 45
  // At 09:00 the 45 alarms of the first plaza lie 12 minutes apart, back to 00:12. The 24 older
  // ones lie 17 hours apart, from 11 to 402 hours ago.
  const times = [
    ...Array.from({ length: today }, (_, index) => now.subtract((sinceMidnight * index) / today, 'second')),
    ...Array.from({ length: 24 }, (_, index) => now.subtract(11 + index * 17, 'hour')),
  ]
  const ofPoints = times.map((time, index): Alarm => {
    const { location, realTempValue } = warm[index % warm.length]!
    const isHot = Number(realTempValue) > 20
    // Only the older alarms can be repaired. They began at least 11 hours ago, so an end 35 +
    // index minutes later has already passed.
    const isRepaired = index >= today && index % 3 === 0
    return {
      keyId: newId(), plazaId: plaza.id, alarmType: '0', childType: isHot ? '1' : '2', state: isRepaired ? '2' : '1',
      warningTimeFrom: time.format(format),
      warningTimeTo: isRepaired ? time.add(35 + index, 'minute').format(format) : '', isOut: index % 5 === 0,
      redPos: `${location} ${realTempValue}℃，${isHot ? '温度过高' : '温度过低'}`,
    }
  })
  return [...ofPoints, ...others.map(([alarmType, childType, redPos], index): Alarm => ({
    keyId: newId(), plazaId: plaza.id, alarmType, childType, state: '1', redPos, isOut: false,
    warningTimeFrom: now.subtract((sinceMidnight * index) / 4, 'second').format(format), warningTimeTo: '',
  }))]
}).sort((a, b) => b.warningTimeFrom.localeCompare(a.warningTimeFrom)))

/** Who looks at several plazas reads in which of them it is. */
export function alarmRecord({ childType: _, plazaId, state, ...alarm }: Alarm, ofMany = false) {
  // Whole days count: after 164 hours the difference is 6 and the state stays '1', after 181 hours
  // it is 7 and an open alarm becomes '3'.
  const isExpired = state === '1' && dayjs().diff(alarm.warningTimeFrom.replace(' ', 'T'), 'day') >= 7
  // An open alarm is measured up to now, so its duration grows from one reading to the next.
  const end = alarm.warningTimeTo ? dayjs(alarm.warningTimeTo.replace(' ', 'T')) : dayjs()
  return {
    ...alarm, redPos: ofMany ? `${unitById(plazaId)!.name} ${alarm.redPos}` : alarm.redPos,
    alarmStatus: isExpired ? '3' : state,
    duration: end.diff(alarm.warningTimeFrom.replace(' ', 'T'), 'minute'),
  }
}
