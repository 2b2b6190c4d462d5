import { userEvent } from 'vitest/browser'
import { expect, test } from 'vitest'
import { modules } from '@demo/modules'
import { readSelection } from '@/catalogue/modules'
import { goBack } from '@/runtime'
import { breakNetwork, find, openApp, see, tap, until } from '../../../../../tests/app'

const page = 'pages/main-platform/module/manager/addModule'
const selected = () => readSelection().map(({ MODULE_NAME_ }) => MODULE_NAME_)
const defaults = ['隐患填报', '隐患管理', '消息中心', '安全微课堂']

test('a module joins the selection, leaves it, and the home tab follows', async () => {
  await openApp(page, { as: 'manager' })
  await until(() => selected().length === 4, 'the defaults are there')
  await tap('履职系统')
  await tap('添加')
  const added = selected().at(-1)!
  expect(selected()).toEqual([...defaults, added])
  expect(find('已默认')).toBeDefined()
  await goBack()
  await see(added)

  await openApp(page, { as: 'manager' })
  modules.push(...[1, 2, 3, 4, 5].map(number => ({
    ...modules[2]!, ID_: `more${number}`, MODULE_NAME_: `更多${number}`, BELONG_APPLICATION_: 'stopcar',
  })))
  await goBack()
  await tap('查看更多')
  await tap('停车系统')
  for (let count = 4; count < 8; count++) {
    await tap('添加')
    await until(() => selected().length === count + 1, 'one more is selected')
  }
  await tap('添加')
  await see('您最多可收藏8个模块')
  await tap('移除')
  await until(() => selected().length === 7, 'there is room again')
})

test('modules are dragged into order, which lasts', async () => {
  await openApp(page, { as: 'manager' })
  await see('移动安全微课堂')
  await userEvent.dragAndDrop(find('移动隐患填报')!, find('移动消息中心')!)
  const order = ['隐患管理', '消息中心', '隐患填报', '安全微课堂']
  await until(() => selected().join() === order.join(), 'the order is stored')
  breakNetwork('function_module_scheme_list/getData')
  await goBack()
  await tap('查看更多')
  await see('移动安全微课堂')
  expect(selected()).toEqual(order)
})
