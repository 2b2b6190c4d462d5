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
