import { switchTab } from '@/runtime'
import { find, signInAs, tap, type, until } from './app'
import { isOnTop } from './moment'

/** Chooses somebody in the sheet that a field opens. */
export async function choosePerson(field: string, name: string) {
  await tap(field)
  await type('请选择', name)
  await tap(name)
  await until(() => !find('人员选择'), 'the picker closes')
}

/** Names who is to rectify the problem of a patrol, and until which day. */
export async function assignProblem(day: string) {
  await tap('责任部门：')
  await tap('选择安全管理部')
  await tap('确定(1)')
  await tap('责任人员：')
  await tap('安全管理部')
  await tap('林晓岚')
  await tap('整改期限：')
  await tap(day)
  await tap('确定')
}

/** An approver decides on what waits in his to-do list. */
export async function decide(subject: string, verdict: string, approver = 'manager') {
  await signInAs(approver)
  await switchTab('pages/main-platform/tabBar/pended')
  await tap(subject)
  await tap(verdict)
  if (verdict === '同意') await tap('批准')
  // Whatever was opened before would lose its place to the result.
  await isOnTop('bpm/result')
}
