import { describe, expect, test } from 'vitest'
import {
  breakNetwork, find, openApp, reply, requests, see, seeNot, signInAs, tap, type, until,
} from '../../../../../tests/app'
import { changesOf } from '@demo/archive'
import { devicesOf } from '@demo/ledger-devices'
import { plazas } from '@demo/organisation'
import { goBack, openPage, pageStack, switchTab } from '@/runtime'

const root = 'pages/subsystem/bms-construction'
const at = (end: string) => until(() => pageStack().at(-1)!.route.endsWith(end), `${end} is on top`)

async function decide(subject: string, verdict: '批准' | '驳回') {
  await signInAs('manager')
  await switchTab('pages/main-platform/tabBar/pended')
  await tap(subject)
  await see('调改信息')
  await tap(verdict)
  await seeNot(verdict)
}
async function choose(field: string, option: string) {
  await tap(field)
  await tap(option)
  await tap('完成')
  await seeNot('完成')
}
async function start(why: string) {
  await tap('下一步')
  await type('申请说明', why)
  await tap('发起流程')
  await tap('确认')
  await see('流程已启动')
}

describe('the roads through the ledgers', { timeout: 150_000 }, () => {
  test('two new alarm points are approved together; what the network broke is saved once', async () => {
    await openApp(`${root}/deviceAlarm/index`, { as: 'worker' })
    await tap('调改记录')
    await tap('新增调改')
    await tap('点位新增')
    for (const [name, code] of [['中庭新增一', ' 001 '], ['中庭新增二', '002']] as const) {
      await tap('新增点位')
      await tap('请输入点位编号')
      await see('请先输入主机号、回路号和点位号')
      await choose('所属楼座', '云澜广场购物中心')
      await choose('所属楼层', 'F1')
      await choose('点位类型', '点型感烟探测器')
      await type('点位名称', name)
      await type('主机号', '1')
      await type('回路号', '9')
      await type('点位号', code)
      if (code === '002') {
        breakNetwork('alarmPointTemp/save')
        await tap('确认')
        await see('可能已经提交')
        // The phone's own key asks, too.
        await goBack(1, 'key')
        await see('您的数据没有保存，确定退出吗？')
        await tap('取消')
        reply('alarmPointTemp/save', () => undefined)
      }
      await tap('确认')
      await see('添加成功')
      await see(name)
      await at('deviceAlarm/edit/index')
    }
    expect(requests('pointAdjustment/genApply')).toHaveLength(1)
    expect(requests('alarmPointTemp/save').at(-1)!.body).toMatchObject({
      deviceType: '1', pointNumber: '1-9-002', spePoint: '0', type: 'point',
    })
    await start('  中庭增设  ')
    expect(requests('startPointAdjustmentProcess')[0]!.body).toMatchObject({ desc: '中庭增设' })
    await see('待审批')
    await tap('新增调改')
    await tap('点位删除')
    await see('当前有待审核和未开始的调改')

    await decide('云澜广场点位调改', '批准')
    await openPage(`${root}/deviceAlarm/index`)
    await type('请输入名称或编号查询', '中庭新增')
    await see('中庭新增一')
    await see('F1 | 点型感烟探测器 | 1-9-002')
    expect(changesOf('170001', '1').map(({ pointDesc }) => pointDesc)).toContain('中庭新增一')
  })

  test('a device is corrected in one adjustment, refused, corrected again and approved', async () => {
    await openApp(`${root}/deviceManager/index`, { as: 'worker' })
    await type('请输入名称或编号查询', '冷源1-1#冷冻水泵')
    await tap('冷冻水泵 | 170001AB2-CCCP-0001 | --')
    await tap('编辑')
    await type('请输入设备名称', '一号冷冻泵')
    await tap('保存')
    await see('1. 一号冷冻泵')
    await goBack(1, 'bar')
    await type('请输入设备名称', '1号冷冻泵')
    void goBack(1, 'bar')
    await tap('留下')
    await tap('保存')
    await see('1. 1号冷冻泵')
    expect(find('2. ')).toBeUndefined()
    expect(requests('equipmentPointTemp/saveBatchByPointId')).toHaveLength(1)
    await start('铭牌更换')
    await at('deviceManager/index')

    await decide('云澜广场设备调改', '驳回')
    await signInAs('worker')
    await openPage(`${root}/deviceManager/changeRecord/index`)
    await tap('点位列表', { first: true })
    await tap('编辑')
    await type('请输入设备名称', '东侧冷冻泵')
    await tap('保存')
    await see('1. 东侧冷冻泵')
    await at('deviceManager/edit/index')
    await start('名称已更正')
    await at('changeRecord/index')

    await decide('云澜广场设备调改', '批准')
    await openPage(`${root}/deviceManager/index`)
    await type('请输入名称或编号查询', 'CCCP-0001')
    await see('东侧冷冻泵')
  })

  test('one of two devices without a number is removed, found by the filter page', async () => {
    const barriers = () => devicesOf(plazas()[0]!.id).filter(({ classCode }) => classCode === 'GMBG')
      .map(({ name }) => name)
    await openApp(`${root}/deviceManager/changeRecord/index`, { as: 'worker' })
    expect(barriers()).toHaveLength(4)
    await tap('新增调改')
    await tap('点位删除')
    await tap('选择点位')
    await tap('更多')
    await choose('所属系统', '运营系统')
    await choose('所属子系统', '停车管理')
    await choose('设备类型', '出入口道闸')
    await tap('保存')
    await tap('4#出入口道闸')
    await tap('确认(1)')
    await see('1. 4#出入口道闸')
    expect(requests('saveBatchByPointId')[0]!.body).toMatchObject({ ids: [expect.any(String)] })
    await start('已拆除')
    await decide('云澜广场设备调改', '批准')
    expect(barriers()).toEqual(['1#出入口道闸', '2#出入口道闸', '3#出入口道闸'])
  })

  test('the list of devices is found again as it was left, but not for another plaza', async () => {
    await openApp(`${root}/index/index`, { as: 'admin' })
    await tap('全部应用')
    await tap('设备信息')
    await choose('数据筛选', '缺少设备编号')
    await tap('3#出入口道闸')
    await see('停车管理')
    await goBack(1, 'bar')
    await see('4#出入口道闸')
    // The phone's key leaves it for a while, the arrow for good.
    await goBack(1, 'key')
    await at('index/index')
    const asked = requests('getEquipmentPage').length
    await tap('设备信息')
    await see('4#出入口道闸')
    expect(requests('getEquipmentPage')).toHaveLength(asked)
    await goBack(1, 'key')
    await tap('首页')
    await tap('云澜广场')
    await type('请输入你想要搜索的关键字', '星汇')
    await tap('搜索')
    await tap('确认选择')
    await tap('全部应用')
    await tap('设备信息')
    await see('运营系统')
    expect(find('4#出入口道闸')).toBeUndefined()
  })
})
