import {
  powerBetween, settleStore, statusBetween, storeExceptionsAt, storeMonitors,
} from '../close-store.ts'
import { defineModules } from '../modules.ts'
import { type Call, fireRefusal, fireReply, service } from '../service.ts'
import { pageOf } from '../store.ts'

interface MonitorQuery {
  buildId: string
  pageNo: number
  pageSize: number
  midMerchantName: string
}
const settled = (isSettled: boolean) => (isSettled ? fireReply() : fireRefusal('该异常已处理，请刷新列表'))

service('/api/api-xf-fire/fire/close-store', {
  'GET getExceptionListForApp'({ query }) {
    const found = storeExceptionsAt(query.buildingId!, query.status!, query.type)
      .filter(({ merchantName, merchantCode }) => `${merchantName}${merchantCode}`.includes(query.keyWord ?? ''))
      .map(({ tab: _, isDone: _done, ...row }) => row)
    return fireReply({
      tableData: pageOf(found, query.pageIndex!, query.pageRows), pageParam: { totalRows: found.length },
    })
  },
  'POST getPointListForAppNew': ({ body }: Call<MonitorQuery>) =>
    fireReply(pageOf(
      storeMonitors.filter(
        ({ buildId, merchantName }) => buildId === body.buildId && merchantName.includes(body.midMerchantName)
      ),
      body.pageNo, body.pageSize,
    )),
  'POST updateException': ({ body }: Call<{ id: string; handlingInfo: string }>) =>
    settled(settleStore(body.id, { runResult: body.handlingInfo })),
  'POST updateExceptionNew': ({ body }: Call<{ id: string; handlingInfo: string; picUrls: string }>) =>
    settled(settleStore(body.id, { runResult: body.handlingInfo, picUrls: body.picUrls })),
  'POST pointFeedback': ({ body }: Call<{ id: string; picUrls: string; runResult: string; runTime: string }>) =>
    settled(settleStore(body.id, { picUrls: body.picUrls, runResult: body.runResult, runTime: body.runTime })),
  'POST queryCloseStoreStatusHistoryData': ({ body }: Call<{ beginTime: string; endTime: string }>) =>
    statusBetween(body.beginTime, body.endTime),
  'POST v5/getCloseInfluxConstantData': ({ body }: Call<{
    pageNo: number; pageSize: number; params: { beginTime: string; endTime: string }
  }>) => fireReply(pageOf(powerBetween(body.params.beginTime, body.params.endTime), body.pageNo, body.pageSize)),
})

defineModules('sbss', [
  [
    '商户管理', '闭店用电与厨房监测', 'iot-facility/index/device5', '/pages/subsystem/iot-facility/merchant-manage/index',
    { PERMISSION_KEY_: 'merchantClose' },
  ],
])
