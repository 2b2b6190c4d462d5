import { postJson } from '@/api/http'
import type { PageQuery, PageReply } from '@/api/types'

export interface Suggestion {
  id: string
  title: string
  content?: string
  /** JSON text of a list, '' for none. */
  file?: string
  typeName?: string
  /** Named as the service spells it: the category. */
  targrtSystemName?: string
  fillUserName?: string
  fillDepartmentName?: string
  fillTime?: string
  createTime?: string
  receiveTime?: string
  responseUserName?: string
  responseDepartmentName?: string
  dealStatus?: string
  dealStatusName?: string
  /** "1" 待研讨, "2" 已采纳, "3" 不采纳, '' while nobody has judged it. */
  adoptionSituation?: string
  adoptionSituationName?: string
  isDelayName?: string
  delayTime?: string
  innovationSuggestionsFeedbackList?: { userName: string; createTime: string; content: string }[]
  /** The rule by which it was rewarded. */
  rewardConfiguration?: {
    suggestionTypeName?: string
    categoryName?: string
    levelName?: string
    rewardTypeName?: string
    rewardContent?: string
  }
  rewardMoney?: string | number
  rewardTypeName?: string
}

/** A call for suggestions with a prize, or, without the last three, the names of those who won one. */
export interface RewardCollection {
  id: string
  name: string
  year?: string | number
  month?: string | number
  launchUserName?: string
  launchTime?: string
  content?: string
  statusName?: string
  file?: string
}

/** Type and category are the same for all that the app sends. */
export interface SuggestionBody {
  sourceAdvice: string
  sourceAdviceName: string
  type: string
  typeName: string
  targrtSystem: string
  targrtSystemName: string
  title: string
  content: string
  file: string
  rewardCollectionId: string
}

export interface SuggestionFilter {
  adoptionSituation: string
  title: string
  fillUser: string
  type: string
  targrtSystem: string
}

const suggestion = '/api/jpaas-task-app/task/app/suggestion'
const pages = <Row, Params = object>(name: string) =>
  postJson<PageReply<Row>, [query: PageQuery<Params>]>(`${suggestion}/${name}`)

export const suggestionApi = {
  queryMySuggestionPage: pages<Suggestion>('queryMySuggestionPage'),
  queryRewardCollectionPage: pages<RewardCollection>('queryRewardCollectionPage'),
  queryRewardPublicityPage: pages<RewardCollection>('queryRewardPublicityPage'),
  /** HTML. */
  getSuggestionNotice: postJson<string, []>(`${suggestion}/getSuggestionNotice`, () => ({})),
  saveSuggestion: postJson<unknown, [suggestion: SuggestionBody]>(`${suggestion}/saveSuggestion`),
  querySuggestionPage: pages<Suggestion, SuggestionFilter>('querySuggestionPage'),
  getSuggestionDetail: postJson<Suggestion, [id: string]>(`${suggestion}/getSuggestionDetail`, id => ({ id })),
  getRewardCollectionDetail: postJson<RewardCollection,
    [id: string]>(`${suggestion}/getRewardCollectionDetail`, id => ({ id })),
  queryPublicitySuggestionPage: pages<Suggestion,
    { rewardPublicityId: string }>('queryPublicitySuggestionPage'),
}
