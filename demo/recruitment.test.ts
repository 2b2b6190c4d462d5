import { expect, test } from 'vitest'
import './services/recruitment.ts'
import { members } from './organisation.ts'
import { accounts } from './people.ts'
import { applications, changeCandidate, decide, recruitPosts } from './recruitment.ts'
import { staffFileBy } from './staff-files.ts'
import { resetDemo } from './store.ts'
import { timeText } from './time.ts'
import { traineeOf } from './trainees.ts'

const attempt = (account: string, from: string, operate: string) => {
  resetDemo()
  const application = applications.find(({ interviewStatus }) => interviewStatus === from)!
  const user = accounts.find(one => one.account === account)!
  decide(user, { applyPostId: application.applyPostId, operate, eval: '' })
  return [application.interviewStatus, application.currentStage]
}

test.each([
  ['manager', '3', '1', ['4', '4']], ['admin', '5', '1', ['6', '6']], ['admin', '4', '2', ['3', '3']],
  ['admin', '11', '6', ['6', '6']], ['admin', '7', '11', ['11', '3']],
  // Who leaves so late may be invited to the last interview again.
  ['admin', '6', '7', ['7', '5']],
])('%s moves somebody from %s by %s', (account, from, operate, to) =>
  expect(attempt(account, from, operate)).toEqual(to))

test.each([
  ['manager', '4', '1'], ['manager', '11', '7'], ['worker', '2', '1'], ['admin', '7', '1'], ['admin', '2', '6'],
  ['admin', '12', '8'],
])('%s is refused from %s the step %s', (account, from, operate) =>
  expect(() => attempt(account, from, operate)).toThrow('您没有该操作的权限'))

test.each([['消防工程师', false], ['商户服务实习生', true]])('hired as %s, somebody is a colleague', (post, isTrainee) => {
  resetDemo()
  const application = applications.find(({ interviewStatus }) => interviewStatus === '6')!
  application.jobId = recruitPosts.find(({ positionName }) => positionName === post)!.id
  changeCandidate(accounts[0]!, { id: application.id, reportStatus: '4', reportContent: '已报到' })
  const member = members.at(-1)!
  expect(member.positionName).toBe(post)
  expect([Boolean(traineeOf(member)), Boolean(staffFileBy(member.userId))]).toEqual([isTrainee, !isTrainee])
})

test('who has just been accepted talks about his pay from today on', () => {
  resetDemo()
  const application = applications.find(({ interviewStatus }) => interviewStatus === '5')!
  decide(accounts[0]!, { applyPostId: application.applyPostId, operate: '1', eval: '' })
  expect(application.salaryTime).toBe(timeText().slice(0, 10).replaceAll('-', '/'))
})
