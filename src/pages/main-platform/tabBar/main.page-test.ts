import { afterEach, expect, test, vi } from 'vitest'
import { modules } from '@demo/modules'
import { grant } from '@demo/rights'
import { type ModuleEntry, readSelection } from '@/catalogue/modules'
import { goBack, openPage, pageStack, phone, relaunch, storage, switchTab } from '@/runtime'
import { readToken } from '@/utils'
import { hasMenuAuth } from '@/utils/permissions'
import { breakNetwork, delay, find, openApp, reply, requests, see, seeNot, tap, until } from '../../../../tests/app'

const main = 'pages/main-platform/tabBar/main'
const opened = (route: string) =>
  until(() => pageStack().at(-1)?.route === route && pageStack().at(-1), `${route} opens`)
const success = (data: unknown) => ({ code: 200, success: true, data })
const picture = JSON.stringify([{ fileId: '7', fileName: '海报.png' }])
const selected = () => readSelection().map(({ MODULE_NAME_ }) => MODULE_NAME_)
/** The next start of the app, on the same phone. */
const restart = () => relaunch(main)
afterEach(() => void vi.restoreAllMocks())
async function showAgain() {
  await switchTab('pages/main-platform/tabBar/mine')
  await switchTab(main)
}

test('the selection begins with the default modules and follows the catalogue', async () => {
  await openApp('', { as: 'manager' })
  await see('安全微课堂')
  expect(selected()).toEqual(['隐患填报', '隐患管理', '消息中心', '安全微课堂'])
  expect(storage.get('NVY_ISSELECTLIST_1'))
    .toEqual(modules.filter(({ IS_DEFAULT_ }) => IS_DEFAULT_ === 'true').map(({ ID_ }) => ID_))

  modules[1]!.MODULE_NAME_ = '隐患台账'
  modules.splice(0, 1) // no longer listed: stays as it was stored
  await showAgain()
  await see('隐患台账')
  expect(selected()).toEqual(['隐患填报', '隐患台账', '消息中心', '安全微课堂'])

  breakNetwork('function_module_scheme_list/getData')
  await restart()
  await see('隐患台账')
})

test('of more than eight modules eight lie in one long row; without any the card says so', async () => {
  await openApp('', { as: 'manager' })
  await see('安全微课堂')
  const many = Array.from({ length: 9 }, (_, index): ModuleEntry => ({
    ...modules[0]!, ID_: String(index), MODULE_NAME_: `模块${index}`,
  }))
  reply('function_module_scheme_list/getData', success({ data: many }))
  storage.remove('NVY_TABSTITLE_1')
  await restart()
  await see('模块7')
  expect(find('模块8')).toBeUndefined()
  expect(new Set(many.slice(0, 8).map(({ MODULE_NAME_ }) => find(MODULE_NAME_)!.getBoundingClientRect().top)).size)
    .toBe(1)

  storage.remove('NVY_TABSTITLE_1')
  breakNetwork('function_module_scheme_list/getData')
  await restart()
  await see('加载失败，点击重试')
  reply('function_module_scheme_list/getData', success({ data: [] }))
  await tap('加载失败，点击重试')
  await see('点击右上角查看更多,进行添加应用')
})

test('a module opens with its right only; codes that did not arrive are asked for again', async () => {
  await openApp('', { as: 'manager' })
  Object.assign(modules[0]!, { PERMISSION_KEY_: 'nobody' })
  Object.assign(modules[1]!, { PERMISSION_KEY_: '4711' })
  grant(['nobody', '4711'], 'manager')
  await until(() => hasMenuAuth('dangerManager'), 'the codes are stored')
  breakNetwork('getMenuByCurrUser')
  const asked = requests('getMenuByCurrUser').length
  await restart()
  await until(() => requests('getMenuByCurrUser').length > asked, 'the codes are asked for')
  expect(hasMenuAuth('dangerManager')).toBe(true)
  reply('getMenuByCurrUser', success([4711]))
  await showAgain()
  await until(() => hasMenuAuth('4711') && !hasMenuAuth('dangerManager'), 'the codes arrive')

  await tap('隐患填报')
  await see('您当前没有该访问权限,请联系管理员进行授权')
  await tap('我知道了')
  await tap('隐患管理')
  await opened('pages/subsystem/bms-performance/danger-filling/danger-manager/danger-manager')
  await goBack()
  await tap('安全微课堂')
  const { query } = await opened('pages/main-platform/module/webview/index')
  expect(query).toMatchObject({ title: 'Norvane', url: expect.stringMatching(/^http.*course\.html$/) as string })
})

