/*
 * Answers requests about building records and their device points, fills the filter drop-downs and
 * registers two modules that open the matching pages. The handlers pass query or body values to
 * the archive store and shape what comes back, keeping no state here. Both edits demand the
 * editing right before they reach the store, and refuse with a message when it yields nothing to
 * change.
 */
import type { BuildingRecord, DevicePoint, PagedPoints } from '../../src/api/service/architecture.ts'
import {
  archived, brands, changesOf, pointById, pointsToComplete, properties, recordOfPoint, statisticsOf, summaryOf,
  updatePoint,
} from '../archive.ts'
import { devices } from '../fire-devices.ts'
import { defineModules } from '../modules.ts'
import { demand } from '../rights.ts'
import { type Call, fireRefusal, service } from '../service.ts'
import { pageOf } from '../store.ts'

const editing = 'buildingInfoEdit'
/**
 * Blank values are dropped and repeats collapse in first-seen order, then ids count from 1: values
 * A, '', B, A give A the id '1' and B the id '2'. The ids are positions only, so they can shift
 * when the devices change.
 */
const texts = (key: 'zoneName' | 'fasName' | 'devTypeName') =>
  [...new Set(devices.map(device => device[key]).filter(Boolean))]
    .map((text, index) => ({ id: String(index + 1), text }))

service('/api/api-xf-fire/base-device-point-app', {
  'GET getBuildingById'({ query }) {
    const building = archived(query.id)
    return building && summaryOf(building)
  },
  'GET countPointProportion': ({ query }) => statisticsOf(query.id!),
  'GET devicePointChanges'({ query }) {
    // The order of the type codes must match the order of the names on the left: '1' fills
    // addMonthCount and '4' fills delQuarterCount. devicePointChangesList pages through the same
    // lists, so these counts agree with it.
    const [addMonthCount, delMonthCount, addQuarterCount, delQuarterCount] =
      ['1', '2', '3', '4'].map(type => changesOf(query.id!, type).length)
    return { addMonthCount, delMonthCount, addQuarterCount, delQuarterCount }
  },
  'POST devicePointChangesList': ({ body: { page, pageSize, requestParam: { id, type } } }: Call<PagedPoints>) =>
    ({ records: pageOf(changesOf(id, type!), page, pageSize) }),
  'POST getPointsByDesc': ({ body: { page, pageSize, requestParam } }: Call<PagedPoints>) => ({
    records: pageOf(pointsToComplete(requestParam.id), page, pageSize).map(recordOfPoint)
      .map(({ id, pointCode: pointNumber, devTypeName }) => ({ id, pointNumber, devTypeName })),
  }),
  'GET queryDevicePointById': ({ query }) => pointById(query.id),
  'POST updateDevicePoint'({ user, body }: Call<DevicePoint>) {
    demand(user, editing, '您没有修改点位信息的权限')
    return updatePoint(body) || fireRefusal('点位已删除，无法修改')
  },
})

service('/api/api-xf-fire/drop-down', {
  'GET queryFireAreaDropDown': () => texts('zoneName'),
  'GET queryDevDropDown': () => texts('devTypeName'),
  'GET queryFireDropDown': () => texts('fasName'),
  'GET queryDropDown/:id': ({ params }) =>
    (properties[params.id!] ?? []).map((name, index) => ({ value: String(index), name })),
})

service('/api/api-xf-fire/base-building', {
  'GET queryBrandModelList': () => brands,
  'GET getBaseBuildApp/:id'({ params }) {
    const building = archived(params.id)
    if (!building) return null
    // The rest pattern builds a new object without jurisdictionVal, so the archived record keeps
    // that field.
    const { jurisdictionVal: _, ...record } = building
    return record
  },
  'POST edit'({ user, body }: Call<BuildingRecord>) {
    demand(user, editing, '您没有修改建筑信息的权限')
    const building = archived(body.id)
    if (!building) return fireRefusal('建筑不存在')
    // Fields missing from the body keep their present values, so a partial edit is enough.
    Object.assign(building, body)
    return true
  },
})

const archivePages = '/pages/subsystem/iot-facility/architecture'
// The second address is built once, as the module loads: it names whichever point heads the list
// of building 170001 at that moment.
defineModules('sbss', [
  [
    '待补全点位', '缺少资料的设备点位', 'iot-facility/index/jzxx', `${archivePages}/toBeCompleted?id=170001`,
    { PERMISSION_KEY_: 'buildingToBeCompletedList' },
  ],
  [
    '点位修改', '补全一个设备点位', 'iot-facility/index/jzxx',
    `${archivePages}/point-detail?id=${pointsToComplete('170001')[0]?.pointId}&type=edit`,
    { PERMISSION_KEY_: 'buildingPointsAdministration' },
  ],
])
