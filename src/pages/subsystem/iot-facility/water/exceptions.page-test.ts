import { expect, test } from 'vitest'
import { busyTexts, goBack, pageStack } from '@/runtime'
import { holdFiles, openApp, photo, requests, see, seeNot, tap, type, until } from '../../../../../tests/app'

const query = { id: '170001', name: '云澜广场购物中心' }
const area = 'pages/subsystem/iot-facility'
const bodies = () => requests('exceptionHandle').map(({ body }) => body as Record<string, unknown>)
const pause = () => new Promise(resolve => setTimeout(resolve, 1500)) // no slip of the thumb

test('an exception that is handled leaves the pending ones, and the building counts one less', async () => {
  const chooser = `${area}/building-screening/building-screening`
  await openApp(chooser, { as: 'manager', query: { type: 'water' } })
  const pending = () => Number(/购物中心\s+今日待处理异常\s*(\d+)/.exec(document.body.innerText)?.[1])
  const count = await until(pending, 'the exceptions are counted')
  await tap('云澜广场购物中心')
  await see('水压过低')
  await tap('立即处理', { within: 'SY-001' })
  await type('请输入处理内容', '已补压')
  await tap('确定')
  await see('立即处理成功')
  expect(bodies()).toEqual([{ id: expect.any(String), module: '0', method: '0', handlingInfo: '已补压' }])
  const first = () => document.querySelector<HTMLElement>('[data-route$="water/index"] article')?.innerText ?? ''
  await until(() => /^管网降压[^]*真实跑水\s*$/.test(first()), 'the next one is to be proved')
  await tap('已处理')
  await tap('SY-001')
  await see('处理单位-云澜广场')
  await see('已补压')
  await goBack(2)
  await until(() => pending() === count - 1, 'one less is counted')
})

test('a pressure drop is proved by photos, and by a video where water runs', async () => {
  await openApp(`${area}/water/index`, { as: 'manager', query })
  await tap('管网降压')
  await see('上报异常：管网降压')
  await tap('真实跑水')
  await tap('确定')
  await see('处理失败，请上传图片！')
  // The last free place is filled first.
  for (const name of ['a.jpg', 'b.jpg']) {
    holdFiles(await photo(name))
    await tap('添加图片')
    await tap('从相册选择照片')
    await see('上传成功')
    await seeNot('上传成功')
  }
  holdFiles(new File(['film'], 'c.mp4', { type: 'video/mp4' }))
  await tap('添加视频')
  await tap('从相册选择视频')
  await seeNot('添加视频')
  await tap('确定')
  await until(() => pageStack().at(-1)!.route.endsWith('water/index'), 'the page closes')
  const [{ picUrls, ...body }] = bodies() as [Record<string, string>]
  expect(body).toMatchObject({ module: '0', method: '0', handleResult: '真实跑水', handlingInfo: '' })
  expect((JSON.parse(picUrls!) as { url: { fileName: string } }[]).map(({ url }) => url.fileName))
    .toEqual(['b.jpg', 'a.jpg', 'c.mp4'])
})

test('what was typed about one pump stays with it, and is not left unasked', async () => {
  await openApp(`${area}/water-pump/index`, { as: 'manager', query })
  const pumps = await until(() => {
    const names = [...new Set(document.body.innerText.match(/SB-\d+/g))]
    return names.length > 1 && names
  }, 'there are several')
  const typed = async (pump: string) => {
    await tap('立即处理', { within: pump })
    return ((await see('请输入处理内容')) as HTMLTextAreaElement).value
  }
  await typed(pumps[0]!)
  await type('请输入处理内容', '已复位')
  await tap('关闭')
  expect(await typed(pumps[1]!)).toBe('')
  await tap('关闭')
  history.back()
  await tap('留下')
  expect(await typed(pumps[0]!)).toBe('已复位')
  await tap('关闭')
  await tap('暂不处理', { within: pumps[0]! })
  await type('请输入原因', '等配件')
  await tap('关闭')
  await tap('仍然离开')
  await tap('暂不处理', { within: pumps[0]! })
  expect((await see('请输入原因') as HTMLTextAreaElement).value, 'each postponement begins anew').toBe('')
  await tap('关闭')
  await typed(pumps[0]!)
  await tap('确定')
  await see('立即处理成功')
  await until(() => !busyTexts.size, 'it is settled')
  history.back()
  await until(() => pageStack().length === 1, 'the page closes unasked')
})

test('a pump is postponed and stays; handled a second time it is refused, and the dialog closes empty', async () => {
  await openApp(`${area}/water-pump/index`, { as: 'manager', query })
  await tap('暂不处理', { within: 'SB-001' })
  await tap('请选择暂不处理的时间')
  document.querySelectorAll<HTMLElement>('.van-picker-column')[0]!.querySelectorAll<HTMLElement>('li')[1]!.click()
  document.querySelectorAll<HTMLElement>('.van-picker-column')[1]!.querySelectorAll<HTMLElement>('li')[2]!.click()
  await new Promise(resolve => setTimeout(resolve, 400)) // the wheels come to rest
  await tap('确定')
  await see('01天02时')
  await tap('确定')
  await see('暂不处理成功')
  expect(bodies()[0]).toMatchObject({ module: '1', method: '1', day: 1, hour: 2, reason: '' })
  await until(() => document.body.innerText.includes('暂不处理\n'), 'it is marked')

  await tap('SB-001')
  for (const told of ['立即处理成功', '该异常已处理，请勿重复操作']) {
    await tap('立即处理')
    await type('请输入处理内容', '复位')
    await tap('确定')
    await see(told)
    await pause()
  }
  expect(bodies()).toHaveLength(3)
})
