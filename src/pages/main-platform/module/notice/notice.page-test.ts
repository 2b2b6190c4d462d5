import { expect, test } from 'vitest'
import { openApp, reply, requests, see, tap, type, until } from '../../../../../tests/app'
import { notices } from '@demo/services/notices'
import { pageStack } from '@/runtime'

const top = () => pageStack().at(-1)!

test('shows a notice without anything that acts, its picture and its attachments', async () => {
  await openApp('', { as: 'manager' })
  const notice = {
    ...notices[0]!,
    noticeContent:
      '<p onclick="top.hit=1">正文</p><script>top.hit=1</script><img src="/pic/a.png" onerror="top.hit=1">'
      + '<a href="javascript:top.hit=1">链接</a>',
  }
  await openApp('pages/main-platform/module/notice/list', { as: 'manager' })
  reply('getNoticeInfoById', { code: 200, success: true, data: notice })
  await tap('【安监】2026年第四季度安全履职考核结果公示')
  const text = await see('正文')
  expect(text.getAttributeNames()).toEqual([])
  expect(document.querySelector<HTMLImageElement>('article img')!.src).toBe(`${location.origin}/pic/a.png`)
  expect([...document.querySelectorAll('article a, article script')].map(element => element.getAttribute('href')))
    .toEqual([null])

  await tap('查看图片1')
  await see('1 / 1')
  history.back()
  await tap('自查表.xlsx')
  await tap('在线预览')
  await until(() => top().route.endsWith('webview/index'), 'the preview opens')
  const address = new URL(top().query.url!)
  expect(atob(address.searchParams.get('url')!)).toContain('previewPublicFile?fileId=')
  expect(address.searchParams.get('watermarkTxt')).toMatch(/^林晓岚\(manager\) \d{4}/)
})

test('documents are searched, paged and read', async () => {
  await openApp('pages/main-platform/module/service/systemList', { as: 'manager', query: { id: '5' } })
  await see('已展示全部结果')
  await type('查询名称关键字', '案例 13')
  await until(() => (requests('innovativeCase/query').at(-1)!.body as { params: object }).params, 'the search has run')
  await until(() => !document.body.innerText.includes('创新案例 1：'), 'only the match is left')
  expect(requests('innovativeCase/query').at(-1)!.body).toMatchObject({
    pageNo: 1, params: { Q_CASE_NAME__S_LK: '案例 13', Q_CREATE_TIME__D_GE: '', Q_CREATE_TIME__D_LE: '' },
  })

  await openApp('pages/main-platform/module/service/systemList', { as: 'manager', query: { id: '4' } })
  await tap('贯标小作文 1：疏散通道')
  await see('通道不是仓库')
})
