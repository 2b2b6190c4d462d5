import { internApi, type InternRecord } from '@/api/service/intern'
import { recruitApi } from '@/api/service/recruit'
import { useLoad, type Loaded } from '@/hooks/useLoad'
import { type Field, isEmptyValue } from '@/utils/fields'
import { type Option, toOptions } from '@/utils/options'
import { codeText } from '@/utils/text'

/** Interns and consultants, by `userType`. */
export const kinds = [['3', '实习生'], ['4', '顾问']] as const
export const kindTabs = kinds.map(([name, title]) => ({ name, title }))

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

/** What a list of the reserve team can always be narrowed by. */
export const noTeam = { dept: '', deptName: '', position: '', positionName: '' }

/**
 * Ids that a page was opened with read their names once these have come; chosen ones keep them. One without a name is
 * shown as set all the same, so that it can be cleared.
 */
const choice = (key: 'dept' | 'position', label: string, placeholder: string, options: Loaded<Option[]>): Field => ({
  key, textKey: `${key}Name`, label, placeholder, kind: 'choice',
  async source() {
    await options.need()
    return options.value
  },
  format: (value, model) => (isEmptyValue(value) ? '' : String(model[`${key}Name`] || '')
    || (options.value.find(option => codeText(option.value) === value)?.text || `已选${label}`)),
})

/** Department and post as filters. The departments are those of a kind of trainees, unless the page was given some. */
export function useTeamFields(userType: () => string, [dept, position]: [string, string], given?: Option[]): Field[] {
  const departments = useLoad(
    async kind => given ?? toOptions(await internApi.getTraineeDeptTotal(kind), 'dept', 'deptName'), [] as Option[],
    { on: userType, retry: true },
  )
  const positions = useLoad(async () => toOptions(await internApi.getPositionName(), 'code', 'value'), [] as Option[], {
    retry: true,
  })
  return [choice('dept', '部门', dept, departments), choice('position', '岗位', position, positions)]
}
