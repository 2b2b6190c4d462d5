import { busyWhile } from '@/runtime'
import { dateFormats, toDate } from '@/utils/dates'
import type { Field, Model } from '@/utils/fields'
import type { Option } from '@/utils/options'
import { emptyPlace, longestDeadline, neededAtPlace, shortestDeadline } from './report-form'
import type { ReportOptions, ReportProfile } from './report-profiles'

type Ask = (model: Model) => Promise<Model | undefined | void>
/** How the choices are made that are more than one from a list. */
export type ReportAsks =
  Record<'kind' | 'classification' | 'position' | 'rectifier' | 'fillUnit' | 'plaza' | 'rectifyUnit', Ask>

interface FieldSources {
  profile: ReportProfile
  options: ReportOptions
  /** Waits for the options and what is preset, which may come after the fields. */
  need: () => Promise<void>
  asks: ReportAsks
  isQuick: boolean
  checkTime: string
  /** The danger was found at several places, each with a card of its own. */
  isSeveral: boolean
}

const placeKeys = Object.keys(emptyPlace())

/** The fields of a report as they stand on the page: what is found on the spot first, what is preset last. */
export function reportFields({ profile, options, need, asks, isQuick, checkTime, isSeveral }: FieldSources) {
  const ask = (run: Ask) => ({ kind: 'ask', async ask(model: Model) {
    await busyWhile(need)
    return (await run(model)) || undefined
  } }) as const
  const choice = (list: (model: Model) => Option[]) => ({
    kind: 'choice', options: list, source: (model: Model) => need().then(() => list(model)),
  }) as const
  const daysLater = (days: number) => toDate(checkTime).add(days, 'day').format(dateFormats.day)
  const groups: Field[][] = [
    [
      { key: 'belongUnit', label: '所在单位', ...ask(asks.plaza), textKey: 'belongUnitName' },
      { key: 'addressCode', label: '具体部位', ...ask(asks.position), textKey: 'addressCodeName' },
      { key: 'controlAreaName', label: '部位类型', kind: 'read', empty: '选择具体部位后自动获取' },
    ],
    [
      { key: 'images', label: '隐患照片', kind: 'photos', props: { isOpenThreading: true } },
      { key: 'riskTail', label: '隐患三级分类', ...ask(asks.classification), textKey: 'riskTailName' },
      { key: 'riskResume', label: '隐患简述' },
      { key: 'riskDescribe', label: '隐患描述', kind: 'long', max: 500 },
      { key: 'riskLevel', label: '隐患级别', textKey: 'riskLevelName', ...choice(() => options.levels) },
    ],
    [
      { key: 'rectifyUnit', label: '整改单位', ...ask(asks.rectifyUnit), textKey: 'rectifyUnitName' },
      { key: 'rectifyUser', label: '整改责任人', ...ask(asks.rectifier), textKey: 'rectifyUserName' },
      {
        key: 'rectifyDeadlineTime',
        label: '整改截至时间',
        kind: 'date',
        ...(!isQuick && { min: daysLater(shortestDeadline), max: daysLater(longestDeadline) }),
      },
    ],
    [
      {
        key: 'checkUnitType', label: '检查单位类型', ...ask(asks.kind), readonly: isQuick && profile.hasSubKind,
        format: (_: unknown, { checkUnitTypeName, checkUnitTypeSubName }: Model) => [
          checkUnitTypeName, !profile.hasSubKind && checkUnitTypeSubName,
        ].filter(Boolean).join('/'),
      },
      {
        key: 'checkUnitTypeSub', label: '检查单位子类型', textKey: 'checkUnitTypeSubName', when: () => profile.hasSubKind,
        ...choice(({ checkUnitType }) => options.kinds.find(({ value }) => value === checkUnitType)?.children ?? []),
      },
      { key: 'checkType', label: '检查类型', textKey: 'checkTypeName', ...choice(() => options.checkTypes), search: true },
      { key: 'checkTime', label: '检查时间', kind: 'date' },
      { key: 'fillUnit', label: '填报单位', ...ask(asks.fillUnit), textKey: 'fillUnitName' },
    ],
  ]
  const more: Field[] = [
    { key: 'riskType', label: '隐患类别', textKey: 'riskTypeName', ...choice(() => options.categories) },
    { key: 'checkPlanName', label: '检查计划名称', kind: 'long' },
    { key: 'punishType', label: '考核标签', textKey: 'punishTypeName', ...choice(() => options.tags) },
    { key: 'riskStatic', label: '是否静态隐患', textKey: 'riskStaticName', ...choice(() => options.statics) },
    { key: 'trainif', label: '是否培训', textKey: 'trainifName', ...choice(() => options.trainings) },
    { key: 'files', label: '附件', kind: 'files', props: { isOpenThreading: true, addText: '添加附件' } },
  ]

  /** The unit that found the danger and rectifies it names who does. */
  const isOwn = ({ fillUnit, rectifyUnit }: Model) => Boolean(fillUnit) && fillUnit === rectifyUnit
  const marked = (fields: Field[]) => fields.map((field): Field => ({
    ...field, required: field.key === 'rectifyUser' ? isOwn : (profile.required as string[]).includes(field.key)
      && `${['riskResume', 'riskDescribe'].includes(field.key) ? '请填写' : '请选择'}${field.label}`,
  }))
  const isOfPlace = ({ key }: Field) => placeKeys.includes(key)
  return {
    groups: groups.map(fields => marked(fields).filter(field => !isSeveral || !isOfPlace(field)))
      .filter(fields => fields.length),
    more: isSeveral ? [] : marked(more),
    /** Of each card where there are several. */
    place: isSeveral ? [...groups.flat(), ...more].filter(isOfPlace).map(field => ({
      ...field, required: neededAtPlace.some(name => name === `${field.key}Name` || name === field.key),
    })) : [],
  }
}
