import { aiQualityApi } from '@/api/service/ai-quality'
import { useLoad } from '@/hooks/useLoad'
import type { Option } from '@/utils/options'

/** The choices of a case's fields, by field; loaded once, and again when that has failed. */
export function useQualityOptions() {
  const loaded = useLoad(aiQualityApi.getDictByTypeList, {}, { retry: true })
  const options = (field: string): Option[] =>
    (loaded.value[field] ?? []).map(({ value, pkId, descp }) => ({ value: value || pkId || '', text: descp ?? '' }))
  return {
    options, need: loaded.need,
    /** As the `source` of a choice. */
    source: (field: string) => async () => {
      await loaded.need()
      return options(field)
    },
  }
}

/** Units of a level, each with the region and city that it lies in. */
export const unitOptions = async (level: string) =>
  (await aiQualityApi.getOrgByLevel(level) ?? [])
    .map(record => ({ value: record.pkId, text: record.shortName ?? '', record }))
export const unitSearch = '请输入你想要搜索的关键字'

export const levels = [{ value: '3', text: '大区' }, { value: '2', text: '城市公司' }, { value: '1', text: '广场' }]

// ---- colours ---------------------------------------------------------------------------------------------

type Colours = Record<string, string | undefined>
export const statusColours: Colours = {
  1: '#e596ff', 2: '#ff8484', 3: '#e67611', 4: '#0071c1', 5: '#18a22c', 6: '#777777',
}
export const lightColours: Colours = { 1: '#EA5757', 2: '#FE8511', 3: '#3AC295' }
const urgencyColours: Colours = { 1: '#D25F00', 2: '#EA5757' }
const judgeColours: Colours = { 1: '#3AC295', 2: '#666666' }

interface Marked {
  urgencyLevel?: string
  urgencyLevelName?: string
  complaintLevelName?: string
  dutyJudge?: string
  dutyJudgeName?: string
}
/** What a case is marked by, as far as it is known. */
export const tagsOf = (
  { urgencyLevel = '', urgencyLevelName, complaintLevelName, dutyJudge = '', dutyJudgeName }: Marked,
) => ([
  ['紧急程度', urgencyLevelName, urgencyColours[urgencyLevel]], ['投诉级别', complaintLevelName, '#276EF4'],
  ['责任判别', dutyJudgeName, judgeColours[dutyJudge]],
] as const).flatMap(([label, name, colour]) => (name ? [{ text: `${label}: ${name}`, colour }] : []))
