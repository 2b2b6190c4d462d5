/*
 * Answers the kitchen monitor's requests: the building parts, merchants and type codes to filter
 * by, the lists of points, the commands to a host and the registration of a new one. The lists
 * read the shared kitchenPoints, registration puts new points in front of it, and the test command
 * changes a point in place, so later lists show both. A request that cannot be met ends in a
 * thrown refusal before anything has been changed.
 */
import type { KitchenPoint, KitchenPointQuery } from '../../src/api/service/kitchen-monitor.ts'
import { buildingById } from '../buildings.ts'
import { brokenHost, hosts, kitchenPoints, kitchenTabs } from '../kitchens.ts'
import { type Merchant, merchantsOf } from '../places.ts'
import { type Call, refuse, service } from '../service.ts'
import { newId, pageOf } from '../store.ts'
import { hoursAgo } from '../time.ts'

/**
 * Read in both directions: merchants get their code from it, and the list of type codes turns its
 * entries round into code and name.
 */
const types: Record<Merchant['kind'], string> = { 餐饮: 'CY', 零售: 'LS', 服务: 'FW' }
const merchantsIn = (buildingId: string) => merchantsOf(buildingById(buildingId)?.plazaId ?? '')

/**
 * The tab is fixed once, when the service is defined; the function returned then runs for each
 * request.
 */
const listed = (tab: keyof typeof kitchenTabs) => ({ body }: Call<KitchenPointQuery>) => {
  // Pairs a point's own field name with the value asked for, as the two differ for the merchant
  // type. Empty values drop out here, so an unset filter restricts nothing.
  const wanted = ([
    ['devTypeCode', body.devTypeCode], ['vekBuilding', body.vekBuilding], ['floorId', body.floorId],
    ['merchantTypeCode', body.midMerchantTypeCode],
  ] as const).filter(([, value]) => value)
  // Building and tab have to fit in every case. With no filters left, every() is true and the
  // whole tab of the building remains. Name and number match on any part of the text, and an empty
  // search text matches all points.
  const found = kitchenPoints.filter(point => point.buildingId === body.buildIngId && kitchenTabs[tab](point)
    && wanted.every(([key, value]) => point[key] === value)
    && (point.merchantName ?? '').includes(body.midMerchantName)
    && (point.pointNumber ?? '').includes(body.pointNumber))
  return { list: pageOf(found, body.pageNumber, body.pageSize) }
}

service('/api/api-xf-fire/fire/kitchenMonitor', {
  'POST getVekBuildingInfo': ({ body }: Call<{ buildingId: string }>) =>
    ({
      [`V${body.buildingId}`]: `${buildingById(body.buildingId)?.buildingName ?? ''}主楼`,
      [`V${body.buildingId}B`]: '室外步行街',
    }),
  'POST getMerchantByBuildIng': ({ body }: Call<{ buildingId: string; midMerchantTypeCode: string }>) =>
    merchantsIn(body.buildingId)
      .filter(({ kind }) => !body.midMerchantTypeCode || types[kind] === body.midMerchantTypeCode)
      .map(({ id, merchantName, kind, shopNo }) => ({
        merchantId: id, merchantName, merchantTypeCode: types[kind], merchantTypeName: kind,
        merchantCode: `SH${shopNo}`,
      })),
  'POST queryAlarmPointList': listed('alarm'),
  'POST queryExceptionPointList': listed('exception'),
  'POST getPointList': listed('all'),
})

interface Host {
  hostId: string
  buildingId: string
  vekBuilding: string
  floor: string
  merchantName: string
  merchantTypeCode: string
  equipAPosition: string
  list: { hostId: string; hostType: string; equipAPosition: string }[]
}

service('/api/api-xf-fire', {
  'GET base-building-floor/getFloors/:id': ({ params }) => [-2, -1, 1, 2, 3, 4, 5].map(floor => ({
    floor, type: ['东区', '西区'].map((name, index) => ({ id: `${params.id}${floor}${index}`, name })),
  })),
  'POST fire/metadate-code/selectCodeTypeList': () => Object.entries(types).map(([name, code]) => ({ code, name })),
  'POST kitchenDeviceOrderLog/sendCommand'({ body: { hostId } }: Call<{ hostId: string }>) {
    // The broken host is tested first, so it is refused even if hosts has an entry for it. A host
    // without an entry counts as offline; an empty message means the command went through.
    const message = hostId === brokenHost ? '节点1:通道不存在/' : hosts[hostId] ? '' : '设备不在线，请检查主机电源与网络'
    if (message) throw refuse(message, { message })
    return hosts[hostId]
  },
  'POST kitchenDeviceOrderLog/sendUpdateAlarmTimeCommand'({ body }: Call<{ pointId: string; testFlag: string }>) {
    // find() gives the stored object, not a copy, so setting testButton below is enough for the
    // lists to show it.
    const point = kitchenPoints.find(({ id }) => id === body.pointId)
    if (!point) throw refuse('设备不存在')
    point.testButton = body.testFlag
  },
  'POST fire/kitchenSignA/addBasePointInfo'({ body }: Call<Host>) {
    // Points of one host share its hostId, so a single match shows that it is registered. The test
    // comes before any point is built.
    if (kitchenPoints.some(({ hostId }) => hostId === body.hostId)) throw refuse('该主机已注册')
    // Builds what the points of a host have in common. Type '1' on host H7 gets the point number
    // H7-1, so types should differ within a host.
    const point = (hostType: string, position: string): KitchenPoint => ({
      id: newId(), hostId: body.hostId, did: hostType, hostType, devTypeCode: 'WXDHLRMK', devTypeName: '动火离人设备',
      position,
      pointNumber: `${body.hostId}-${hostType}`, merchantName: body.merchantName, reportTime: hoursAgo(),
      onlineState: 1,
      signalLevel: '04', batteryStatus: 26, outageStatus: '51', testButton: '2', dhlrAlarmSignal: '1',
    })
    // The host itself becomes the first point, with type '1'; a list of two devices therefore
    // gives three points.
    const added = [
      point('1', body.equipAPosition),
      ...body.list.map(({ hostType, equipAPosition }) => point(hostType, equipAPosition)),
    ]
    // The place is the same for the whole host and is added here. One unshift with all points
    // keeps their order and sets them ahead of the older ones.
    kitchenPoints.unshift(...added.map(one => ({
      ...one, buildingId: body.buildingId, floorId: body.floor, merchantTypeCode: body.merchantTypeCode,
      vekBuilding: body.vekBuilding,
    })))
    return { msg: '设备注册成功' }
  },
})
