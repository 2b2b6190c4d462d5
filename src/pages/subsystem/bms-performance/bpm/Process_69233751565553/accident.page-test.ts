import { beforeEach, expect, test } from 'vitest'
import { accidentProcess, accidents } from '@demo/accidents'
import { historyOf, instances, tasks } from '@demo/workflow'
import { goBack, openPage } from '@/runtime'
import {
  breakNetwork, find, openApp, reply, requests, see, seeNot, signInAs, tap, until,
} from '../../../../../../tests/app'

const route = `pages/subsystem/bms-performance/bpm/${accidentProcess}/index`
/** Each stands at another step. */
let [atSurveyor, atDossier, atPunishment] = ['', '', '']
const instanceOf = (id: string) => instances.find(({ busKey }) => busKey === id)!
const stepOf = (id: string) => tasks.find(({ instId, isOpen }) => isOpen && instId === instanceOf(id).instId)

async function openTask(id: string) {
  const { instId, taskId, nodeKey } = stepOf(id)!
  await openPage(route, { instId, taskId, key: nodeKey, flag: 'APPROVE' })
  await see('审批意见')
}
async function approve(id: string, button = '批准') {
  const before = stepOf(id)?.taskId
  await tap(button)
  await until(() => stepOf(id)?.taskId !== before, 'the process goes on')
  await see('流程审批成功')
}

beforeEach(async () => {
  await openApp('', { as: 'manager' });
  [atSurveyor, atDossier, atPunishment] = accidents.map(({ id }) => id) as [string, string, string]
})

test('an accident gets a surveyor, is investigated and punished, and can be read afterwards', async () => {
  const id = atSurveyor
  await openTask(id)
  await see('电扶梯事件')
  await tap('点击下载')
  await see('文件已保存:事故经过说明.pdf')
  await tap('是否需要调查')
  await tap('批准')
  await see('请选择调查人')
  await goBack(1, 'key')
  await tap('留下')
  expect([...requests('updateSurveyUser'), ...requests('completeTask')]).toEqual([])

  // The step itself has the same name.
  find('指派调查人', element => element.ariaLabel !== null)!.click()
  for (const name of ['华东大区', '上海城市公司', '云澜广场', '工程部', '陈大勇']) await tap(name)
  breakNetwork('updateSurveyUser')
  await tap('批准')
  await see('可能已经提交')
  expect(requests('completeTask')).toEqual([])
  reply('updateSurveyUser', () => undefined)
  await seeNot('可能已经提交')
  await approve(id)
  const surveyor = { surveyUser: '1600000000000000003', surveyUserName: '陈大勇' }
  expect(requests('updateSurveyUser').at(-1)!.body).toEqual({ ...surveyor, id, checkSurveyOne: '1' })
  const { formJson } = requests('completeTask')[0]!.body as { formJson: string }
  expect(JSON.parse(formJson)).toMatchObject({ sg_event_fill: {
    EVENT_SUMMARY_: '三层扶梯夹伤顾客', CHECK_SURVEY_ONE_: '1',
    SURVEY_USER_: { label: '陈大勇', value: surveyor.surveyUser },
  } })

  await signInAs('worker')
  await openTask(id)
  expect(find('是否需要调查')).toBeUndefined()
  await approve(id)
  await signInAs('manager')
  await openTask(id)
  await see('事故调查报告审批')
  const investigator = await until(() => find('调查人', ({ tagName }) => tagName === 'DT'), 'the investigation is there')
  expect(investigator.nextElementSibling!.textContent.trim()).toBe('陈大勇')
  await approve(id)
  await openTask(id)
  await approve(id)
  await openTask(id)
  await see('9.未履职处罚')
  await approve(id)
  expect(instanceOf(id).status).toBe('ENDED')
  expect(tasks.findLast(({ isOpen }) => isOpen)!.executors, 'who is punished has to confirm it').toEqual(['manager'])
  expect(instances.at(-1)!.subject).toBe('处罚确认：林晓岚，扶梯日检记录中连续三天勾选“梳齿完好”，与现场不符。')

  const { instId } = instanceOf(id)
  await openPage(route, { instId, key: historyOf(instId).at(-1)!.nodeId, flag: 'DETIAL' })
  await see('事故处罚清单审批')
  await see('流程图查看')
  expect(find('批准')).toBeUndefined()
})

