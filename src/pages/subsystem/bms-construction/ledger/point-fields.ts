import {
  type AlarmPoint, alarmPointApi, type Device, type DeviceClass, equipmentApi, type Space,
} from '@/api/service/ledger'
import { pickFrom } from '@/hooks/pick'
import { Refusal } from '@/hooks/submit'
import { defineForm, type Field, firstFailure, type Model, type Rule } from '@/utils/fields'
import { type Option, type OptionSource, toOptions } from '@/utils/options'
import { ledgerProject } from '../common/project'
import { devices } from './devices'
import { type Ledger, pageQuery } from './ledger'
import { buildings, floors } from './sources'

/** The form of a point: what its ledger asks for, of a new one and of one that is there. */
export interface PointForm {
  /** Everything that is sent, in its order. */
  start: () => Record<string, string>
  fields: (isNew: boolean) => Field[]
  /** What the user would lose. */
  watched: string[]
  /** The number of a new point follows from these … */
  numbered: string[]
  numberKey: string
  /** … as far as they give one. */
  numberOf: (form: Model) => string | Promise<string>
}

const blank = (keys: string): Record<string, string> => Object.fromEntries(keys.split(' ').map(key => [key, '']))
const emptied = (...groups: string[]) => blank(groups.join(' '))
const floor = 'floor floorName'
const deviceType = 'classCode classCodeName system systemName subSystem subSystemName'
const parent = 'supId supIdName'
const space = 'spaceId spaceName spaceType spaceCode spaceIdName spaceFullName'
const pointType = 'deviceType deviceTypeName'

interface Choice<Row> {
  key: string
  textKey: string
  label: string
  /** As its sheet names it. */
  name: string
  required?: string
  /** Asks for a choice where none is confirmed. */
  needed?: string
  /** What must be there first. */
  needs?: (form: Model) => Rule[]
  /** Searches heed the case of letters. */
  exact?: boolean
  /** Its search stays until it opens again. */
  keepsSearch: boolean
  search?: false
  source: (form: Model) => OptionSource<Row>
  /** What the form takes over; nothing has been chosen where there is no option. */
  changes: (chosen?: Option<Row>) => Model
}

/** A choice that counts when it is confirmed, and only among what has loaded. */
function choice<Row>(
  { key, textKey, label, name, required, needed, needs, keepsSearch, exact, search, source, changes }: Choice<Row>,
): Field {
  let typed = ''
  return {
    key, label, required, placeholder: `请选择${name}`, kind: 'ask', format: (_, form) => String(form[textKey] ?? ''),
    async ask(form) {
      const missing = firstFailure(needs?.(form) ?? [])
      if (missing) throw new Refusal(missing)
      const loaded = new Map<unknown, Option<Row>>()
      const ask = source(form)
      const value = form[key] as string
      const chosen = await pickFrom<Row>(async query => {
        const reply = await ask(query)
        for (const option of 'options' in reply ? reply.options : reply) loaded.set(option.value, option)
        return reply
      }, {
        title: `选择${name}`, placeholder: `请输入${name.replace('所属', '')}名称`, top: '', narrows: true, search, exact,
        done: '完成', needed, selected: value ? [{ value, text: String(form[textKey]) }] : [], typed,
        onType: text => keepsSearch && (typed = text),
      })
      if (!chosen) return
      const option = loaded.get(chosen[0]?.value)
      return chosen.length && !option ? undefined : changes(option)
    },
  }
}

/** Building and floor, which both ledgers ask for alike; another one empties what stood there. */
function placeFields(isNew: boolean, exact: boolean, ofFloor: string[], type: string): Field[] {
  const common = { exact, keepsSearch: isNew }
  const gone = isNew ? ofFloor : [type, ...ofFloor]
  return [
    { key: 'projectName', label: '所属项目', kind: 'read' },
    choice({
      ...common, key: 'building', textKey: 'buildingName', label: '所属楼座', name: '楼座', required: '所属楼座不能为空',
      needed: isNew ? '请选择楼座' : undefined, source: () => buildings,
      changes: chosen => (chosen
        ? { building: String(chosen.value), buildingName: chosen.text, ...emptied(floor, ...gone) } : {}),
    }),
    choice({
      ...common, key: 'floor', textKey: 'floorName', label: '所属楼层', name: '楼层', required: '所属楼层不能为空',
      needed: isNew ? '请选择楼层' : undefined, needs: form => [[form.building, '请先选择楼座']],
      source: ({ building }) => async () =>
        toOptions(await floors(building as string), 'localId', 'localName'),
      changes: chosen => (chosen ? { floor: String(chosen.value), floorName: chosen.text, ...emptied(...gone) } : {}),
    }),
  ]
}

