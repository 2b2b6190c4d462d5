import { recruitApi } from '@/api/service/recruit'
import { useLoad } from '@/hooks/useLoad'
import { toOptions } from '@/utils/options'

/** What people have studied, as the `source` of a choice. */
export function useSpecialities() {
  const entries = useLoad(recruitApi.querySpecialitiesList, [], { retry: true })
  return async () => {
    await entries.need()
    return toOptions(entries.value, 'value', 'value')
  }
}
