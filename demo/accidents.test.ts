import { expect, test } from 'vitest'
import { accidents } from './accidents.ts'
import { accounts } from './people.ts'
import { punishments } from './punishments.ts'
import { resetDemo } from './store.ts'
import { completeTask, instances, tasks } from './workflow.ts'

test('nobody loses pay for an accident whose investigation was called off after all', () => {
  resetDemo()
  // Its report of the investigation waits for approval.
  const { instId, status } = instances.find(({ busKey }) => busKey === accidents[1]!.id)!
  const before = punishments.length
  const decide = (checkType: string, formJson?: string) => {
    const { taskId, executors } = tasks.find(task => task.isOpen && task.instId === instId)!
    completeTask(accounts.find(({ account }) => account === executors[0])!, { taskId, checkType, formJson })
  }
  decide('REFUSE')
  decide('REFUSE')
  decide('AGREE', '{"sg_event_fill":{"CHECK_SURVEY_ONE_":"0"}}')
  decide('AGREE')
  expect([status, instances.find(one => one.instId === instId)!.status]).toEqual(['RUNNING', 'ENDED'])
  expect(punishments).toHaveLength(before)
})
