/*
 * Walks through the check of a shop's training as a worker does, from the list of staff to the
 * danger that is handed back to the security check. Most tests tap through the app on a simulated
 * phone and read either the screen or the bodies of the requests sent; one table calls `dangerOf`
 * directly. A test that replaces a reply does so before the step that asks for it. The order of
 * the taps matters in several places, since people and photos are put in an order of their own.
 */
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { checkDangers } from '@demo/security-checks'
import { find, openApp, reply, requests, see, seeNot, tap, type, until } from '../../../../../tests/app'
import type { TrainEmployee } from '@/api/service/train'
import { events, goBack, openPage, pageStack } from '@/runtime'
import { simulated, useSimulatedPhone } from '@/runtime/phone/simulated'
import { dangerOf, emptyIssue } from '../issue'

const page = 'pages/subsystem/bms-train/shop-check/shop-check'
const plaza = { projectId: 'PG_1601000000000000101', projectName: '云澜广场' }
const shop = { merchantId: '1900000000000000000', merchantName: '鲜渔小馆' }
const at = (name: string) => until(() => pageStack().at(-1)!.route.endsWith(`/${name}`), `${name} is open`)
const bodies = (path: string) => requests(path).map(({ body }) => body)
const openShopCheck = (given: object) => openPage(page, { params: JSON.stringify(given) })

useSimulatedPhone()
beforeEach(() => openApp('', { as: 'worker' }))

test('what a shop lacks comes back into the check as a danger, with photos that its progress shows', async () => {
  await openPage('pages/subsystem/bms-performance/hidden-danger-manage/security-check/my-check')
  await tap('执行中')
  await tap('云澜广场月度安全大检查')
  await at('check-list')
  await tap('商铺')
  await at('check-info')
  await tap('选择位置')
  await at('select-position')
  await tap('鲜渔小馆 餐饮后厨(F1-020)')
  await see('F1/鲜渔小馆 餐饮后厨(F1-020)')
  await tap('更多')
  await tap('店铺检查')
  await at('shop-check')
  await see('王小雨')
  // The first page goes out with a `totalPage` of 0, as no reply has named one yet.
  expect(bodies('ShopUserPage')[0]).toEqual({
    pageNo: 1, pageSize: 10, totalPage: 0, params: { ...plaza, ...shop, fullName: '' },
  })

  await tap('商户检查')
  await tap('鲜渔小馆', { within: '实操合格' })
  await at('shop-check-detail')
  await tap('核查问题')
  await tap('照片不合格')
  await tap('确认')
  // People are checked before kinds of photos, so with both lacking this refusal comes first and
  // the one for the photos only once somebody is chosen.
  await see('请选择人员！')
  await seeNot('请选择人员！')
  await tap('请选择')
  await tap('张悦(商户员工)')
  await tap('王小雨(劳务人员)')
  await tap('确认选择')
  await tap('确认')
  await see('请选择头像或者实操！')
  await seeNot('请选择头像或者实操！')
  await tap('灭火器')
  await until(() => find('相关照片')?.closest('section')?.querySelectorAll('img').length === 2, 'both photos join')
  await tap('确认')

  await at('check-info')
  // The two were tapped the other way round; the sentence names them as they stand in the list.
  const words = '鲜渔小馆，照片-“灭火器实操”不合格，共2人，王小雨、张悦。'
  expect((await see('隐患描述') as HTMLTextAreaElement).value).toBe(words)
  const box = await until(() => [...document.querySelectorAll<HTMLElement>('[role=checkbox]')]
    .find(element => element.checkVisibility()), 'the contents are listed')
  box.click()
  await tap('选择分类', { first: true })
  await tap('消防安全/报警系统/烟感探测器被包裹')
  await tap('提交并继续')
  await until(() => checkDangers.some(({ riskDescribe }) => riskDescribe === words), 'the danger is saved')
  const { riskImages } = checkDangers.find(({ riskDescribe }) => riskDescribe === words)!
  // One photo is recorded by a bare id and the other by its full address. Both have to be saved as
  // they came and still be drawn in the progress below.
  const store = `${location.origin}/obs/train/`
  expect(JSON.parse(riskImages!)).toEqual([
    { fileId: `device-extingUrl-1-${shop.merchantId}`, fileName: '灭火器实操照片' },
    { fileId: `${store}device-extingUrl-3-${shop.merchantId}`, fileName: '灭火器实操照片' },
  ])

  await tap('部位进度')
  await at('check-schedule')
  await see(words)
  // `naturalWidth` is above 0 only once a picture has really been decoded, so a broken image does
  // not count.
  const drawn = () => [...document.querySelectorAll('img')].filter(({ src, naturalWidth }) =>
    src.includes('device-extingUrl') && naturalWidth > 0)
  await until(() => drawn().length === 2, 'both are shown as photos')
})

