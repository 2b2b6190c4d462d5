import { type AlarmPoint, alarmPointApi } from '@/api/service/ledger'
import type { Option } from '@/utils/options'
import { ledgerProject } from '../common/project'
import { type Chooser, found, idsOf, type Ledger } from './ledger'
import { buildings, floorsOf, type PlacedFloor, pointTypes } from './sources'

const choosers: Chooser[] = [
  {
    key: 'buildings', label: '楼座', title: '楼座选择', search: '请输入楼座名称', exact: true, clears: 'floors',
    source: () => buildings, params: chosen => ({ building: idsOf(chosen) }),
  },
  {
    key: 'floors', label: '楼层', title: '楼层选择', search: '请输入楼层名称', exact: true,
    needs: choices => (choices.buildings!.length ? undefined : '请先选择楼座'),
    source: choices => () =>
      floorsOf(choices.buildings!.map(({ value, text }) => ({ localId: String(value), localName: text }))),
    params: chosen => ({ floor: chosen.map(({ record }) => (record as PlacedFloor).floorId).join(',') }),
  },
  {
    key: 'types', label: '点位类别', title: '点位类别选择', search: '请输入点位类别名称', exact: true,
    source: () => pointTypes, params: chosen => ({ deviceType: idsOf(chosen) }),
  },
]

/** The points of a plaza's fire alarm system. */
export const alarmPoints: Ledger = {
  kind: 'point',
  root: 'pages/subsystem/bms-construction/deviceAlarm',
  titles: { list: '报警点信息管理', detail: '点位信息', editing: '点位信息编辑' },
  grows: false,

  list: async query => (await alarmPointApi.getPointList(query))?.data ?? [],
  read: async (id, isTemp) =>
    found(await (isTemp ? alarmPointApi.getTempPointMsg(id) : alarmPointApi.getPointMsg(id))),
  temps: alarmPointApi.getTempPointList,
  save: alarmPointApi.savePoint,
  remove: alarmPointApi.deletePoint,
  copy: (ids, adjustmentId) =>
    alarmPointApi.addTempPoint({ ids, adjustmentId, projectId: ledgerProject().projectId }),

  listed: ({ id = '', pointName, floorName, deviceTypeName, pointNumber }: AlarmPoint) => ({
    id, title: pointName || '-', parts: [floorName, deviceTypeName, pointNumber].map(text => text || '-'),
  }),
  card: ({ pointName, floorName, deviceTypeName, pointNumber }: AlarmPoint) =>
    [pointName, floorName, deviceTypeName, pointNumber],
  rows: [
    { label: '所属项目', value: 'projectName' }, { label: '所属楼座', value: 'buildingName' },
    { label: '所属楼层', value: 'floorName' }, { label: '点位类型', value: 'deviceTypeName' },
    { label: '点位名称', value: 'pointName', lead: true }, { label: '点位编号', value: 'pointNumber' },
    { label: '主机号', value: 'hostNum' }, { label: '回路号', value: 'loopCode' }, { label: '点位号', value: 'pointCode' },
    { label: '本机实际主机号', value: 'localHostNum' }, { label: '本地实际回路号', value: 'hostLoopCode' },
    { label: '防火分区', value: 'zoneName' }, { label: '传输设备编号', value: 'transmissionNumber' },
    { label: '是否特批点位', value: ({ spePoint }) => (spePoint === '1' ? '是' : '否') },
  ],

  params: () => ({
    project: ledgerProject().projectId, building: '', floor: '', deviceType: '', pointName: '', pointNumber: '',
    hostNum: '', loopCode: '', pointCode: '', transmissionNumber: '', snapId: '',
  }),
  choosers,
  keepsTicks: false,
  keepsText: true,
  top: '报警点类型',
  levels: [pointTypes],
  browse: ([type]: Option[]) => ({ deviceType: String(type?.value) }),
  async counts() {
    const counts = (await alarmPointApi.getPointTypeCount(ledgerProject().projectId)) ?? []
    return Object.fromEntries(counts.map(({ deviceType, count }) => [deviceType, count]))
  },
}
