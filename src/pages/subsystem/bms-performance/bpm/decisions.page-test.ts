import { expect, test } from 'vitest'
import { dangers } from '@demo/dangers'
import { dangerSteps, startRectification } from '@demo/danger-processes'
import { instanceOf, openTasksOf } from '@demo/workflow'
import { openPage } from '@/runtime'
import { delay, openApp, requests, see, tap } from '../../../../../tests/app'

test.for([
  ['a reported danger', dangerSteps.approve, 'getMainSubDetail', '批准'],
  ['a rectified danger', dangerSteps.accept, 'getRiskDetailById', '批准'],
  ['a permit', 'UserTask_1cr9a00', 'getFireOperationInfo', '驳回'],
  ['the punishments for an accident', 'UserTask_1v9r8bd', 'getUndutyPunishList', '批准'],
] as const)('nobody decides on %s that he has not seen', async ([, step, request, button]) => {
  await openApp('', { as: 'manager' })
  startRectification(dangers[0]!, { account: 'worker' }, dangerSteps.approve)
  const { instId, taskId, nodeKey: key } = openTasksOf({ account: 'manager' }).find(({ nodeKey }) => nodeKey === step)!
  const arrive = delay(request)
  await openPage(`pages/subsystem/bms-performance/bpm/${instanceOf(instId)!.code}/index`, {
    instId, taskId, key, flag: 'APPROVE',
  })
  await tap(button)
  arrive()
  await see('请先查看审批信息')
  expect(requests('completeTask')).toEqual([])
})
