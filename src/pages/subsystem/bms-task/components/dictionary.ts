import { taskOrgApi } from '@/api/service/task-organisation'
import { useLoad } from '@/hooks/useLoad'
import { toOptions } from '@/utils/options'

/** The entries of a dictionary, as the `source` of a choice: loaded once, and again when that has failed. */
export function useDictionary(key: string) {
  const entries = useLoad(() => taskOrgApi.getDic(key), [], { retry: true })
  return async () => {
    await entries.need()
    return toOptions(entries.value, 'value', 'name')
  }
}
