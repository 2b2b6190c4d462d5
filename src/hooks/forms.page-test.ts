import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import {
  breakNetwork, delay, find, holdFiles, hurry, openApp, photo, reply, requests, see, seeNot, show, tap, type, until,
} from '../../tests/app'
import FieldList from '@/components/field-list/field-list.vue'
import FilterBar from '@/components/filter-bar/filter-bar.vue'
import NvImageUpload from '@/components/nv-image-upload/nv-image-upload.vue'
import { answerNo, busyTexts, busyWhile, goBack, openPage, phone, questions } from '@/runtime'
import type { Field, Model } from '@/utils/fields'
import type { MediaItem } from '@/utils/files'
import type { Option } from '@/utils/options'
import { changeField, fieldText } from './changeField'
import { openFile } from './openFile'
import { submit, useSteps } from './submit'
import { type Filters, useFilters } from './useFilters'
import { sheetForm, usePageForms } from './usePageForms'

beforeEach(() => openApp('', { as: 'worker' }))

test('nothing is sent that may lack a file of its own page, on its way or failed', async () => {
  let arrive = () => {}
  const wait = new Promise<void>(resolve => (arrive = resolve))
  reply('sysFile/upload', () => wait.then(() => undefined))
  show(NvImageUpload, { type: ['albumImage'] })
  holdFiles(await photo())
  await tap('添加图片')
  await see('上传中,请稍后...')
  await until(() => requests('sysFile/upload').length, 'the photo is on its way')

  await openPage('pages/main-platform/module/mine/about')
  expect(await submit('', () => Promise.resolve())).toBe(true)
  await goBack()
  const sent = submit('', () => Promise.resolve())
  breakNetwork('sysFile/upload')
  arrive()
  expect(await sent).toBe(false)
  await see('请再次提交')
  expect(await submit('', () => Promise.resolve())).toBe(true)

  holdFiles(await photo('b.jpg'))
  await tap('添加图片')
  await see('点击重试')
  expect(await submit('', () => Promise.resolve())).toBe(false)
  await see('有文件未上传成功，请点击重试或将其删除')

  // What waits for its turn has nothing to do with the files of the page that is open by then.
  await openPage('pages/main-platform/module/mine/about')
  let answer = () => {}
  const judged = [new Promise<void>(resolve => (answer = resolve)), Promise.resolve()]
    .map(reply => submit('', () => reply, { inTurn: true }))
  await goBack(1, 'app')
  answer()
  expect(await Promise.all(judged)).toEqual([true, true])
})

test('until what follows has ended a submission keeps the user from others, which would be second taps', async () => {
  let reload = () => {}
  const first = submit('提交中...', () => Promise.resolve(), {
    done: '好了', then: () => new Promise<void>(resolve => (reload = resolve)),
  })
  expect(await submit('', () => Promise.resolve())).toBe(false)
  await see('好了')
  expect([[...busyTexts.values()], await submit('', () => Promise.resolve())]).toEqual([[''], false])
  reload()
  expect([await first, busyTexts.size]).toEqual([true, 0])

  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const hangs = submit('', () => Promise.resolve(), { then: () => new Promise(() => {}) })
  await vi.advanceTimersByTimeAsync(10_000)
  vi.useRealTimers()
  expect(await hangs).toBe(true)
})

test('a form in a sheet goes once what follows has ended: nobody acts on what he has just changed', async () => {
  let reload = () => {}
  show(defineComponent(() => {
    const open = usePageForms()
    const after = () => new Promise<void>(resolve => (reload = resolve))
    const send = () => Promise.resolve()
    const make = () => Promise.resolve(sheetForm('备注', { text: '' }, [{ key: 'text', label: '内容' }], send, { after }))
    return () => h('button', { onClick: () => open('备注', make) }, '写备注')
  }))
  await tap('写备注')
  await tap('提交')
  await see('提交成功')
  expect([[...busyTexts.values()], Boolean(find('内容'))]).toEqual([[''], true])
  reload()
  await seeNot('内容')
  expect(busyTexts.size).toBe(0)
})

test('a form that begins anew at each opening asks before it closes half-filled, and is forgotten then', async () => {
  show(defineComponent(() => {
    const open = usePageForms()
    const make = () => Promise.resolve(
      sheetForm('退回', { text: '' }, [{ key: 'text', label: '说明' }], () => Promise.resolve()))
    return () => h('button', { onClick: () => open('退回', make, { anew: true }) }, '去退回')
  }))
  const field = () => find('说明') as HTMLInputElement | undefined
  await tap('去退回')
  await type('说明', '属于物业')
  await tap('取消')
  await tap('留下')
  expect(field()?.value).toBe('属于物业')
  expect(answerNo()).toBe(true)
  await tap('仍然离开')
  await until(() => !field(), 'the sheet closes')
  await tap('去退回')
  await see('说明')
  expect(field()?.value).toBe('')
  await tap('取消')
  await until(() => !field(), 'nothing is asked')
  expect([await goBack(), questions.length]).toEqual([true, 0])
})

