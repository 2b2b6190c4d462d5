import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { breakNetwork, openApp, reply, see, show, until } from '../../tests/app'
import { get, post, postJson } from '@/api/http'
import { busyTexts, dialogs, goBack, onPageUpdate, openPage, questions } from '@/runtime'
import { deliver } from './delivery'
import { useUnsaved } from './leaving'
import { explain, submit, useUnderWay } from './submit'

const inDoubt = '没有收到答复，可能已经提交，请先查看再重试'
const form = ref({ text: '' })
let renewals = 0
const asked = async () => {
  void goBack(1, 'key')
  const { text } = await until(() => questions.at(-1), 'he is asked')
  questions.at(-1)!.answer(false)
  return text
}

beforeEach(async () => {
  await openApp('pages/main-platform/module/mine/setting', { as: 'worker' })
  renewals = 0
  show(defineComponent(() => {
    onPageUpdate(() => renewals++)
    return () => null
  }))
  await openPage('pages/main-platform/module/mine/about')
  form.value = { text: '' }
  show(defineComponent(() => {
    useUnsaved(() => form.value)
    return () => h('p', '表单')
  }))
  await see('表单')
  form.value = { text: '二层有烟味' }
})

test('who gets no answer reads that it may have been done, finds the list anew, and may try again', async () => {
  const save = () => submit('提交中...', postJson('/api/test/save'), { failed: '保存失败' })
  breakNetwork('test/save')
  expect([await save(), dialogs.message?.lines, renewals]).toEqual([false, [inDoubt], 1])
  expect(await asked()).toBe('没有收到答复，可能已经提交，确定离开吗？')
  // Nothing has been done by then: it still may have been before.
  reply('test/save', { code: 500, success: false, message: '系统维护中' })
  expect([await save(), await asked()]).toEqual([false, '没有收到答复，可能已经提交，确定离开吗？'])
  reply('test/save', { code: 200, success: true, data: '1' })
  expect([await save(), await asked(), renewals]).toEqual([true, '填写的内容尚未保存，确定离开吗？', 1])
})

test.each([
  ['it only asks', get('/api/test/detail')], ['it only asks by POST', postJson('/api/test/queryList')],
  ['it leaves nothing twice', post('/api/test/check', { repeatable: true })],
  ['a code', postJson('/api/api-uaa/validata/validateCaptcha')],
  ['offline', postJson('/api/test/save'), () => vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)],
  ['the server fails', postJson('/api/test/save'), () => reply('', new Response('', { status: 502 }))],
])('a failure is called one where nothing can have been done twice: %s', async (_, call, before?: () => unknown) => {
  breakNetwork('')
  before?.()
  expect(await submit('', call, { failed: '操作失败' })).toBe(false)
  vi.restoreAllMocks()
  expect([dialogs.message?.lines, renewals]).toEqual([['操作失败', '网络开小差了'], 0])
  expect(await asked()).toBe('填写的内容尚未保存，确定离开吗？')
})

test('what is sent beside a submission follows the same rule, and so does one within another', async () => {
  breakNetwork('test/save')
  const save = () => deliver(postJson('/api/test/save'), '保存中...')
  const sent = save()
  expect([...busyTexts.values()]).toEqual(['保存中...'])
  await sent.catch(explain)
  expect([dialogs.message?.lines, busyTexts.size, renewals]).toEqual([[inDoubt], 0, 1])
  expect([await submit('', save, { failed: '保存失败' }), dialogs.message?.lines]).toEqual([false, [inDoubt]])
  expect(await asked()).toContain('可能已经提交')
  // Some services write by GET.
  breakNetwork('test/close')
  const close = get('/api/test/close', { repeatable: false })
  expect([await submit('', close, { failed: '关闭失败' }), dialogs.message?.lines]).toEqual([false, [inDoubt]])
})

test('what is done to one of several items is named, and its list asked what became of it', async () => {
  let listed = 0
  const steps = useUnderWay({ isLoading: false, renew: () => listed++ })
  const enter = () => steps.submit('1', '进入测试', postJson('/api/test/enter'), { change() {} })
  breakNetwork('test/enter')
  await enter()
  expect([listed, dialogs.message?.lines]).toEqual([1, ['进入测试', inDoubt]])
  reply('test/enter', { code: 500, success: false, message: '该建筑正在检修' })
  await enter()
  expect([listed, dialogs.message?.lines]).toEqual([2, ['进入测试失败', '该建筑正在检修']])
})