/** Its number is made of other fields, and can be typed only once they are there. */
function numberFields(isNew: boolean, field: Field & { key: string }, from: string[], missing: string): Field[] {
  const isReady = (form: Model) => !isNew || from.every(key => String(form[key]).trim())
  const ask = () => Promise.reject(new Refusal(missing))
  return [
    { ...field, when: isReady }, { ...field, kind: 'ask', placeholder: `请输入${field.label}`, ask, when: form => !isReady(form) },
  ] as Field[]
}

const paged = <Row extends object>(rows: Row[] | null | undefined, option: (row: Row) => Option<Row>) =>
  ({ options: (rows ?? []).map(option), hasMore: rows?.length === 10 })

const deviceForm: PointForm = {
  start: () => blank(
    `project projectName building buildingName ${floor} system systemName subSystem subSystemName classCode `
    + `classCodeName name equipNo adjustmentId type ${parent} ${space}`,
  ),
  watched: ['name', 'equipNo', 'building', 'floor', 'classCode', 'spaceId'],
  numbered: ['building', 'floor', 'classCode'],
  numberKey: 'equipNo',
  async numberOf({ building, floor, classCode }) {
    // Their makers number these.
    if (!building || !floor || !classCode || classCode === 'LYXB') return ''
    const next = await equipmentApi.getSeqNo('JD_EQUIPMENT_GEN')
    return next ? [`${building as string}${floor as string}`, classCode, next].join('-') : ''
  },
  fields(isNew) {
    const belongs = isNew ? '所属' : ''
    const needsPlace = (form: Model): Rule[] =>
      [[form.building, `请先选择${belongs}楼座`], [form.floor, `请先选择${belongs}楼层`]]
    const needsType = (form: Model): Rule => [form.classCode, '请先选择设备类型']
    return [
      ...placeFields(isNew, false, [parent, space], deviceType),
      choice<DeviceClass>({
        key: 'classCode', textKey: 'classCodeName', label: '设备类型', name: '设备类型', required: '设备类型不能为空',
        needed: '请选择设备类型', keepsSearch: isNew, needs: needsPlace,
        source: () => async () => toOptions(await equipmentApi.getAllDevice(), 'CODE_', 'NAME_'),
        changes: chosen => ({
          classCode: chosen!.record!.CODE_, classCodeName: chosen!.record!.NAME_,
          system: chosen!.record!.SYSTEM_CODE_ ?? '', systemName: chosen!.record!.SYSTEM_NAME_ ?? '',
          subSystem: chosen!.record!.SUB_SYSTEM_CODE_ ?? '', subSystemName: chosen!.record!.SUB_SYSTEM_NAME_ ?? '',
          ...emptied(parent, space),
        }),
      }),
      ...defineForm<Device>([
        { key: 'systemName', label: '所属系统', kind: 'read', empty: isNew ? '请选择所属系统' : undefined },
        { key: 'subSystemName', label: '所属子系统', kind: 'read', empty: isNew ? '请选择所属子系统' : undefined },
        { key: 'name', label: '设备名称', required: '设备名称不能为空' },
      ]),
      ...numberFields(
        isNew, { key: 'equipNo', label: '设备编号', required: '设备编号不能为空' }, deviceForm.numbered,
        '请先选择所属楼座、所属楼层和设备类型',
      ),
      choice<Device>({
        key: 'supId', textKey: 'supIdName', label: '上级设备', name: '上级设备', keepsSearch: isNew,
        needs: form => [
          ...needsPlace(form),
          ...(isNew ? [] : [[form.system, '所属系统缺失'], [form.subSystem, '所属子系统缺失']] satisfies Rule[]), needsType(form),
        ],
        source: form => async ({ page }) => paged(await devices.list(pageQuery(page, 10, {
          ...devices.params(), buildingId: form.building as string, floorId: form.floor as string,
          system: form.system as string, subSystem: form.subSystem as string, classCode: form.classCode as string,
          adjustmentType: isNew ? 'add' : 'update',
        })), (record: Device) => ({ value: record.id!, text: record.classCodeName ?? '', hint: record.name, record })),
        changes: chosen => ({ supId: chosen?.record!.id ?? '', supIdName: chosen?.text ?? '' }),
      }),
      choice<Space>({
        key: 'spaceId', textKey: 'spaceName', label: '所属空间', name: '所属空间', keepsSearch: isNew,
        needs: form => [...needsPlace(form), needsType(form)],
        source: form => async ({ page }) => paged((await equipmentApi.getZoomList(pageQuery(page, 10, {
          projectId: ledgerProject().projectId, type: 'compartment', buildingId: form.building as string,
          floorId: form.floor as string, isMain: '', code: '', name: '', snapCode: '', snapName: '', snapSpaceType: '',
          isAdjustment: 'true',
        }, 'asc')))?.data, record => ({ value: record.id, text: record.name || '未知空间', hint: record.code, record })),
        changes(chosen) {
          const { id = '', name = '', code = '', spaceType = '', fullPath = '' } = chosen?.record ?? {}
          return {
            spaceId: id, spaceName: isNew ? (chosen?.text ?? '') : name, spaceType, spaceCode: code, spaceIdName: code,
            spaceFullName: fullPath,
          }
        },
      }),
    ]
  },
}

