import type { DictEntry, LedgerQuery } from '@/api/service/ledger'
import { storage } from '@/runtime'
import type { Option } from '@/utils/options'
import { ledgerProject, listStateKey } from '../common/project'
import { type Choices, pageQuery, type Params, type PointRow } from './ledger'
import { floorOption, type PlacedFloor } from './sources'

/** How the user has left the list of devices. */
export interface ListView {
  isFiltered: boolean
  /** What he has searched and filtered for, with the rows that were found, and how many pages they are. */
  params: Params
  choices: Choices
  rows: PointRow[]
  rowPages: number
  /** His way down, and how many pages he has seen at its end. */
  path: Option[]
  pages: number
}

const steps = ['系统', '子系统', '设备类型', '设备']
/** The view as it lies in the storage. */
interface Stored {
  filterParams: LedgerQuery
  deviceList: { id: string; name: string; type: string; code: string; compartment: string }[]
  isFilterContentVisible: boolean
  pageNo: number
  pageSize: number
  showDevices: boolean
  currentStep: number
  slctSystemCode: string
  slctSubsystemCode: string
  slctDeviceTypeCode: string
  selectedSelectItem: DictEntry | null
  selectedFloors: PlacedFloor[]
  selectedDeviceItems: { code: string; name: string }[]
  deviceTypeBreadcrumb: string[]
  floorBreadcrumb: string[]
  routes: string[]
}

export function keepView({ isFiltered, params, choices, rows, rowPages, path, pages }: ListView) {
  const [system = '', subsystem = '', type = ''] = path.map(({ value }) => String(value))
  const { filter = [], floors = [], types = [] } = choices
  const stored: Stored = {
    filterParams: pageQuery(1, rowPages * 10, params),
    deviceList: rows.map(({ id, title, parts: [type = '', code = '', compartment = ''] }) =>
      ({ id, name: title, type, code, compartment })),
    isFilterContentVisible: isFiltered, pageNo: 1, pageSize: pages * 10, showDevices: path.length === steps.length - 1,
    currentStep: path.length, slctSystemCode: system, slctSubsystemCode: subsystem, slctDeviceTypeCode: type,
    selectedSelectItem: (filter[0]?.record as DictEntry | undefined) ?? null,
    selectedFloors: floors.map(({ record }) => record as PlacedFloor),
    selectedDeviceItems: types.map(({ value, text }) => ({ code: String(value), name: text })),
    deviceTypeBreadcrumb: [steps[0]!, ...path.map(({ text }) => text)], floorBreadcrumb: ['楼座'], routes: steps,
  }
  storage.set(listStateKey, stored)
}

/** Nothing where he has left it for good, or for another plaza. */
export function keptView(): ListView | undefined {
  const stored = storage.get<Partial<Stored>>(listStateKey) || undefined
  const { params = {}, pageSize: found = 10 } = stored?.filterParams ?? {}
  if (!stored || params.projectId !== ledgerProject().projectId) return
  const { selectedSelectItem: filter, selectedFloors = [], selectedDeviceItems = [], deviceList = [] } = stored
  const codes = [stored.slctSystemCode, stored.slctSubsystemCode, stored.slctDeviceTypeCode]
  return {
    isFiltered: stored.isFilterContentVisible ?? false, params,
    choices: {
      filter: filter ? [{ value: filter.value, text: filter.name, record: filter }] : [],
      floors: selectedFloors.map(floorOption),
      types: selectedDeviceItems.map(({ code, name }) => ({ value: code, text: name })),
    },
    rows: deviceList.map(({ id, name, type, code, compartment }) =>
      ({ id, title: name, parts: [type, code, compartment] })),
    rowPages: found / 10,
    path: codes.slice(0, stored.currentStep ?? 0)
      .map((value = '', at) => ({ value, text: stored.deviceTypeBreadcrumb?.[at + 1] ?? value })),
    pages: (stored.pageSize ?? 10) / 10,
  }
}
