/*
 * Checks the colours, labels and run times that follow from a store record. The table pins which
 * sign wins when several are set; the tests after it cover the tabs, the store types and codes
 * that arrive as numbers.
 */
import { expect, test } from 'vitest'
import type { CloseStoreRecord } from '@/api/service/close-store-monitor'
import {
  businessText, closeStoreRecordColour, closeStoreRunPointApplies, closeStoreStatusLabel,
  closeStoreStatusTags, formatRunTime, storeTabs,
} from './close-store'

const modelB = { devTypeName: '闭店监测设备B' }
const { all, closing, device } = storeTabs

// '5,7' holds both offline and an alarm, and offline wins. In the third row `expectionType`
// decides before `alarmStatus` is read.
test.each<[string, Partial<CloseStoreRecord>, string, string]>([
  ['offline before alarms', { ...modelB, deviceStatus: '5,7' }, all, '#7f7f7f'],
  ['an alarm', { ...modelB, deviceStatus: '3,8' }, all, '#E54B40'],
  ['by its type', { expectionType: 5, alarmStatus: '1' }, device, '#7f7f7f'],
  ['alarm over fault', { faultStatus: '1', alarmStatus: '1' }, all, '#E54B40'],
  ['the loop over all', { alarmStatus: '1', loopType: '1' }, all, '#A661FF'], ['well', {}, all, '#23A489'],
])('%s', (_, record, tab, colour) => expect(closeStoreRecordColour(record as CloseStoreRecord, tab)).toBe(colour))

test('who has to go there, and how long it took', () => {
  const alarm = { ...modelB, expectionType: '8' } as CloseStoreRecord
  // 连锁餐饮 contains 餐饮 and so needs a visit; 零售 matches neither word.
  const kitchen = { expectionType: 0, typeName: '连锁餐饮' } as CloseStoreRecord
  expect([alarm, kitchen, { ...kitchen, typeName: '零售' }].map(record => closeStoreRunPointApplies(record, closing)))
    .toEqual([true, true, false])
  expect([closeStoreStatusLabel(alarm, closing), closeStoreStatusLabel(alarm, all)]).toEqual(['报警类型', '状态'])
  // 3725 is 3600 + 2 × 60 + 5. Parts that are zero are dropped, so '0' gives empty text, while a
  // missing value gives '-'.
  expect([undefined, '', 3725, 3600, '0'].map(formatRunTime)).toEqual(['-', '-', '1时2分5秒', '1时', ''])
})

test('codes also come as numbers', () => {
  const record = { ...modelB, deviceStatus: 3, businessStatus: 0 } as unknown as CloseStoreRecord
  const [[state] = []] = closeStoreStatusTags(record)
  expect([state, businessText(record), closeStoreRecordColour(record, all)]).toEqual(['初始化完成', '闭店', '#23A489'])
})
