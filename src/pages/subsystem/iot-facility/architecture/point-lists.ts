import { architectureApi, type PointChange, type PointToComplete } from '@/api/service/architecture'
import type { FilterSet } from '@/hooks/useFilters'
import { usePagedList } from '@/hooks/usePagedList'
import { openPage } from '@/runtime'
import { appConfig } from '@/settings'
import { contains } from '@/utils/text'

/** By the number of the kind of change. */
export const changeTitles: Record<string, string | undefined> = {
  1: '本月新增点位', 2: '本月删除点位', 3: '本季新增点位', 4: '本季删除点位',
}

const pageSize = appConfig.$pageSize
export const openPoint = (id: string) => openPage('pages/subsystem/iot-facility/architecture/point-detail', { id })

/** Points that came or went. */
export const useChangedPoints = (id: string, type: string) => usePagedList({
  fetch: page => architectureApi.devicePointChangesList({ page, pageSize, requestParam: { id, type } }),
  rows: reply => reply?.records as PointChange[] | undefined, size: pageSize,
})

/** Points that lack data; the back end does not search them, so the phone narrows what has come. */
export const useIncompletePoints = (id: string, filters?: FilterSet) => usePagedList({
  fetch: page => architectureApi.getPointsByDesc({ page, pageSize, requestParam: { id } }),
  rows: reply => reply?.records as PointToComplete[] | undefined, size: pageSize,
  filters,
  shows: ({ pointNumber, devTypeName }) =>
    contains(`${pointNumber ?? ''} ${devTypeName ?? ''}`, filters?.values.text ?? ''),
})
