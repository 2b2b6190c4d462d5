import { pickFrom } from '@/hooks/pick'
import { Refusal } from '@/hooks/submit'
import { defineForm, type Field, type Model } from '@/utils/fields'
import { parseJson } from '@/utils/json'
import type { Option } from '@/utils/options'
import type { Choices, Ledger, Params } from './ledger'
import {
  buildings, deviceTypes, dictionary, floorOption, floorsOf, type PlacedFloor, pointTypes, subsystems, systems,
} from './sources'

/** The filter page's form: its choices by their keys, and what has been typed. */
type Item = Record<string, string | undefined>
interface Stored {
  selectedValues?: Record<string, Item[] | Item | null>
  inputValues?: Params
}

interface Choice {
  key: string
  label: string
  placeholder?: string
  /** What it narrows in the query. */
  param: string
  /** Under which names an entry is stored. */
  names: [value: string, text: string]
  single?: boolean
  /** What must be chosen first, and what is said where it is missing. */
  needs?: [key: string, text: string]
  source: (form: Choices) => Promise<Option[]>
  clears?: string[]
}
interface Typed {
  key: string
  label: string
  param: string
  placeholder?: string
}

const building: Omit<Choice, 'param'> =
  { key: 'building', label: '所属楼座', names: ['id', 'name'], source: buildings, clears: ['floor'] }
const floor: Omit<Choice, 'param'> = {
  key: 'floor', label: '所属楼层', names: ['id', 'name'], needs: ['building', '请先选择所属楼座'],
  source: ({ building: chosen = [] }) =>
    floorsOf(chosen.map(({ value, text }) => ({ localId: String(value), localName: text }))),
}
const valueOf = (chosen?: Option[]) => String(chosen?.[0]?.value)

const forms: Record<Ledger['kind'], { choices: Choice[]; texts: Typed[] }> = {
  equipment: {
    choices: [
      { ...building, param: 'buildingId' }, { ...floor, param: 'floorId' },
      {
        key: 'system', label: '所属系统', param: 'system', names: ['CODE_', 'NAME_'], single: true, source: systems,
        clears: ['subSystem', 'deviceType'],
      },
      {
        key: 'subSystem', label: '所属子系统', param: 'subSystem', names: ['CODE_', 'NAME_'], single: true,
        needs: ['system', '请先选择所属系统'], source: ({ system }) => subsystems(valueOf(system)), clears: ['deviceType'],
      },
      {
        key: 'deviceType', label: '设备类型', param: 'classCode', names: ['code', 'name'],
        needs: ['subSystem', '请先选择所属子系统'], source: ({ subSystem }) => deviceTypes(valueOf(subSystem)),
      },
      {
        key: 'manageUnitType', label: '管理单元类型', param: 'snapSpaceType', names: ['value', 'name'],
        source: () => dictionary('space_type_fourth'),
      },
      {
        key: 'compartmentType', label: '隔间类型', param: 'compartmentSpaceType', names: ['value', 'name'],
        source: () => dictionary('space_type_fifth'),
      },
    ],
    texts: [
      { key: 'deviceName', label: '设备名称', param: 'name' }, { key: 'deviceCode', label: '设备编号', param: 'equipNo' },
      { key: 'manageUnitName', label: '管理单元名称', param: 'snapName' },
      { key: 'manageUnitCode', label: '管理单元编号', param: 'snapCode' },
      { key: 'compartmentName', label: '隔间名称', param: 'compartmentName' },
      { key: 'compartmentCode', label: '隔间编号', param: 'compartmentCode' },
    ],
  },
  point: {
    choices: [
      { ...building, param: 'building' }, { ...floor, param: 'floor' },
      {
        key: 'deviceType', label: '点位类型', placeholder: '请选择设备类型', param: 'deviceType', names: ['code', 'name'],
        source: pointTypes,
      },
    ],
    texts: [
      { key: 'deviceName', label: '点位名称', placeholder: '请输入设备名称', param: 'pointName' },
      { key: 'deviceCode', label: '点位编号', placeholder: '请输入设备编号', param: 'pointNumber' },
      { key: 'hostNum', label: '主机号', param: 'hostNum' }, { key: 'loopCode', label: '回路号', param: 'loopCode' },
      { key: 'pointCode', label: '点位号', param: 'pointCode' },
      { key: 'transmissionNumber', label: '传输设备编号', param: 'transmissionNumber' },
    ],
  },
}

