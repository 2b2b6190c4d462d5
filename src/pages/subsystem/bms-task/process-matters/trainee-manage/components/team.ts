import type { InternRecord } from '@/api/service/intern'
import { recruitApi } from '@/api/service/recruit'
import { useLoad } from '@/hooks/useLoad'
import { codeText } from '@/utils/text'

/** Interns and consultants, by `userType`. */
export const kinds = [['3', '实习生'], ['4', '顾问']] as const
export const kindTabs = kinds.map(([id, name]) => ({ id, name }))

/** On the job, resigned, and anything else. */
export const dutyColour = (status: unknown) => ({ 1: '#3AC295', 4: '#94A1B5' }[codeText(status)] ?? '#276EF4')

/** Logs and attendance are asked for by name, which finds longer names, too. */
export const isOwn = ({ userName }: InternRecord) => (row: { userName?: string }) =>
  !row.userName || row.userName === userName

/** Records keep the key of a place of work. */
export function useWorkPlaces() {
  const places = useLoad(recruitApi.getWorkPlaceList, [], { retry: true })
  const find = (key: unknown) => places.value.find(({ workPlaceKey }) => codeText(workPlaceKey) === codeText(key))
  return (key: unknown) => find(key)?.workPlace ?? ''
}
