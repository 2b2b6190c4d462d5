import { type ExecutePlan, type PlanState, securityCheckApi } from '@/api/service/security-check'
import { Refusal, submit } from '@/hooks/submit'
import { confirm, openPage } from '@/runtime'
import { readUser } from '@/utils'
import { rowsWithChanges } from '@/utils/changes'

export const securityChecks = 'pages/subsystem/bms-performance/hidden-danger-manage/security-check'

/** Lists of plans have two sides. */
export const sides = [['own', '我的检查'], ['all', '全部检查']] as const

/** How a classification is judged: its number stands before the first slash. */
export const openStandard = (title: string) =>
  openPage(`${securityChecks}/check-standard`, { hiddenDangerNo: title.split('/')[0], title })

export const planStates: Record<PlanState, string> = {
  dqd: '计划待确定', zxz: '执行检查中', zxzpc: '执行检查中(pc端)', sqz: '计划变更申请中', cxz: '计划撤销中', ywc: '已完成', ycx: '已撤销',
  wks: '计划未开始',
}
/** The state in as few words as a tag holds. */
export const planTag = (state: PlanState) => (planStates[state] ?? '').replace('计划', '').replace('执行', '')

/** As plans keep them: ids and names, joined by commas. Names may be missing. */
type People = { participant?: unknown; participantName?: unknown }
const listed = (text: unknown) => (typeof text === 'string' ? text : '').split(',')
export function peopleOf({ participant, participantName }: People): [id: string, name: string][] {
  const names = listed(participantName)
  return [...new Map(listed(participant).filter(Boolean).map((id, index) => [id, names[index] ?? '']))]
}

/** Who takes part in a plan now, with what the user has changed: others come and go meanwhile. */
export async function changedPeople({ id = '', pkId }: Partial<ExecutePlan>, before: People, after: People) {
  const plan = await securityCheckApi.getExecutePlan(pkId || id)
  if (!plan) throw new Refusal('没有找到检查计划')
  const people = rowsWithChanges(peopleOf(plan), peopleOf(before), peopleOf(after), ([id]) => id)
  return {
    participant: people.map(([id]) => id).join(),
    participantName: people.map(([, name]) => name).join().replace(/,+$/, ''),
  }
}

/** Adds the user to those who take part, once he has confirmed it; answers them, or nothing. */
export async function joinPlan(plan: ExecutePlan, question = '是否参与安全检查计划？') {
  const { userId: participant, fullName: participantName } = readUser()
  let people: People = {}
  // After a failure he is asked again: another try is one tap away.
  while (await confirm(question, { confirmText: '参与' })) {
    const isSaved = await submit('执行中...', async () => {
      const all = await changedPeople(plan, {}, { participant, participantName })
      await securityCheckApi.confirmExecutePlan({ id: plan.id, ...all })
      people = all
    }, { done: '执行成功！', failed: '执行失败！' })
    if (isSaved) return people
  }
}