/** A floor is stored with its building. */
function itemOf({ key, names: [value, text] }: Choice, option: Option): Item {
  if (key !== 'floor') return { [value]: String(option.value), [text]: option.text }
  const { floorId: id, floorName: name, buildingKey: buildingId, buildingName } = option.record as PlacedFloor
  return { id, name, buildingId, buildingName }
}
function optionOf({ key, names: [value, text] }: Choice, item: Item): Option {
  if (key !== 'floor') return { value: item[value] ?? '', text: item[text] ?? '' }
  const { id: floorId = '', name: floorName = '', buildingId: buildingKey = '', buildingName = '' } = item
  return floorOption({ floorId, floorName, buildingKey, buildingName })
}

function chooserField(choice: Choice): Field {
  const { key, label, placeholder = '请选择', single, needs, source, clears = [] } = choice
  /** Ticks on device types outlive a sheet that was closed without "完成", but no other choice. */
  const keepsTicks = key === 'deviceType' && needs
  let left: { of?: Option[]; ticks?: Option[] } = {}
  return {
    key, label, placeholder, kind: 'ask', format: chosen => (chosen as Option[]).map(({ text }) => text).join(', '),
    async ask(model: Model) {
      const form = model as Choices
      if (needs && !form[needs[0]]![0]?.value) throw new Refusal(needs[1])
      const before = form[key]!
      const chosen = await pickFrom(() => source(form), {
        title: `${label}选择`, placeholder: `搜索${label.replace('所属', '')}`, top: '', narrows: true, multiple: !single,
        done: '完成', selected: (left.of === before && left.ticks) || before,
        onTick: ticks => keepsTicks && (left = { of: before, ticks }),
      })
      if (chosen) left = {}
      const isSame = single && chosen?.[0]?.value === before[0]?.value
      return chosen && !isSame ? { [key]: chosen, ...Object.fromEntries(clears.map(name => [name, []])) } : undefined
    },
  }
}

export function filtersOf(ledger: Ledger) {
  const { choices, texts } = forms[ledger.kind]
  const start = (): Model => Object.fromEntries([
    ...choices.map(({ key }) => [key, []]), ...texts.map(({ key }) => [key, '']),
  ])
  const isDevices = ledger.kind === 'equipment'
  return {
    start,
    fields: [...choices.map(chooserField), ...defineForm<Record<string, string>>(texts)],
    params(form: Model): Params {
      const ids = choices.map(choice => [choice.param, (form[choice.key] as Option[])
        .map(option => itemOf(choice, option)[choice.names[0]]).join(',')])
      const typed = texts.map(({ key, param }) => [param, String(form[key])])
      return { ...ledger.params(), ...Object.fromEntries([...ids, ...typed]), ...(!isDevices && { keyWord: '' }) }
    },
    /** One key serves both ledgers, in two forms, so that neither takes what the other has left. */
    keepsAtOnce: isDevices,
    keep(form: Model) {
      const stored: Stored = {
        selectedValues: Object.fromEntries(choices.map(choice => {
          const items = (form[choice.key] as Option[]).map(option => itemOf(choice, option))
          return [choice.key, choice.single ? items[0] ?? null : items]
        })),
        inputValues: Object.fromEntries(texts.map(({ key }) => [key, String(form[key])])),
      }
      return isDevices ? stored : JSON.stringify(stored)
    },
    kept(left: unknown): Model {
      const stored = isDevices ? left : parsed(left)
      if (typeof stored !== 'object' || stored === null) return {}
      const { selectedValues = {}, inputValues = {} } = stored as Stored
      const optionsOf = (choice: Choice) =>
        [selectedValues[choice.key] ?? []].flat().map(item => optionOf(choice, item))
      return Object.fromEntries([
        ...choices.map(choice => [choice.key, optionsOf(choice)]),
        ...texts.map(({ key }) => [key, inputValues[key] ?? '']),
      ])
    },
  }
}
function parsed(text: unknown) {
  try {
    return typeof text === 'string' ? parseJson(text) : undefined
  } catch {
    return undefined
  }
}
