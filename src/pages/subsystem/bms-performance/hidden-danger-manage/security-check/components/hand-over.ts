import { computed } from 'vue'
import { type ExecutePlan, securityCheckApi } from '@/api/service/security-check'
import { explain } from '@/hooks/submit'
import { useLoad } from '@/hooks/useLoad'
import { busyWhile, usePageOpen, usePageQuery } from '@/runtime'
import { securityChecks } from '../plans'

/** What the pages of a plan hand over to its forms; some members are JSON texts themselves. */
export interface PlanHandOver {
  planId: string
  select: string
  planTitle: string
  timeSlotStart: string
  timeSlotEnd: string
  executeTimeStart?: string
  executeTimeEnd?: string
  inspectedType: string
  inspectedWay: string
  checkWay: string
  participant?: string
  participantName?: string
  executeCheckStatus?: string
}
/** For the set-up of such a form. */
export const useHandOver = () => JSON.parse(usePageQuery().params || '{}') as Partial<PlanHandOver>

/** Names a plan's check type and way, and opens the applications about it: their forms can't ask for the lists. */
export function usePlanNames(plan: () => ExecutePlan | undefined) {
  const types = useLoad(securityCheckApi.getCheckTypeDict, [], { retry: true })
  const ways = useLoad(
    () => securityCheckApi.getSecurityCheckDicByType({ params: { Q_DIC_TYPE__S_EQ: 'checkWay' } }), [], { retry: true },
  )
  const typePath = computed(() =>
    types.value.find(({ checkTypeId }) => checkTypeId === plan()?.inspectedType)?.checkTypePath ?? '')
  const wayName = computed(() => ways.value.find(({ id }) => id === plan()?.inspectedWay)?.busAttr ?? '')

  const openAbove = usePageOpen()
  async function apply(form: 'PlanChange' | 'PlanCancel') {
    await busyWhile(() => Promise.all([types.need(), ways.need()]))
    const {
      id: planId, plaza, plazaName, checkPlanName: planTitle = '', inspectedTimeSlotStart, inspectedTimeSlotEnd,
      executeTimeStart = '', executeTimeEnd = '', inspectedWay, participant = '', participantName = '',
      executeCheckStatus,
    } = plan()!
    const params: PlanHandOver = {
      planId, select: JSON.stringify([{ id: plaza, title: plazaName }]), planTitle,
      timeSlotStart: inspectedTimeSlotStart,
      timeSlotEnd: inspectedTimeSlotEnd, executeTimeStart, executeTimeEnd, inspectedType: typePath.value,
      inspectedWay: JSON.stringify({ label: wayName.value, value: inspectedWay }),
      checkWay: JSON.stringify(ways.value.map(({ id: value, busAttr: label }) => ({ label, value }))),
      ...(form === 'PlanChange' && { participant, participantName, executeCheckStatus }),
    }
    return openAbove(`${securityChecks}/components/${form}`, { params: JSON.stringify(params) })
  }
  return { types, ways, typePath, wayName, apply: (form: 'PlanChange' | 'PlanCancel') => apply(form).catch(explain) }
}
