import { internApi } from '@/api/service/intern'
import { type Loaded, useLoad } from '@/hooks/useLoad'
import { type Field, isEmptyValue } from '@/utils/fields'
import { type Option, toOptions } from '@/utils/options'
import { codeText } from '@/utils/text'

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