const specials = [{ value: '0', text: '否' }, { value: '1', text: '是' }]
const alarmPointForm: PointForm = {
  start: () => ({
    ...blank(
      `project projectName building buildingName ${floor} ${pointType} pointName pointNumber adjustmentId type hostNum `
      + 'loopCode pointCode localHostNum hostLoopCode zoneName transmissionNumber',
    ),
    spePoint: '0',
  }),
  watched: ['pointName', 'pointNumber', 'building', 'floor', 'deviceType'],
  numbered: ['hostNum', 'loopCode', 'pointCode'],
  numberKey: 'pointNumber',
  numberOf(form) {
    const parts = alarmPointForm.numbered.map(key => String(form[key]).trim())
    return parts.every(Boolean) ? parts.join('-') : ''
  },
  fields: isNew => [
    ...placeFields(isNew, true, [], pointType),
    choice({
      key: 'deviceType', textKey: 'deviceTypeName', label: '点位类型', name: '点位类型', required: '点位类型不能为空',
      needed: '请选择设备类型', keepsSearch: isNew, exact: true,
      source: () => async () => toOptions(await alarmPointApi.getPointType('ALARM_POINT_TYPE_'), 'value', 'name'),
      changes: chosen => ({ deviceType: String(chosen!.value), deviceTypeName: chosen!.text }),
    }),
    { key: 'pointName', label: '点位名称', required: '点位名称不能为空' },
    ...numberFields(
      isNew, { key: 'pointNumber', label: '点位编号', required: '点位编号不能为空' }, alarmPointForm.numbered,
      '请先输入主机号、回路号和点位号',
    ),
    ...defineForm<AlarmPoint>([
      { key: 'hostNum', label: '主机号' }, { key: 'loopCode', label: '回路号' }, { key: 'pointCode', label: '点位号' },
      { key: 'localHostNum', label: isNew ? '本地实际主机号' : '本机实际主机号' },
      { key: 'hostLoopCode', label: '本地实际回路号' }, { key: 'zoneName', label: '防火分区' },
      { key: 'transmissionNumber', label: '传输设备编号' },
      { key: 'spePoint', label: '是否特批点位', kind: 'choice', options: specials, required: isNew },
    ]),
  ],
}

export const formOf = ({ kind }: Ledger) => (kind === 'equipment' ? deviceForm : alarmPointForm)
