/*
 * Follows one anonymous report from an empty form, through a lost connection and a refusal, to the
 * list and the detail that headquarters sees. It is a single test because the later half reads
 * what the first half stored: the worker sends the report, then the admin signs in and looks for
 * it by its title. `sent` reads the recorded request bodies, which show what left the form and how
 * the list was filtered.
 */
import { expect, test } from 'vitest'
import { storedFiles } from '@demo/services/files'
import {
  breakNetwork, find, holdFiles, openApp, photo, reply, requests, see, seeNot, signInAs, tap, type, until,
} from '../../../../../tests/app'
import { openPage, pageStack } from '@/runtime'

const area = 'pages/subsystem/bms-performance/safety-report'
const sent = (request: string) => requests(request).map(({ body }) => body)

test('an anonymous report arrives in the end, tells nobody who sent it, and is for headquarters alone', async () => {
  // The transfer page gives its place to the form.
  await openApp(`${area}/transfer-page`, { as: 'worker' })
  await until(() => pageStack().at(-1)!.route === `${area}/index`, 'the form is open')
  await tap('提交')
  for (const text of ['请输入标题！', '请选择举报形式', '请选择举报事项类型', '请输入举报内容！']) await see(text)

  // A name and phone are typed first and then hidden by the switch to anonymous. The body checked
  // below must carry '匿名' and an empty phone, not what was typed.
  await tap('实名')
  await type('请输入举报人姓名', '陈大勇')
  await type('请输入举报人电话', '13800000003')
  await tap('匿名')
  await seeNot('请输入举报人姓名')
  await type('请输入标题（50字以内）', '夜间动火无人监护')
  await tap('举报事项')
  await tap('安监人员廉洁/违纪违规问题')
  await tap('举报内容说明')
  await see('举报说明：')
  await tap('关闭')
  await type('请输入举报内容（1000字以内）', '三层东区')
  holdFiles(await photo('一.jpg'), await photo('二.jpg'))
  await tap('添加照片')
  await tap('从相册选择照片')
  await see('2/5')

  breakNetwork('submitSafetyReport')
  await tap('提交')
  await see('可能已经提交')
  // A refusal with a body of its own is no success.
  reply('submitSafetyReport', { code: 200, success: false, message: '举报通道维护中' })
  await tap('提交')
  await see('举报通道维护中')
  // A handler that returns nothing hands the request back to the usual answer; otherwise the
  // refusal set above would last.
  reply('submitSafetyReport', () => undefined)
  await tap('提交')
  await until(() => pageStack().length === 1, 'the form has closed')
  // The matter is sent as its place in the form's list, counted from 1: the fourth text gives 4,
  // with the form's long wording as its name.
  expect(sent('submitSafetyReport').at(-1)).toEqual({
    title: '夜间动火无人监护', reportType: '2', reportMatter: 4, reportMatterName: '安监人员廉洁/违纪违规问题', reportInformation: '匿名',
    reportPhoneNumber: '', reportMatterComment: '三层东区',
    annex: expect.stringMatching(/^\[{"fileId":"\d+","fileName":"一.jpg"},{"fileId":"\d+","fileName":"二.jpg"}\]$/),
  })
  // The two photos were stored last. Their creator fields must be empty as well, or the files
  // would tell who sent the report.
  expect(storedFiles.slice(-2).map(({ createUser, createBy }) => [createUser, createBy])).toEqual([['', ''], ['', '']])

  await openPage(`${area}/report-list`)
  await see('仅总部安全监督管理中心可查看举报')
  await signInAs('admin')
  await openPage(`${area}/report-list`)
  await see('夜间动火无人监护')
  expect(sent('querySafetyReportPage')).toContainEqual({
    title: '', reportMatter: '', sortRule: '2', pageNo: 1, pageSize: 10,
  })
  await tap('举报类型')
  await tap('违规甲类动火作业')
  // Ticked after the third matter, yet the request says '1,3': the order is that of the list, not
  // of the taps.
  await tap('安全事件瞒报')
  await tap('确认(2)')
  await until(
    () => (sent('querySafetyReportPage').at(-1) as { reportMatter: string }).reportMatter === '1,3',
    'both are asked for',
  )
  await tap('安全事件瞒报、违规甲类动火作业')
  await tap('其他')
  // Leaves the picker with a third matter ticked. The request after the new sorting must still ask
  // for '1,3'.
  await tap('取消')
  await tap('时间倒序')
  await tap('时间正序')
  await until(
    () => (sent('querySafetyReportPage').at(-1) as { sortRule: string }).sortRule === '1', 'the oldest come first',
  )
  expect(sent('querySafetyReportPage').at(-1)).toMatchObject({ reportMatter: '1,3' })
  await tap('清除举报类型')
  await type('请输入关键字或举报人姓名', '夜间动火无人')
  await tap('搜索')
  await tap('夜间动火无人监护')
  await see('安全举报详情')
  await see('三层东区')
  expect([...document.querySelectorAll<HTMLImageElement>('img[alt="一.jpg"]')].map(({ src }) => src))
    .toEqual([expect.stringMatching(/\/previewImg\?fileId=\d+$/)])
  expect(find('姓名')).toBeUndefined()
})
