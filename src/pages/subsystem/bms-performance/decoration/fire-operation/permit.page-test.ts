import { expect, test } from 'vitest'
import { permitProcess, permits } from '@demo/fire-operation'
import { accounts } from '@demo/people'
import { openTasksOf, tasks } from '@demo/workflow'
import type { FireOperationRecord } from '@/api/service/fire-operation'
import { openPage, pageStack } from '@/runtime'
import {
  holdFiles, openApp, photo, requests, see, signInAs, tap, type, until,
} from '../../../../../../tests/app'

const area = 'pages/subsystem/bms-performance/decoration/fire-operation'
const top = () => pageStack().at(-1)!.route
const userId = (account: string) => accounts.find(one => one.account === account)!.userId

/** Opens the user's task of a permit. */
async function openTask({ instId }: FireOperationRecord, account: string) {
  await signInAs(account)
  const task = openTasksOf({ account }).find(one => one.instId === instId)!
  await openPage(`pages/subsystem/bms-performance/bpm/${permitProcess}/index`, {
    instId, taskId: task.taskId, key: task.nodeKey, flag: 'APPROVE',
  })
  await see('节点1信息')
}
async function agree() {
  await tap('批准')
  await see('流程审批成功')
}
const nodeOf = ({ instId }: FireOperationRecord) => tasks.find(task => task.instId === instId && task.isOpen)?.nodeKey

/** Puts the phone's file into an upload field. */
async function attach(label: string) {
  const field = await until(
    () => [...document.querySelectorAll('section')].findLast(one => one.firstElementChild?.textContent.includes(label)),
    `${label} is asked for`,
  )
  field.querySelector<HTMLButtonElement>('button:last-child')!.click()
  await tap(label.includes('视频') ? '拍摄视频' : '拍照')
  await until(() => field.textContent.includes('1/9'), `${label} has its file`)
}

test('a draft is submitted, its people are named, and it is walked to its end', async () => {
  await openApp(`${area}/list/index`, { as: 'worker' })
  const permit = permits[0]!
  await tap(permit.projectName)
  await until(() => top() === `${area}/apply`, 'the draft opens in the form')
  await tap('提交')
  await see('提交成功')
  expect(requests('submitFireOperation')[0]!.body).toMatchObject({
    id: permit.id, saveOrSubmit: '1', riskAnalysis: '火灾,灼烫', riskAnalysisArray: ['火灾', '灼烫'],
    fillUser: userId('worker'), fillUserName: '陈大勇(worker)', workProve: expect.stringContaining('特种作业操作证.jpg'),
    checkUserUser: [{ id: userId('manager'), title: '林晓岚' }, {}, {}], copyUserUser: '',
  })
  const now = () => permits.find(({ id }) => id === permit.id)!
  expect(now()).toMatchObject({ status: '1', isEdit: '0' })

  await openTask(now(), 'manager')
  await tap('批准')
  await see('请填写负责人信息')
  await tap('负责人')
  await tap('陈大勇(NV00003)')
  await tap('批准')
  await see('请填写监火人信息')
  await tap('监火人')
  await tap('林晓岚(NV00002)')
  await agree()
  expect(requests('updateFireOperation')[0]!.body).toEqual({
    leader: userId('worker'), leaderName: '陈大勇(NV00003)', leaderPhoneNumber: '13800000003', leaderDuty: '工程主管',
    fireWatch: userId('manager'), fireWatchName: '林晓岚(NV00002)', fireWatchPhoneNumber: '13800000002',
    fireWatchDuty: '安全经理', id: permit.id,
  })

  for (const account of ['worker', 'worker', 'manager']) {
    await openTask(now(), account)
    await agree()
  }
  expect(requests('updateFireOperation')).toHaveLength(1)

  await openTask(now(), 'worker')
  holdFiles(await photo('现场.jpg'))
  await tap('现场作业人员与申请一致')
  await tap('否')
  await type('作业人姓名', '临时工')
  await type('请输入作业人员手机号', '1234')
  await tap('批准')
  await see('请输入正确的手机号')
  await tap('现场作业人员与申请一致')
  await tap('是')
  for (const label of [
    '持证上岗', '证书校验', '技术交底', '防护用品', '消防器材', '作业设备', '作业环境', '监护人员到位',
  ]) await attach(label)
  await tap('批准')
  await see('请上传警示标识设立情况')
  await attach('警示标识')
  await agree()
  expect(requests('updateFireOperation')[1]!.body).toMatchObject({
    id: permit.id, isConsistent: '是', workUserName: permit.workUserName, workPersonDetectSituation: '否',
    workUserPhoneNumber: permit.workUserPhoneNumber, waringSign: expect.stringContaining('现场.jpg'),
    otherSafetyMeasure: '', schedule: 'safetyConfirm', checkUser: '', checkUserUser: '',
  })

  await openTask(now(), 'manager')
  await see('警示标识设立情况')
  await agree()
  await openTask(now(), 'worker')
  await attach('消控室投屏')
  await agree()
  await openTask(now(), 'worker')
  await attach('作业后检查记录')
  await agree()
  for (const account of ['manager', 'manager']) {
    await openTask(now(), account)
    await agree()
  }
  expect(now()).toMatchObject({ status: '2', leaderName: '陈大勇(NV00003)', checkUser: permit.checkUser })
  expect(nodeOf(now())).toBeUndefined()
}, 60_000)
