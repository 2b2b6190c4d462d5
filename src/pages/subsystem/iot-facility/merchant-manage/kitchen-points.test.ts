/*
 * Checks how the signals of a kitchen point are read as words, answers and tips, and how the
 * result of a check travels into a registration. The functions are called directly with just the
 * fields that matter to a case, so no page is opened.
 */
import { expect, test } from 'vitest'
import type { KitchenPoint } from '@/api/service/kitchen-monitor'
import { hostBody, channelOf, emptyHost, kitchenCheckGrid } from './host-form'
import {
  kitchenDetectorText, kitchenLinkFaultKind, kitchenOutageAnswer, kitchenStatusText, kitchenTipIndex,
} from './kitchen-points'

const point = (fields: Partial<KitchenPoint>) => ({ hostType: '1', ...fields }) as KitchenPoint

// The columns are the name, the fields, the tab and the expected text. In the known families a
// signal of 0 is the alarm. The older device with a fault reads as normal because only codes with
// WX have their fault fields read.
test.each<[string, Partial<KitchenPoint>, string, string]>([
  ['an alarm', { devTypeCode: 'RQZJ', rqAlarmSignal: '0' }, '0', '报警'],
  ['an alarm among the exceptions', { devTypeCode: 'RQZJ', rqAlarmSignal: '0' }, '1', '正常'],
  ['a mute device', { devTypeCode: 'WXRQZJ', rqFaultState: '0', rqFaultText: '通讯故障', rqAlarmSignal: '0' }, '0', '通讯故障'],
  ['an older device with a fault', { devTypeCode: 'RQZJ', rqFaultState: '0', rqFaultText: '断电故障' }, '2', '正常'],
  ['a fault without words', { devTypeCode: 'WXCZM', czmFaultState: '0' }, '2', ''],
  ['another type', { devTypeCode: 'X', alarmStatus: '1' }, '2', '报警'],
])('%s reads so', (_, fields, tab, text) => expect(kitchenStatusText(point(fields), tab)).toBe(text))

test('power, detectors and what to do follow from the wiring', () => {
  // One flag is a string and the other a number, since both forms must count as joined.
  const wired = { devTypeCode: 'WXDHLRMK', dhlrJoinSignal: '0', dhJoinSignalOne: '1', lrJoinSignalTwo: 1 }
  // The first point has detectors, so `outageStatus` 51 decides and its outage signal of 0 is
  // passed over. A point without a type has no answer, while an unknown type counts as cut off.
  expect([
    kitchenOutageAnswer(point({ ...wired, outageStatus: '51', dhlrOutageSignal: 0 })), kitchenOutageAnswer(point({})),
    kitchenOutageAnswer(point({ devTypeCode: 'X' })),
    kitchenOutageAnswer(point({ devTypeCode: 'CZM', czmOutageSignal: '1' })),
  ]).toEqual(['否', '', '是', '否'])
  expect(kitchenDetectorText(point({ ...wired, dhDetectionSignalOne: '0', lrDetectionSignalTwo: '1' })))
    .toEqual({ fireOn: '①：动作', personAway: '②：正常' })
  // The joined fire detector signals neither 0 nor 1, so only that side is mute: kind 'dh', tip
  // 13.
  const broken = point({
    ...wired, dhDetectionSignalOne: '', lrDetectionSignalTwo: '1', dhlrFaultState: 0, dhlrFaultText: '链路故障',
  })
  expect([kitchenLinkFaultKind(broken), kitchenTipIndex(broken, 'status', '2'), kitchenTipIndex(broken, 'test', '2')])
    .toEqual(['dh', 13, 0])
})

test('only confirmed channels are registered, and nothing that the check has found', () => {
  const record = {
    hostId: 'H', hostType: 2, czmJoinSignal: 1, rqAlarmJoinSignal: 0, dhlrJoinSignal: 0, dhJoinSignalOne: 1,
  }
  expect(kitchenCheckGrid([record]).map(({ name, result }) => name + result))
    .toEqual(['B版设备-通道1', '厨自灭已接入', '燃气未接入', '动火离人已接入(内部)'])
  // A channel starts unconfirmed, so only the second of the two below may reach the list.
  const channel = channelOf(record)
  const body = hostBody(
    { ...emptyHost(), hostId: 'H', floor: '3', expiredTime: '2027-01-02' },
    [channel, { ...channel, isConfirmed: true }],
    { buildingId: 'b', buildingName: 'B', userId: 'u', userName: 'U' },
  )
  expect(body).toMatchObject({ hostId: 'H', expiredTime: '2027-01-02 23:59:59', fromMark: '0', hostType: '0' })
  expect(body.list).toHaveLength(1)
  expect(body.list[0]).toMatchObject({ hostId: 'H', hostType: '2', special: '1', dhlrDesc: '2', czmDesc: '1' })
  // This looks at the top level alone; the channels in the list do carry their join flags.
  expect(Object.keys(body).filter(key => key.includes('JoinSignal'))).toEqual([])
})
