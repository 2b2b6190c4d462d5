import type { ExecutePlan } from '@/api/service/security-check'
import { usePageQuery } from '@/runtime'
import { dateFormats, toDate } from '@/utils/dates'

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
}
/** For the set-up of such a form. */
export const useHandOver = () => JSON.parse(usePageQuery().params || '{}') as Partial<PlanHandOver>

export const dayOf = (time = '') => (time ? toDate(time).format(dateFormats.day) : '')

/** For an application to cancel a plan; one to change it also needs its people. */
export function handOverOf(plan: ExecutePlan, typePath: string, ways: { id: string; busAttr: string }[]): PlanHandOver {
  const all = ways.map(({ id: value, busAttr: label }) => ({ label, value }))
  const way = all.find(({ value }) => value === plan.inspectedWay)
  return {
    planId: plan.id, select: JSON.stringify([{ id: plan.plaza, title: plan.plazaName }]),
    planTitle: plan.checkPlanName ?? '', timeSlotStart: plan.inspectedTimeSlotStart,
    timeSlotEnd: plan.inspectedTimeSlotEnd, inspectedType: typePath,
    inspectedWay: JSON.stringify({ label: way?.label ?? '', value: plan.inspectedWay }), checkWay: JSON.stringify(all),
  }
}