test('who has no reservation is opened by his code alone', async () => {
  await openShopCheck({ ...plaza, ...shop })
  // The row is stopped by the check in `open` of `useEmployees`: a message appears and the list
  // stays. The scan below goes to the record without that check, for the same employee.
  await tap('李建军')
  await see('该员工未进行实操预约！')
  await at('shop-check')
  const scan = async (text: string) => {
    await tap('扫描员工二维码')
    await see('Norvane全扫码')
    // The code is given only after the scanner shows, and the record opens from its text alone.
    simulated.code = { text, format: 'qr_code' }
    await at('my-practice-detail')
  }
  await scan(`${shop.merchantId}-2`)
  await see('李建军')
  await see('该员工未进行实操预约')
  await goBack()
  await scan('no employee')
  await see('没有该员工的培训记录')
})

test('the photos of an issue follow whom and what it names', async () => {
  let handed: unknown
  const hear = (danger: unknown) => void (handed = danger)
  events.on('update-riskDescribeAndImages', hear)
  // Without this the listener would outlive the test and hear the dangers of others.
  onTestFinished(() => events.off('update-riskDescribeAndImages', hear))
  await openShopCheck({ ...plaza, ...shop })
  await see('王磊')
  let arrive = () => {}
  // Holds back the practice records until `arrive` is called, so that the test can act while they
  // are on their way. The one whose id ends in "-1" fails at once instead.
  const late = new Promise<void>(resolve => (arrive = resolve))
  const photos = JSON.stringify({ type: 'file', hoseUrl: 'device-hose', extingUrl: 'device-exting' })
  reply('ByuserId', ({ body }) => {
    const { userId } = body as { userId: string }
    if (userId.endsWith('-1')) return Response.json({ code: 500, success: false, message: '稍后再试' })
    return late.then(() => Response.json({ code: 200, success: true, data: { practicalReserve: { photos } } }))
  })

  await tap('核查问题')
  await tap('照片不合格')
  // The hose is ticked before the portrait, and the sentence at the end keeps that order. The
  // photos do not: portraits come from the list at once, the hose only with the late record.
  await tap('消防软管')
  await tap('头像')
  await tap('请选择')
  for (const name of ['王磊(商户员工)', '王小雨(劳务人员)', '李建军(临时人员)']) await tap(name)
  await tap('确认选择')
  // This record is still on its way. When it arrives, its owner is no longer among the people of
  // the issue, so its hose photo must not join.
  await tap('移除李建军')
  const shown = () => [...document.querySelectorAll<HTMLElement>('section')]
    .findLast(section => section.textContent.includes('相关照片'))!
    .querySelectorAll('button[aria-label="删除"]').length
  await until(() => shown() === 2, 'only portraits are there at first')
  expect(find('稍后再试'), 'nobody is told of photos that do not come').toBeUndefined()
  await tap('删除', { within: '相关照片' })
  await until(() => shown() === 1, 'one portrait is left out')

  await tap('确认')
  // The pause gives the confirmation time to go wrong; checked at once, nothing would have been
  // handed over in either case.
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(handed, 'it waits for the photos').toBeUndefined()
  arrive()
  // The failed record is asked for once more on confirming, fails again, and is then named in the
  // question.
  await see('王小雨的实操照片未能加载，不带这些照片继续吗？')
  await tap('继续')
  await until(() => handed, 'the danger is handed over')
  const id = `${shop.merchantId}-0`
  // The removed portrait stays out although its owner is still in the sentence. For issues of kind
  // "3" each photo also has an `id`: the bare kind for a portrait, kind and user id together for a
  // practice photo.
  expect(handed).toEqual({
    riskDescribe: '鲜渔小馆，照片-“消防软管实操”不合格，照片-“人员头像”不合格，共2人，王磊、王小雨。',
    images: [
      { fileId: `portrait-0-${shop.merchantId}`, fileName: '王磊(商户员工)', id: 'touxiang' },
      { fileId: 'device-hose', fileName: '消防软管实操照片', id: `hoseUrl${id}` },
    ],
  })
  expect(pageStack().some(({ route }) => route === page)).toBe(false)
})

