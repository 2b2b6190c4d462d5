/*
 * Turns the codes of a store record into texts and colours, and decides which records call for a
 * visit. `deviceStatus` may hold several codes split by commas, while `expectionType` holds a
 * single one with its own table. The tab matters too: the colours by device status apply to model
 * B under `all`, and visits to `closing` alone. `holds` builds the tests that compare codes as
 * strings, so numbers work as well.
 */
import type { CloseStoreRecord } from '@/api/service/close-store-monitor'
import { codeText } from '@/utils/text'

export const storeTabs = { opening: '11', closing: '0', device: '1', all: '2' } as const

/** The monitors of the newer model have their own status codes, and their alarms need photos. */
export const isModelB = ({ devTypeName }: Pick<CloseStoreRecord, 'devTypeName'>) => devTypeName === '闭店监测设备B'

const [blue, green, red, grey] = ['#2082de', '#1a947b', '#d66f62', '#7f7f7f']
const statuses: Record<string, [text: string, colour: string] | undefined> = {
  0: ['未初始化', blue], 1: ['初始化中', blue], 2: ['初始化完成待确认', blue], 3: ['初始化完成', green], 4: ['设备故障', red],
  5: ['设备离线', grey], 7: ['电流超限异常报警', red], 8: ['电流回归异常报警', red], 9: ['突变电流异常报警', red], 10: ['设备正常', green],
  11: ['闭店异常用电', red], 12: ['设备低电量', red], 13: ['24小时回路断电', red], 14: ['开店商户未上电', red],
}
/**
 * Codes without an entry are left out, so '3,99' gives one tag; the others keep their order.
 */
export const closeStoreStatusTags = ({ deviceStatus }: CloseStoreRecord): [text: string, colour: string][] =>
  codeText(deviceStatus).split(',').flatMap(code => (statuses[code] ? [statuses[code]] : []))

/**
 * These numbers are not those of `statuses`: 10 is a loop without power here, but a normal device
 * there.
 */
const exceptionTypes: Record<string, string | undefined> = {
  0: '闭店异常用电', 1: '电量过低', 4: '设备故障', 5: '设备离线', 6: '其他', 7: '电流超限报警', 8: '电流回归异常报警',
  9: '突变电流异常报警', 10: '24小时回路断电', 11: '开店商户未上电',
}
export const exceptionTypeText = ({ expectionType = '' }: CloseStoreRecord) => exceptionTypes[expectionType] ?? ''
/**
 * `merchantState` is asked only if the business status has no text. Testing the text and not the
 * raw code matters, as a numeric 0 is falsy but '0' is not.
 */
export const businessText = ({ businessStatus, merchantState }: CloseStoreRecord) =>
  ({ 1: '营业中', 0: '闭店', 2: '闭店中' } as Record<string, string | undefined>)[
    codeText(businessStatus) || codeText(merchantState)
  ]

/**
 * 0 is a real code, so a plain truth test would lose it.
 */
const isSet = (code: unknown) => code !== undefined && code !== null && code !== ''
const holds = (codes: string[]) => (code: unknown) => codes.includes(String(code))
const isCurrentAlarm = holds(['7', '8', '9'])

/** The colour of a record's card. */
export function closeStoreRecordColour(record: CloseStoreRecord, tab: string): string {
  const { deviceStatus, expectionType, deviceStatusFora, electricalStatus, faultStatus, alarmStatus, loopType } = record
  const isOn = holds(['1'])
  // The order is the rank: offline, then a current alarm, then still being set up. '5,7' is
  // therefore grey and '3,8' red.
  if (isModelB(record) && tab === storeTabs.all) {
    const codes = codeText(deviceStatus).split(',')
    if (codes.includes('5')) return '#7f7f7f'
    if (codes.some(isCurrentAlarm)) return '#E54B40'
    return codes.some(holds(['1', '2'])) ? '#2082de' : '#23A489'
  }
  // A type that is set decides alone; the flags below it are read only for records without one.
  if (isSet(expectionType)) {
    const code = String(expectionType)
    return code === '5' ? '#7f7f7f' : code === '10' ? '#A661FF' : holds(['0', '7', '8', '9', '11'])(code) ? '#E54B40'
      : holds(['1', '2'])(code) ? '#2082de' : '#23A489'
  }
  // From here the first flag that is on wins, so a loop outranks an alarm, and an alarm outranks a
  // fault.
  if (isOn(loopType)) return '#A661FF'
  if (isOn(alarmStatus) || holds(['11', '14'])(deviceStatus)) return '#E54B40'
  if (isOn(faultStatus)) return '#E5961A'
  if (isOn(electricalStatus)) return '#2082de'
  return isOn(deviceStatusFora) ? '#7f7f7f' : '#23A489'
}

export const closeStoreStatusLabel = (record: CloseStoreRecord, tab: string) =>
  (tab === storeTabs.closing && isModelB(record) && isCurrentAlarm(record.expectionType) ? '报警类型' : '状态')

/** Kitchens and anchor stores with power on after closing. */
export const hasRunTime = ({ expectionType, typeName = '' }: CloseStoreRecord) =>
  String(expectionType) === '0' && /餐饮|主力/.test(typeName)
/** Somebody has to go there and prove it. */
export const closeStoreRunPointApplies = (record: CloseStoreRecord, tab: string) =>
  tab === storeTabs.closing && ((isModelB(record) && isCurrentAlarm(record.expectionType)) || hasRunTime(record))

export function formatRunTime(seconds?: number | string): string {
  if (!isSet(seconds)) return '-'
  const all = Number(seconds)
  // 7260 seconds give 2, 1 and 0, shown as 2时1分. Hours are not capped at a day.
  const parts: [number, string][] = [[Math.floor(all / 3600), '时'], [Math.floor(all / 60) % 60, '分'], [all % 60, '秒']]
  return parts.filter(([value]) => value).map(([value, unit]) => `${value}${unit}`).join('')
}
