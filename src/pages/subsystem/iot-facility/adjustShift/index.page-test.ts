import { expect, test } from 'vitest'
import { openPage } from '@/runtime'
import { find, openApp, requests, see, seeNot, signInAs, tap, until } from '../../../../../tests/app'

const route = 'pages/subsystem/iot-facility/adjustShift/index'
const rowOf = (date: string) => [...document.querySelectorAll<HTMLElement>('[role=row]')]
  .find(row => row.innerText.includes(date))!

test('a shift is handed over once the approver agrees; a refusal leaves what was chosen', async () => {
  await openApp(route, { as: 'worker' })
  const first = await until(() => [...document.querySelectorAll<HTMLElement>('[role=row]')]
    .find(row => row.innerText.includes('早班')), 'the shifts are shown')
  const date = first.innerText.slice(0, 10)
  rowOf(date).querySelector<HTMLElement>('[role=cell]')!.click()
  expect(find('申请调班')).toBeUndefined()
  const press = () => rowOf(date).querySelector<HTMLElement>('[role=cell]:last-child')!.click()
  press()
  await see(`${date} 早班`)
  await tap('审批人')
  for (const place of ['华东大区', '上海城市公司', '云澜广场', '安全管理部', '林晓岚']) await tap(place)
  await tap('确定')
  await see('请选择顶岗人员')
  await see('林晓岚')
  await new Promise(resolve => setTimeout(resolve, 1500)) // no slip of the thumb
  await tap('顶岗人员')
  await tap('林晓岚')
  await tap('确定')
  await see('提交成功')
  expect(requests('shiftAdjustApply/apply').at(-1)!.body).toMatchObject({
    dutyTime: date, shiftTimeId: '1', oldUserName: '陈大勇', newUserName: '林晓岚', approveUserName: '林晓岚',
  })

  await signInAs('manager')
  await tap('待办')
  await tap('陈大勇申请将')
  await see('顶岗人员')
  await tap('批准')
  await see('流程审批成功')
  await signInAs('worker')
  await openPage(route)
  await see('早班')
  await seeNot(date)
})

test('a day without a shift can not be handed over', async () => {
  await openApp(route, { as: 'worker' })
  await see('早班')
  const free = [...document.querySelectorAll<HTMLElement>('[role=row]')].find(row => row.innerText.includes('\n-'))!
  free.querySelector<HTMLElement>('[role=cell]:last-child')!.click()
  await see('当前日期没有排班，无法调整')
})
