import { projectCommonApi } from '@/api/service/business'
import type { Option } from '@/utils/options'

/** Each dictionary is one object from code to text; whole numbers come first in it, rising. */
export const loadWords = (keys: string[]): Promise<Option[][]> => Promise.all(keys.map(async dictKey =>
  Object.entries((await projectCommonApi.getDictByKey({ dictKey })) ?? {}).map(([value, text]) => ({ value, text }))))