test('nobody says who investigates an accident that he has not seen', async () => {
  breakNetwork('getEventFill')
  await openTask(atSurveyor)
  await tap('批准')
  await tap('确定')
  await see('请先查看审批信息')
  expect([...requests('updateSurveyUser'), ...requests('completeTask')]).toEqual([])
})

test('a refusal saves no surveyor; without an investigation nothing more is approved', async () => {
  await openTask(atSurveyor)
  await tap('是否需要调查')
  await approve(atSurveyor, '驳回')
  expect(requests('updateSurveyUser')).toEqual([])
  expect((requests('completeTask')[0]!.body as { formJson: string }).formJson).not.toContain('CHECK_SURVEY_ONE_')

  await openTask(atSurveyor)
  await approve(atSurveyor)
  await openTask(atSurveyor)
  await approve(atSurveyor)
  expect(requests('updateSurveyUser').map(({ body }) => body)).toEqual([{ id: atSurveyor, checkSurveyOne: '0' }])
  await openTask(atSurveyor)
  await approve(atSurveyor)
  expect(instanceOf(atSurveyor).status).toBe('ENDED')

  await openPage(route, { instId: instanceOf(atSurveyor).instId, flag: 'DETIAL' })
  await see('事故填报审批')
})

test('a surveyor named before stays when the report comes late', async () => {
  const named = { surveyUser: '1600000000000000003', surveyUserName: '陈大勇' }
  Object.assign(accidents[0]!, named)
  breakNetwork('getEventFill')
  await openTask(atSurveyor)
  await see('重新加载')
  expect(find('是否需要调查')).toBeUndefined()
  reply('getEventFill', () => undefined)
  await tap('批准')
  await see('请先查看审批信息')
  expect([...requests('updateSurveyUser'), ...requests('completeTask')]).toEqual([])
  await seeNot('请先查看审批信息')
  await approve(atSurveyor)
  expect(requests('updateSurveyUser')[0]!.body).toEqual({ ...named, id: atSurveyor, checkSurveyOne: '1' })
})

test('a dossier shows what it has; a part that failed is asked for again', async () => {
  breakNetwork('getInternalDutyUsers')
  breakNetwork('getProjectShops')
  await openTask(atDossier)
  await see('与事件相关未履职：（合计3项, 重大隐患A2项, 较大隐患1项）')
  await see('部分名称未能加载')
  await see('财产损失,火情,停业影响')
  reply('getInternalDutyUsers', () => undefined)
  reply('getProjectShops', () => undefined)
  find('重新加载', element => Boolean(element.closest('[role=status]')))!.click()
  await see('2005商铺')
  await tap('重新加载')
  await see('12.5%')
  await see('批评教育')

  await tap('事故经过说明.pdf 46.88KB')
  await see('在线预览')
  await goBack()
  await tap('现场照片2.jpg')
  await see('2 / 2')
  await tap('关闭')
  await tap('事发视频.mp4 46.88KB')
  expect(await until(() => document.querySelector('video'), 'a video plays')).toBeTruthy()
})

test('the punishment list folds, and names what nobody pays for', async () => {
  reply('getUndutyByRelation', { code: 200, success: true, data: { 1: [{ describe: '漏检' }], 2: null } })
  reply('getUndutyPunishList', { code: 200, success: true, data: [{ describe: '缺签字', wagePunish: '' }] })
  await openTask(atPunishment)
  await see('0%')
  await see('漏检')
  await see('与事件有关未履职：合计2')
  await tap('9.未履职处罚')
  await seeNot('缺签字')
  await tap('9.未履职处罚')
  await see('缺签字')
  await see('其他未履职：合计0')
})
