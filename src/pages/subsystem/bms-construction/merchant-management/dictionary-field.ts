import type { DictItem } from '@/api/types'
import { useLoad } from '@/hooks/useLoad'
import type { Option } from '@/utils/options'
import { toOptions } from '@/utils/options'

/** The entries of a dictionary as a filter's options. One that has not arrived is asked for again when it is opened. */
export function useDictionary(load: () => Promise<DictItem[] | null>) {
  const items = useLoad(load, [])
  const options = (): Option[] =>
    (items.value.length ? [{ value: '', text: '全部' }, ...toOptions(items.value, 'value', 'name')] : [])
  return { kind: 'choice' as const, options, source: () => items.need().then(options) }
}
