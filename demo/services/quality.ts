/*
 * Serves the list of quality cases, its counts by state and the steps taken on a single case. The
 * rules for who sees or may do what lie in the quality module, and the handlers here pass user and
 * body on to it. Lists and counts both go through filtered and then belongs, which keeps them in
 * step.
 */
import type { Assignment, CaseFilter, QualityCase } from '../../src/api/service/ai-quality.ts'
import type { PageQuery } from '../../src/api/types.ts'
import {
  addCooperators, assign, belongs, caseOf, closeCase, filtered, findCase, handlersOf, qualityOptions, sendBack,
} from '../quality.ts'
import { grant } from '../rights.ts'
import { type Call, service } from '../service.ts'
import { pageOf } from '../store.ts'

/** Each tab's state by the name of its count. */
const states = {
  care: '0', total: '', progress: '1', man: '2', pending: '3', processing: '4', closed: '5', invalid: '6', repeats: '7',
}

service('/api/api-ai-quality-core/core/suggest', {
  'POST queryAssignStatusTotal': ({ user, body }: Call<CaseFilter>) => {
    // The filter runs once and its result is counted anew for each state. A case may be counted
    // under several names if belongs accepts it for each.
    const found = filtered(body)
    return Object.fromEntries(
      Object.entries(states).map(([key, state]) => [key, found.filter(belongs(user, state)).length]),
    )
  },
  'POST querySuggestList'({ user, body }: Call<PageQuery<CaseFilter & { assignStatus: string }>>) {
    // Filtering ends before paging, since totalCount must cover the matches on all pages.
    const found = filtered(body.params).filter(belongs(user, body.params.assignStatus))
    return {
      data: pageOf(found, body.pageNo, body.pageSize).map(row => caseOf(user, row)), totalCount: found.length,
    }
  },
  'GET get': ({ user, query }) => caseOf(user, findCase(query.pkId!)),
  'GET public/getDictByTypeList': () => qualityOptions,
  'POST getHandler': ({ body }: Call<{ handleUnit: string }>) => handlersOf(body.handleUnit),
  'POST assignSuggest': ({ user, body }: Call<Assignment>) => assign(user, body),
  'POST addCooperateUser': ({ user, body }: Call<QualityCase>) => addCooperators(user, body),
  'POST closeCase': ({ user, body }: Call<QualityCase>) => closeCase(user, body),
  'POST returnSuggest': ({ user, body }: Call<QualityCase>) => sendBack(user, body),
})

/**
 * The codes come from the keys of states, so renaming a key also renames its right: care gives
 * s-care-applet.
 */
const codeOf = (key: string) => `s-${key}-applet`
grant(Object.keys(states).map(codeOf))
grant(['pending', 'processing', 'closed'].map(codeOf), 'manager')
