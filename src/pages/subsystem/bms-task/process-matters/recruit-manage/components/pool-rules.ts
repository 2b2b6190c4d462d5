import { hasMenuAuth } from '@/utils/permissions'
import { codeText } from '@/utils/text'

const reserve = 'external_talent_pool_reserve'
const interview = 'external_talent_pool_interview'
/** The right that a step in the pool takes, and the states from which it is one. */
const rules = {
  评价标签: ['external_talent_pool_evaluate', () => true],
  发起面试: [interview, status => ['1', '7', '8'].includes(status)],
  待入职: [interview, status => status === '11'],
  储备: [reserve, status => status !== '7'],
  重点储备: [reserve, status => status === '7'],
  淘汰: ['external_talent_pool_eliminate', status => status !== '8'],
} satisfies Record<string, [right: string, holds: (status: string) => boolean]>
export type PoolStep = keyof typeof rules

/** Whether the user may take a step with a talent of this status. */
export function mayInPool(step: PoolStep, status: unknown) {
  const [right, holds] = rules[step]
  return hasMenuAuth(right) && holds(codeText(status))
}