const types = [{ value: '1', text: '商户员工' }, { value: '2', text: '劳务人员' }]
const people = [{ id: '7', userName: '王磊' }] as TrainEmployee[]
// Refusals and sentences are compared alike. The names "、 ，" fall into three blank parts and leave
// nobody, whereas "李 倩" keeps its inner space and counts as one of three. The types are ticked as
// 2, 1 but named in the order of the options.
test.each([
  ['1', {}, '请选择员工类型！'], ['1', { types: ['1'], names: '、 ，' }, '请填写人员姓名！'],
  ['1', { types: ['2', '1'], names: '王磊、李 倩\n张浩' },
    '店，人员未录入“商户员工”类型，“劳务人员”类型，共3人，王磊、李 倩、张浩。'],
  ['2', {}, '请选择人员！'], ['2', { people }, '请上传照片！'],
  ['2', { people, photos: [{ fileId: '1', fileName: 'a.jpg' }] }, '店，类型录入错误1人，王磊。'],
  ['3', { people }, '请选择头像或者实操！'], ['3', { people, photoKinds: ['potcoverUrl'] }, '请上传照片！'],
])('an issue of kind %s with %j says: %s', (kind, given, text) => {
  // Gives the sentence or, if the issue is refused, the message of the refusal.
  const say = () => {
    try {
      return dangerOf({ ...emptyIssue(kind), ...given }, '店', types).riskDescribe
    } catch (reason) {
      return (reason as Error).message
    }
  }
  expect(say()).toBe(text)
})

test('another shop is chosen by its initials, and its staff come with the next search', async () => {
  await openShopCheck({ ...plaza, ...shop })
  await see('王小雨')
  await until(() => bodies('ReserveCount').length, 'the figures are asked for')
  // The figures are asked for with the query of the page of staff that has just arrived, without
  // its page numbers.
  expect(bodies('ReserveCount')[0]).toEqual({ ...plaza, ...shop, fullName: '' })
  const before = bodies('ShopUserPage').length
  await tap('筛选')
  await tap('鲜渔小馆', { within: '重置' })
  await at('merchant-list')
  await see('布衣裁缝')
  // The capital in the middle shows that case does not matter for initials.
  await type('请输入关键字或简拼搜索', 'lJh')
  await seeNot('布衣裁缝')
  await tap('老街火锅')
  await at('shop-check')
  await see('老街火锅')
  // Choosing a shop only changes the filter; the request waits until the filters are confirmed.
  expect(bodies('ShopUserPage').length).toBe(before)
  await tap('确定')
  await see('云澜广场 - 老街火锅')
  await see('核查问题')

  await tap('筛选')
  await tap('清除商户')
  await tap('确定')
  await until(() => bodies('ShopUserPage').at(-1)!, 'the whole plaza is searched')
  // An issue belongs to one shop, so with the whole plaza searched there is no button to raise
  // one.
  await seeNot('核查问题')
})

test('without a plaza nothing is searched, and the page says so', async () => {
  await openShopCheck({})
  await see('请选择广场后再查询')
  await tap('筛选')
  await tap('商户')
  await at('shop-check')
  // Both searches and the choice of a merchant stop at `hasPlaza`, so neither a request nor the
  // merchant list may follow.
  expect([requests('merchant/page'), requests('ShopUserPage')]).toEqual([[], []])
})
