import { type ExecutePlan, type PlanState, securityCheckApi } from '@/api/service/security-check'
import { submit } from '@/hooks/submit'
import { confirm, openPage } from '@/runtime'
import { readUser } from '@/utils'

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

/** People as plans keep them: their ids and names joined by commas. */
const joined = (text: unknown, more = '') => [typeof text === 'string' ? text : '', more].filter(Boolean).join()

type Joined = Pick<ExecutePlan, 'id' | 'participant' | 'participantName'>
/** Adds the user to those who take part, once he has confirmed it; answers them, or nothing. */
export async function joinPlan({ id, ...plan }: Joined, question = '是否参与安全检查计划？') {
  const { userId, fullName } = readUser()
  const people = {
    participant: joined(plan.participant, userId), participantName: joined(plan.participantName, fullName),
  }
  // After a failure he is asked again: another try is one tap away.
  while (await confirm(question, { confirmText: '参与' })) {
    const isSaved = await submit('执行中...', () => securityCheckApi.confirmExecutePlan({ id, ...people }), {
      done: '执行成功！', failed: '执行失败！',
    })
    if (isSaved) return people
  }
}
