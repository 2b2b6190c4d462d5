/*
 * Checks, through the requests the opened app records, which query parameters the two ways of
 * asking for organisations by level send.
 */
import { expect, test } from 'vitest'
import { openApp, requests } from '../../../tests/app'
import { orgApi } from './organisation'

test('organisations are asked for by the filters that are there', async () => {
  await openApp('', { as: 'manager' })
  // `title` is no filter and `parentId` is null, so both must be absent from the query, while the
  // empty `businessId` must stay.
  const filter = { title: '商管集团', level: 3, businessId: '', parentId: null }
  const regions = await orgApi.getOrgByLevel(filter)
  expect(regions.map(({ shortName }) => shortName)).toEqual(['华东大区', '华南大区', '华北大区'])
  const plazas = await orgApi.getOrgByLevelOfParent({ businessId: '1', parentId: regions[0]!.orgId, level: 1 })
  expect(plazas.map(({ shortName }) => shortName)).toContain('云澜广场')
  // Without an argument all three parameters still go out, each empty.
  await orgApi.getOrgByLevelOfParent()
  expect(requests('getOrgByLevel').map(({ query }) => query)).toEqual([
    { level: '3', businessId: '' },
    { businessId: '1', parentId: regions[0]!.orgId, level: '1' },
    { businessId: '', parentId: '', level: '' },
  ])
})
