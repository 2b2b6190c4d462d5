import { expect, test } from 'vitest'
import { openPage, type QueryInput } from '@/runtime'
import { find, openApp, reply, see } from './app'

// What servers leave out, or write as a number where others write a text.
const facility = 'pages/subsystem/iot-facility'
const building = { id: '170001', name: '云澜广场购物中心' }
const bare = {
  id: '1', buildName: null, buildingName: null, createTime: null, pointCode: null, pointDesc: null, reportTime: null,
}
const done = (data: unknown) => ({ code: 200, success: true, data })
const table = (tableData: unknown) => ({ code: 200, data: { tableData, pageParam: { totalRows: 1 } } })
const pages: [what: string, page: string, query: QueryInput, request: string, answer: object, shown: string[]][] = [
  ['a suspected fire without a time', `${facility}/realFire/index`, {}, 'recentRealFireAlarm', done([bare]), ['首次报警时间:']],
  [
    'an alarm without a point', `${facility}/fire-alarm/index`, building, 'getFireTreatmentWindow',
    table([{ ...bare, infoType: 0, fireType: null }]), ['火警', '误报火警'],
  ],
  [
    'alarms that come as nothing', `${facility}/fire-alarm/index`, building, 'getFireTreatmentWindow', table(null),
    ['暂无数据'],
  ],
  [
    'a pressure drop by number', `${facility}/water/index`, building, 'waterProcessedList',
    table([{ ...bare, exceptionType: 7, overTime: null }]), ['管网降压', '真实跑水'],
  ],
  [
    'times that are not limited', `${facility}/maintenance/index`, {}, 'getTimeLimit', done({ planLink: null }), ['每月总时长-'],
  ],
  [
    'a check without a plaza',
    'pages/subsystem/bms-performance/hidden-danger-manage/security-check/components/AllCheckList', { parentId: '1' },
    'allCheckPlanList', done({ data: [{ id: '1', checkPlanName: '月度检查', plazaName: null }] }), ['月度检查'],
  ],
  [
    'a shop without a name', 'pages/subsystem/bms-performance/decoration/acceptance/index', {}, 'queryCheckMerchant',
    done({ data: [{ merchantId: '1', merchantName: null }] }), ['-', '已经到底了'],
  ],
  [
    'a region without a name',
    'pages/subsystem/bms-performance/hidden-danger-manage/security-check/components/AllCheckRegion', {}, 'allCheckPlan',
    done([{ unit: '1', unitName: null, doingNum: 3 }]), ['进行中：', '3'],
  ],
]

test.each(pages)('%s is shown as what it is', async (_, page, query, request, answer, shown) => {
  await openApp('', { as: 'manager' })
  reply(request, answer)
  await openPage(page as 'pages/subsystem/iot-facility/realFire/index', query)
  for (const text of shown) await see(text)
  const wrong = ['undefined', 'null', 'NaN', 'Invalid Date', '[]', String(new Date().getFullYear()), '页面出错了', '未能显示']
  expect(wrong.filter(text => find(text))).toEqual([])
})