test('a form in a sheet keeps its files with its text: closed and opened again, it goes on with them', async () => {
  const sent: string[] = []
  show(defineComponent(() => {
    const open = usePageForms()
    const make = () => Promise.resolve(sheetForm('整改', { files: [] as MediaItem[] }, [
      { key: 'files', label: '附件', kind: 'files' },
    ], ({ files }) => Promise.resolve(sent.push(files)), { after: () => {} }))
    return () => h('button', { onClick: () => open('整改', make) }, '去整改')
  }))
  const choose = async (name: string) => {
    holdFiles(new File(['x'], name))
    await tap('选择文件')
    await see(name)
  }
  const reopen = async () => {
    await tap('关闭')
    await tap('去整改')
  }
  await tap('去整改')
  const arrive = delay('sysFile/upload')
  await choose('一.pdf')
  await reopen()
  arrive()
  await until(() => !document.querySelector('.van-loading'), 'it has arrived')
  breakNetwork('sysFile/upload')
  await choose('二.pdf')
  await see('点击重试')
  await reopen()
  await tap('提交')
  await see('有文件未上传成功，请点击重试或将其删除')
  reply('sysFile/upload', () => undefined)
  await tap('点击重试')
  await tap('提交')
  await until(() => sent.length, 'it goes out')
  expect(sent[0]).toMatch(/一\.pdf.*二\.pdf/)
})

test('what is judged ahead of the network goes out in turn, and what comes after waits for it', async () => {
  const sent: string[] = []
  const send = (name: string, inTurn = false) => {
    let answer = () => {}
    const ended = submit('', () => new Promise<void>(resolve => {
      sent.push(name)
      answer = resolve
    }), { inTurn })
    return { ended, answer: () => answer() }
  }
  const first = send('first', true)
  await until(() => sent.length, 'it goes out')
  expect(busyTexts.size).toBe(0)
  const [second, next] = [send('second', true), send('next')]
  expect(busyTexts.size).toBe(1)
  first.answer()
  await until(() => sent.length === 2, 'the second follows')
  second.answer()
  await until(() => sent.length === 3, 'so does what waited for both')
  next.answer()
  expect([await next.ended, sent]).toEqual([true, ['first', 'second', 'next']])
})

test('the back key ends a wait for what only loads, and nothing follows; what is sent holds the user', async () => {
  const wait = () => busyWhile(() => new Promise(() => {}), '加载中')
  const waiting = wait()
  history.back()
  expect([await waiting.catch(reason => reason), busyTexts.size]).toEqual([{}, 0])
  await expect(busyWhile(() => { throw new Error('at once') })).rejects.toThrow('at once')
  expect(busyTexts.size).toBe(0)

  // Also what is loaded within it.
  let answer = () => {}
  const sent = submit('提交中...', async () => {
    await busyWhile(() => new Promise<void>(resolve => (answer = resolve)), '校验中')
  })
  await until(() => busyTexts.size === 2, 'both are shown')
  history.back()
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(busyTexts.size).toBe(2)
  answer()
  expect([await sent, busyTexts.size]).toEqual([true, 0])
})

test('who waits for an upload may go on without it: it arrives all the same', async () => {
  const arrive = delay('sysFile/upload')
  show(NvImageUpload, { type: ['albumImage'] })
  holdFiles(await photo())
  await tap('添加图片')
  await see('上传中,请稍后...')
  answerNo()
  await until(() => !busyTexts.size, 'he may go on')
  const send = vi.fn(() => Promise.resolve())
  const sent = submit('提交中...', send)
  await until(() => busyTexts.size === 2, 'it waits for the photo')
  answerNo()
  expect([await sent, busyTexts.size, send.mock.calls.length]).toEqual([false, 0, 0])
  arrive()
  await see('上传成功')
})

test('a photo that hangs holds up nothing once it has been taken out, and says nothing more', async () => {
  let fail = () => {}
  reply('sysFile/upload', () => new Promise<Response>((_, reject) => (fail = () => reject(new TypeError('stalled')))))
  show(NvImageUpload, { type: ['albumImage'] })
  holdFiles(await photo())
  await tap('添加图片')
  await see('上传中,请稍后...')
  answerNo()
  await tap('删除')
  expect(await submit('提交中...', () => Promise.resolve())).toBe(true)
  fail()
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(find('上传失败请重新尝试')).toBeUndefined()
})

