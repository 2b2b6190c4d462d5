/*
 * Answers dictionary look-ups by key with copies of the entries, each given a dicId such as
 * "colour-3"; an unknown key yields an empty list.
 */
import { dictionaries } from '../dictionaries.ts'
import { service } from '../service.ts'

service('/api/api-system/system/core/sysDic', {
  'GET getListByKey': ({ query: { key = '' } }) =>
    (dictionaries[key] ?? []).map(item => ({ ...item, dicId: `${key}-${item.value}` })),
})
