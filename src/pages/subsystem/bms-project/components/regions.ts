import { projectCommonApi } from '@/api/service/business'
import { Refusal } from '@/hooks/submit'
import type { Field, Model } from '@/utils/fields'
import type { Option } from '@/utils/options'

const options = (rows: object[] | undefined, code: string, text: string): Option[] =>
  ((rows ?? []) as Record<string, string>[]).map(row => ({ value: row[code]!, text: row[text]! }))

const below = (model: Model, key: string, missing: string) => {
  if (!model[key]) throw new Refusal(missing)
  return String(model[key])
}

/** A region, a city company in it, a plaza of that: another choice empties those below it. */
export const regionFields = (plazaKey: string, plazaLabel: string): Field[] => [
  {
    key: 'area', textKey: 'areaLabel', label: '大区', kind: 'choice',
    clears: ['city', 'cityLabel', plazaKey, `${plazaKey}Label`],
    source: async () => options((await projectCommonApi.getRegionList({}))?.list, 'areaCode', 'areaValue'),
  },
  {
    key: 'city', textKey: 'cityLabel', label: '城市公司', kind: 'choice', clears: [plazaKey, `${plazaKey}Label`],
    source: async model => options(
      (await projectCommonApi.getCityList({ areaCode: below(model, 'area', '请选择大区') }))?.list, 'cityCode', 'cityValue',
    ),
  },
  {
    key: plazaKey, textKey: `${plazaKey}Label`, label: plazaLabel, kind: 'choice',
    source: async model => options(
      (await projectCommonApi.getPlazaList({ cityCode: below(model, 'city', '请选择城市公司') }))?.list, 'plazaCode',
      'plazaValue',
    ),
  },
]
/** Where nothing is chosen yet. */
export const noRegion = (plazaKey: string) =>
  Object.fromEntries(['area', 'city', plazaKey].flatMap(key => [[key, ''], [`${key}Label`, '']]))