test('whoever taps before his rights have come waits for them, also if those of yesterday lack one', async () => {
  await openApp('', { as: 'manager' })
  await until(() => hasMenuAuth('dangerManager'), 'the codes are stored')
  storage.set('COMMON_AUTH', ['dangerFill'])
  breakNetwork('getMenuByCurrUser')
  await restart()
  await tap('隐患管理')
  await see('加载失败，请检查网络后重试')
  const arrive = delay('getMenuByCurrUser')
  await tap('隐患管理')
  expect([find('您当前没有该访问权限'), pageStack().length]).toEqual([undefined, 1])
  arrive()
  await opened('pages/subsystem/bms-performance/danger-filling/danger-manager/danger-manager')
})

test('sub-systems are pages, other apps or web pages that know the user', async () => {
  await openApp('', { as: 'manager' })
  const app = { icon: '', filePath: '/static/common/img/empty.svg' }
  reply('getAvailableList', success([
    { ...app, applicationType: '1', outsideChain: 'nowhere', packageName: '广场' },
    { ...app, applicationType: '2', outsideChain: 'https://train.example/?from=app', packageName: '培训' },
    { ...app, applicationType: '3', outsideChain: 'parking', packageId: 'com.example.parking', packageName: '停车' },
  ]))
  await restart()
  await tap('广场')
  await see('页面不存在')
  await tap('停车')
  await see('当前设备未安装"停车"APP')
  const openOther = vi.spyOn(phone, 'openApp').mockRejectedValue(new Error('gone'))
  vi.spyOn(phone, 'isInstalled').mockResolvedValue(true)
  await tap('停车')
  await see('正在打开应用')
  await see('非常抱歉，应用打开失败!')
  expect(openOther).toBeCalledWith({ packageId: 'com.example.parking', scheme: 'parking' })
  await seeNot('正在打开应用')

  await tap('培训')
  const { query } = await opened('pages/main-platform/module/webview/indexNoNav')
  expect(query.url).toBe(`https://train.example/?from=app&token=${readToken()}`)
  expect(location.href).not.toContain('token')
})

test('a pop-up shows at each start or once on a phone, and never without a picture', async () => {
  await openApp('', { as: 'manager' })
  const asked = () => requests('popManage/getOnline').length
  const start = async (popup: object | null) => {
    const before = asked()
    reply('popManage/getOnline', success(popup))
    await restart()
    await until(() => asked() > before, 'the pop-up is asked for')
    await new Promise(resolve => setTimeout(resolve, 100))
    return Boolean(find('关闭'))
  }
  const once = { id: '1', frequency: 'one', type: 'picture', picture }
  expect(await start({ ...once, picture: '' })).toBe(false)
  vi.spyOn(Image.prototype, 'decode').mockResolvedValue(undefined).mockRejectedValueOnce(new DOMException())
  expect(await start(once)).toBe(false)
  expect(await start(once)).toBe(true)
  await openPage('pages/main-platform/module/notice/list')
  await goBack()
  await seeNot('关闭')
  expect(await start(once)).toBe(false)
  expect(await start({ ...once, frequency: 'every' })).toBe(true)
  await goBack(1, 'key')
  await seeNot('关闭')
  expect(await start({ ...once, frequency: 'every' })).toBe(true)
  expect(storage.get('COMMON_ALERT')).toEqual(['1'])
})

test('the question about running in the background comes once, and before any pop-up', async () => {
  await openApp('', { as: 'manager' })
  vi.spyOn(phone.permissions, 'isSparedBatterySaving').mockReturnValue(false)
  reply('popManage/getOnline', success({ id: '1', frequency: 'every', type: 'picture', picture }))
  const asked = requests('popManage/getOnline').length
  await restart()
  await tap('取消')
  await until(() => storage.get('POWERMANAGER_FLAG') === 'ISOPEN', 'the answer is kept')
  expect(requests('popManage/getOnline')).toHaveLength(asked)
  await restart()
  await see('关闭')
  expect(pageStack()).toHaveLength(1)
})

test('the start keeps what other pages read and registers the phone; nothing new is said plainly', async () => {
  await openApp('', { as: 'manager' })
  breakNetwork('getNVYNoticePageInfo')
  reply('getUnreadCount', success(0))
  reply('portalTask/getOpenTime', success(null))
  await restart()
  await see('公告加载失败，点击重试')
  reply('getNVYNoticePageInfo', success({ records: [], total: 0 }))
  await tap('公告加载失败，点击重试')
  await see('暂无发表的公告')
  expect(find('安监公告')).toBeUndefined()
  expect(find('消息')!.textContent).toBe('')
  await until(() => storage.get<object[]>('NVY_CROSS_SYS_MENU')[0], 'the routes are stored')
  expect(storage.get('$open-close-time')).toEqual({ openTime: '', bizCloseTime: '' })
  expect(requests('saveUserDevice').at(-1)!.body).toMatchObject({ org: '云澜广场', deviceId: phone.system().deviceId })
  expect(['首页', '待办', '服务', '我的'].every(name => find(name))).toBe(true)
})
