import { expect, test } from 'vitest'
import { candidateCard } from './candidate-looks'
import { changeOf, missingIn, passedTo, progressOf } from './progress'
import { allowedCodes } from './stages'

const candidate = {
  id: '7', applyPostId: '8', userName: '沈知远', pendingEmploymentStage: '0', salaryStatus: '1',
  salaryStatusName: '谈薪中', salaryTime: '2026/12/20',
}
const nameOf = (dictionary: string, value: string) => (dictionary === 'rw_send_offer' ? undefined : `${dictionary} ${value}`)

test('a later step passes those before it, and needs their dates', () => {
  const progress = passedTo(progressOf(candidate), 2, nameOf)
  expect([progress.salaryStatus, progress.signStatus, progress.offerStatus]).toEqual(['2', '1', ''])
  expect(progress.salaryStatusName).toBe('rw_negotiate_salary 2')
  expect(missingIn(progress, 2)).toBe('请选择领导签字进度、领导签字日期')
  expect(missingIn({ ...progress, salaryTime: '' }, 2)).toBe('请选择谈薪进度、谈薪日期')
  // Back at an earlier step, the later ones are sent empty.
  expect(changeOf(candidate, progress, 0)).toEqual({
    id: '7', reportUser: '沈知远', pendingEmploymentStage: 0, reportContent: '', salaryStatus: '2',
    salaryStatusName: 'rw_negotiate_salary 2', salaryTime: '2026/12/20', signStatus: '', signStatusName: '',
    signTime: '', offerStatus: '', offerStatusName: '', offerTime: '', reportStatus: '',
    reportStatusName: '', reportTime: '',
  })
})

test('codes are told apart as a whole', () => {
  expect(allowedCodes({ approvalButton: '11, 7' })).toEqual(['11', '7'])
  expect(allowedCodes({ approvalButton: undefined })).toEqual([''])
})

test.each([
  ['[{"feedbackType":1,"interviewUserName":"林晓岚","feedbackContent":"可以"},{"feedbackType":"2"}]', ['林晓岚：可以']],
  ['[{"feedbackType":1,', []], ['[]', []], ['[优] 可以', ['[优] 可以']], [undefined, []],
])('the opinions in %s are %j', (firstInterviewEval, opinions) =>
  expect(candidateCard({ ...candidate, firstInterviewEval }, '4').opinions).toEqual(opinions))

test('an interview takes half an hour', () => {
  const { facts } = candidateCard({ ...candidate, firstInterviewTime: '2026/12/24 09:45' }, '3')
  expect(facts.at(-1)).toEqual(['初试时间', '2026/12/24 09:45-10:15'])
})
