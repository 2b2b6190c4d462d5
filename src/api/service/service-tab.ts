import { postJson } from '@/api/http'
import type { RuleDocument } from './common'
import type { PageQuery, PageReply } from './message'

export interface DocumentFilters {
  dirId: string
  fileName?: string
  releaseTimeStart?: string
  releaseTimeEnd?: string
}

const library = '/api/api-task/task/learn/learnGardenDocFileList'

export const serviceTabApi = {
  homepageList: postJson<PageReply<RuleDocument>, [query: PageQuery<DocumentFilters>]>(`${library}/homepageList`),
}
