/*
 * Serves the fire pump and water pressure screens from the stores of the water data. The GET
 * handlers choose rows by building, point or status and send them through paged, which wraps them
 * in the reply form of the fire services. The one POST settles an exception, and the two modules
 * at the end lead to a shared building chooser.
 */
import type { ExceptionHandling } from '../../src/api/service/water-pump.ts'
import { defineModules } from '../modules.ts'
import { type Call, fireRefusal, fireReply, service } from '../service.ts'
import { pageOf } from '../store.ts'
import {
  pumpRecordsOf, pumps, settleException, valuesOf, waterExceptionsAt, waterPoints,
} from '../water.ts'

/**
 * Paging values come from the query as text, and the defaults give the first ten rows when they
 * are missing. totalRows counts the list before it is cut.
 */
const paged = (rows: unknown[], { pageIndex = '1', pageRows = '10' }: Record<string, string>) =>
  fireReply({ tableData: pageOf(rows, pageIndex, pageRows), pageParam: { totalRows: rows.length } })
/**
 * One list holds both sorts of points; isLevel separates them. Without a text the description does
 * not narrow the result, since every text includes the empty one.
 */
const pointsOf = (buildingId: string, isLevel: boolean, text = '') =>
  waterPoints.filter(
    point => point.buildingId === buildingId && point.isLevel === isLevel && point.pointDesc.includes(text)
  )

service('/api/api-xf-fire/pumpApp', {
  'GET getPumpException': ({ query }) =>
    paged(waterExceptionsAt('pump', query.buildingId!, query.exceptionStatus!), query),
  'GET getPumpList': ({ query }) => paged(pumps.filter(({ buildingId }) => buildingId === query.buildingId), query),
  'GET getOpsRecords': ({ query }) => paged(pumpRecordsOf(query.pointId!), query),
})
// Both record paths give the same values of a point. Settling an exception relies on the outcome
// of settleException: a falsy one means that it was settled before and becomes a refusal.
service('/api/api-xf-fire/waterPressureApp', {
  'GET waterProcessedList': ({ query }) =>
    paged(waterExceptionsAt('water', query.buildingId!, query.processStatus!), query),
  'GET processedList': ({ query }) => paged(pointsOf(query.buildingId!, false, query.pointDesc), query),
  'GET waterList': ({ query }) => paged(pointsOf(query.buildingId!, true), query),
  'GET processedRecords': ({ query }) => paged(valuesOf(query.pointId!), query),
  'GET waterRecord': ({ query }) => paged(valuesOf(query.pointId!), query),
  'POST exceptionHandle': ({ user, body }: Call<ExceptionHandling>) =>
    (settleException(body, user) ? fireReply() : fireRefusal('该异常已处理，请勿重复操作')),
})

const chooser = '/pages/subsystem/iot-facility/building-screening/building-screening'
// Both entries open the same page, and only the type in its address tells water from pump.
defineModules('sbss', [
  [
    '水压监测', '消防水压与液位异常', 'iot-facility/index/device3', `${chooser}?type=water`,
    { PERMISSION_KEY_: 'waterPressList' },
  ],
  [
    '水泵监测', '消防水泵状态与异常', 'iot-facility/index/device4', `${chooser}?type=pump`,
    { PERMISSION_KEY_: 'waterPumpList' },
  ],
])