test('nothing is sent without a photo that is refused while that of another field arrives', async () => {
  const arrive = delay('sysFile/upload')
  let refuse = () => {}
  const prepare = () => new Promise<never>((_, reject) => (refuse = () => reject(new Error('只能上传照片'))))
  show(defineComponent(() => () => [
    h(NvImageUpload, { type: ['albumImage'], addText: '全景' }),
    h(NvImageUpload, { type: ['albumImage'], addText: '近景', prepare }),
  ]))
  for (const text of ['全景', '近景']) {
    holdFiles(await photo())
    await tap(text)
    await until(() => busyTexts.size, 'it is on its way')
    answerNo()
  }
  const sent = submit('', () => Promise.resolve())
  refuse()
  await new Promise(resolve => setTimeout(resolve, 100))
  arrive()
  expect(await sent).toBe(false)
  await see('有文件未能添加，请确认后再提交')
})

test('a download that stalls ends by itself, and one that the user has left opens nothing', async () => {
  const open = vi.spyOn(phone, 'openDocument').mockResolvedValue(undefined)
  const body = () => new ReadableStream({ start: stream => stream.enqueue(new Uint8Array([1])) })
  vi.spyOn(window, 'fetch').mockImplementation((_, init) => {
    const { signal } = init!
    const stream = body()
    return Promise.resolve(new Response(new ReadableStream({ async start(out) {
      signal!.addEventListener('abort', () => out.error(signal!.reason))
      out.enqueue((await stream.getReader().read()).value)
    } })))
  })
  const file = { path: 'https://files.example/a.pdf', fileName: 'a.pdf' }
  const left = openFile(file, ['localOpen'])
  await until(() => busyTexts.size, 'it is on its way')
  history.back()
  await left
  hurry()
  await openFile(file, ['localOpen'])
  await see('文件下载失败 - 原因:长时间没有响应')
  expect([open.mock.calls.length, busyTexts.size]).toEqual([0, 0])
  vi.restoreAllMocks()
})

test('options that come late open nothing above another page', async () => {
  let answer = (_: Option[]) => {}
  const source = () => new Promise<Option[]>(resolve => (answer = resolve))
  const choose = () => changeField({ key: 'place', label: '位置', kind: 'choice', source }, {})
  const [first, options] = [choose(), [{ value: '1', text: '泵房' }]]
  await openPage('pages/main-platform/module/mine/about')
  answer(options)
  expect(await first).toBeUndefined()
  const second = choose()
  answer(options)
  await tap('泵房')
  expect(await second).toEqual({ place: '1' })
})

test('a step is taken again only when what it sends has changed, or never', async () => {
  const steps = useSteps()
  const sent: string[] = []
  const save = (text: string) => steps.step('save', async () => sent.push(text), { sends: { text } })
  const complete = (text: string) => steps.step('complete', async () => sent.push(text), { sends: text, once: true })
  await save('first')
  await save('first')
  await complete('task')
  await save('corrected')
  await complete('task again')
  expect([sent, steps.has('complete')]).toEqual([['first', 'task', 'corrected'], true])
})

test('choices keep earlier ticks and whole names, and a cleared filter takes along what hung on it', async () => {
  const shops: Field = {
    key: 'shops', textKey: 'names', label: '店铺', kind: 'choices',
    options: [{ value: 1, text: 'Zara, Home' }, { value: 2, text: '书店' }, { value: 3, text: '茶饮' }],
  }
  expect(fieldText(shops, { shops: '1', names: 'Zara, Home' })).toBe('Zara, Home')
  const record = ref<Model>({ shops: '1', names: 'Zara, Home' })
  const fields: Field[] = [{ key: 'floor', label: '楼层', clears: ['room'] }, { key: 'room', label: '房间' }]
  let filters!: Filters<{ floor: string; room: string }>
  show(defineComponent(() => {
    filters = useFilters(fields, { floor: '', room: '' })
    filters.apply({ floor: 'F1', room: '101' })
    const update = { 'onUpdate:modelValue': (value: object) => void (record.value = value as Model) }
    return () => [
      h(FieldList, { modelValue: record.value, fields: [shops], ...update }), h(FilterBar, { filters }),
    ]
  }))
  await tap('店铺')
  await tap('书店')
  await tap('确定(2)')
  await until(() => record.value.shops === '1,2', 'both are chosen')
  await tap('清除楼层')
  await seeNot('101')
  expect([filters.values.floor, filters.values.room, find('清除房间')]).toEqual(['', '', undefined])
})
