/*
 * Requests a ranking of cities, a filtered, paged list of rule documents, and whether there is an
 * update.
 */
import { post, postJson } from '@/api/http'
import type { PageQuery, PageReply } from '@/api/types'
import type { RuleDocument } from './common'

export interface DocumentFilters {
  /**
   * The only filter that must be given; name and release period may be left out.
   */
  dirId: string
  fileName?: string
  releaseTimeStart?: string
  releaseTimeEnd?: string
}

export interface CityRank {
  cityName: string
  /** Average contract of a store, in yuan. */
  noticeAvgAmt?: number | string
}

const library = '/api/api-task/task/learn/learnGardenDocFileList'

/**
 * `isHaveUpdate` takes no arguments, so its mapper supplies an empty object to post.
 */
export const serviceTabApi = {
  getTgpmquery: post<CityRank[], []>('/api/api-project/jpaas-project/achieve/mpf/cityRank'),
  isHaveUpdate: postJson<{ haveUpdate?: string } | null, []>(`${library}/isHaveUpdate`, () => ({})),
  homepageList: postJson<PageReply<RuleDocument>, [query: PageQuery<DocumentFilters>]>(`${library}/homepageList`),
}
