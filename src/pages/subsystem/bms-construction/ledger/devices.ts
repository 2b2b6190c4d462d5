import { type Device, type DictEntry, equipmentApi, type LedgerDevice } from '@/api/service/ledger'
import type { Option } from '@/utils/options'
import { ledgerProject } from '../common/project'
import { type Chooser, found, idsOf, type Ledger } from './ledger'
import {
  buildings, deviceTypes, dictionary, floorsOf, opening, type PlacedFloor, subsystems, systems,
} from './sources'

/** The ledger names the place of a device, and its space, in its own way. */
export const adjusted = ({
  projectIdName, buildingId, buildingIdName, floorId, floorIdName, ...device
}: LedgerDevice): Device => ({
  ...device, projectName: projectIdName, building: buildingId, buildingName: buildingIdName, floor: floorId,
  floorName: floorIdName, spaceIdName: device.spaceName,
})

const floorsIn = (chosen: Option[]) => chosen.map(({ record }) => record as PlacedFloor)

const choosers: Chooser[] = [
  {
    key: 'filter', label: '数据筛选', title: '数据筛选', search: '请输入', single: true, exact: 'choosing',
    needed: '请选择筛选项', source: () => () => dictionary('equipmentFilter'),
    params([chosen], isChoosing) {
      const { dicId = '', value = '' } = (chosen?.record ?? {}) as Partial<DictEntry>
      return { equipmentFilter: isChoosing ? dicId : value }
    },
  },
  {
    key: 'floors', label: '楼层筛选', title: '楼层选择', search: '请输入', top: '楼座', exact: true,
    source: () => async ({ parent }) => (parent
      ? floorsOf([{ localId: String(parent.value), localName: parent.text }]) : opening(await buildings())),
    params: chosen => ({
      buildingId: [...new Set(floorsIn(chosen).map(({ buildingKey }) => buildingKey))].join(','),
      floorId: floorsIn(chosen).map(({ floorId }) => floorId).join(','),
    }),
  },
  {
    key: 'types', label: '设备类型', title: '设备类型选择', search: '请输入', top: '系统', needed: '请选择设备类型',
    source: () => async ({ path }) => {
      const above = String(path.at(-1)?.value)
      return path.length === 2 ? deviceTypes(above) : opening(path.length ? await subsystems(above) : await systems())
    },
    params: chosen => ({ classCode: idsOf(chosen) }),
  },
]

/** The devices that are installed in a plaza. */
export const devices: Ledger = {
  kind: 'equipment',
  root: 'pages/subsystem/bms-construction/deviceManager',
  titles: { list: '设备信息管理', detail: '设备信息', editing: '设备信息编辑' },
  grows: true,

  list: async query => ((await equipmentApi.getDeviceList(query))?.data ?? []).map(adjusted),
  read: async (id, isTemp) => (isTemp
    ? found(await equipmentApi.getEquipmentTempPoint(id)) : adjusted(found(await equipmentApi.getDeviceDetail(id)))),
  temps: equipmentApi.getTempPointList,
  save: equipmentApi.savePoint,
  remove: equipmentApi.deletePoint,
  copy: (ids, adjustmentId) => equipmentApi.addTempPointList({ ids, adjustmentId }),

  listed: ({ id = '', name, classCodeName, equipNo, spaceFullName }: Device) => ({
    id, title: name || '--', parts: [classCodeName, equipNo, spaceFullName].map(text => text || '--'),
  }),
  card: ({ name, floorName, classCodeName, equipNo }: Device) => [name, floorName, classCodeName, equipNo],
  rows: [
    { label: '所属项目', value: 'projectName' }, { label: '所属楼座', value: 'buildingName' },
    { label: '所属楼层', value: 'floorName' }, { label: '设备类型', value: 'classCodeName' },
    { label: '所属系统', value: 'systemName' }, { label: '所属子系统', value: 'subSystemName' },
    { label: '设备名称', value: 'name', lead: true }, { label: '设备编号', value: 'equipNo' },
    { label: '上级设备', value: 'supIdName' }, { label: '所属空间', value: 'spaceName' },
  ],

  params: () => ({
    projectId: ledgerProject().projectId, buildingId: '', floorId: '', system: '', subSystem: '', classCode: '',
    equipNo: '', name: '', snapSpaceType: '', snapCode: '', snapName: '', compartmentSpaceType: '', compartmentCode: '',
    compartmentName: '', equipmentFilter: '',
  }),
  choosers,
  keepsTicks: true,
  keepsText: false,
  top: '系统',
  levels: [
    systems, ([system]) => subsystems(String(system!.value)), ([, subsystem]) => deviceTypes(String(subsystem!.value)),
  ],
  browse([system, subsystem, type]) {
    return { system: String(system?.value), subSystem: String(subsystem?.value), classCode: String(type?.value) }
  },
}
