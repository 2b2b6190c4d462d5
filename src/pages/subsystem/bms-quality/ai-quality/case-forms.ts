import { aiQualityApi, type Assignment, type QualityCase } from '@/api/service/ai-quality'
import { choosePeople } from '@/hooks/choosePeople'
import { pickOption } from '@/hooks/pick'
import { existing } from '@/hooks/existing'
import { explain, Refusal } from '@/hooks/submit'
import { type SheetForm, sheetForm } from '@/hooks/usePageForms'
import { busyWhile, confirm, showMessage, toast } from '@/runtime'
import { rowsWithChanges } from '@/utils/changes'
import type { FieldOf, Model } from '@/utils/fields'
import type { MediaItem } from '@/utils/files'
import type { Option } from '@/utils/options'
import { codeText } from '@/utils/text'
import { levels, unitOptions, unitSearch } from './options'

// ---- people, with their numbers --------------------------------------------------------------------------

const tooMany = '协同人最多只能选择两个'
/** Those who stand under three keys, as ids, names and numbers: where one lacks his, the others keep theirs. */
function peopleOf(record: object, key: string) {
  const partsOf = (end: string) => String((record as Model)[key + end] ?? '').split(',')
  const [names, numbers] = [partsOf('Name'), partsOf('No')]
  return partsOf('').map((id, at) => ({ id, name: names[at] ?? '', userNo: numbers[at] ?? '' })).filter(({ id }) => id)
}
type People = ReturnType<typeof peopleOf>
const textsOf = (key: string, people: People) => ({
  [key]: people.map(({ id }) => id).join(), [`${key}Name`]: people.map(({ name }) => name).join(),
  [`${key}No`]: people.map(({ userNo }) => userNo).join(),
})

/** Lets the user choose people for a field. */
async function askPeople(key: string, model: Model, most = Infinity): Promise<Model | undefined> {
  const selected = peopleOf(model, key).map(({ id, name, userNo }) =>
    ({ id, userNo, userId: id, title: name, fullName: name, type: 'user' as const }))
  const chosen = await choosePeople({ multiple: true, selected, title: '人员选择', placeholder: '请选择' })
  if (!chosen) return
  if (chosen.ids.length > most) return void toast(tooMany)
  return textsOf(key, chosen.items.map(({ id, title, userNo = '' }) => ({ id, name: title, userNo })))
}

// ---- to a line and its handlers --------------------------------------------------------------------------

/** Which levels go with a line, and which categories with a level: those of reports stand apart. */
const levelsFor = (all: Option[], line: unknown) =>
  all.filter(({ text }) => text.includes('举报') === (codeText(line) === '5'))
const categoriesFor = (all: Option[], level: unknown) =>
  all.filter(({ text }) => text.includes('非举报类') !== (codeText(level) === '5'))

/** Who answers for this place and kind of case; nobody found leaves the handlers as they were. */
async function handlersFor({ handleLevel, handleUnit, assignLine, complaintLevel }: Model): Promise<Model> {
  const place = { handleLevel, handleUnit, assignLine, complaintLevel } as Record<string, string>
  if (!Object.values(place).every(Boolean)) return {}
  try {
    const found = await busyWhile(() => aiQualityApi.getHandler(place)) ?? []
    return found.length ? {
      handler: found.map(({ id }) => id).join(','), handlerName: found.map(({ name }) => name).join(','),
      handlerNo: found.map(({ account }) => account).join(','),
    } : {}
  } catch (reason) {
    explain(reason)
    return {}
  }
}

const text = (value?: string) => value ?? ''

/** `free`: also the place and the judgement may change, as at a first assignment. */
export function assignment(
  row: QualityCase, free: boolean, options: (field: string) => Option[], isOnTop: () => boolean,
): SheetForm {
  const title = codeText(row.assignStatus) === '3' ? '转派条线' : '指派条线'
  const start = {
    id: row.id, returnReason: text(row.returnReason), suggestCode: row.suggestCode, region: text(row.region),
    regionName: text(row.regionName), city: text(row.city), cityName: text(row.cityName), piazza: text(row.piazza),
    piazzaName: text(row.piazzaName), issueDescription: text(row.issueDescription), dutyJudge: text(row.dutyJudge),
    dutyJudgeName: text(row.dutyJudgeName), assignLine: text(row.assignLine), assignLineName: text(row.assignLineName),
    complaintLevel: text(row.complaintLevel), complaintLevelName: text(row.complaintLevelName),
    complaintCategory: text(row.complaintCategory), complaintCategoryName: text(row.complaintCategoryName),
    urgencyLevel: text(row.urgencyLevel), urgencyLevelName: text(row.urgencyLevelName), handler: text(row.handler),
    handlerName: text(row.handlerName), handlerNo: text(row.handlerNo), handleLevel: text(row.handleLevel),
    handleUnit: text(row.handleUnit), handleUnitName: text(row.handleUnitName), assignReason: text(row.assignReason),
  }
  type Form = typeof start & { handleLevelName?: string }
  const wanted = (warning: string) => (model: Model) => codeText(model.dutyJudge) === '1' && warning
  const readonly = !free

  const choosePlaza = async (model: Model) => {
    const plazas = await busyWhile(() => unitOptions('1'))
    if (!isOnTop()) return
    const chosen = await pickOption(plazas, model.piazza as string, { title: '广场', search: unitSearch })
    if (!chosen) return
    const { regionId, regionName, cityId, cityName } = chosen.record!
    return {
      piazza: chosen.value, piazzaName: chosen.text, region: text(regionId), regionName: text(regionName),
      city: text(cityId), cityName: text(cityName),
    }
  }
  const chooseUnit = async (model: Model) => {
    if (!model.handleLevel) return void toast('请先选择处理层级')
    const units = await busyWhile(() => unitOptions(String(model.handleLevel)))
    if (!isOnTop()) return
    const chosen = await pickOption(units, model.handleUnit as string, { title: '处理单位', search: unitSearch })
    if (!chosen) return
    const unit = { handleUnit: chosen.value, handleUnitName: chosen.text }
    return { ...unit, ...(await handlersFor({ ...model, ...unit })) }
  }
  const chooseLevel = async (model: Model) => {
    const chosen = await pickOption(
      levelsFor(options('complaintLevel'), model.assignLine), model.complaintLevel as string, { title: '投诉级别' },
    )
    if (!chosen) return
    const level = {
      complaintLevel: chosen.value, complaintLevelName: chosen.text, complaintCategory: '', complaintCategoryName: '',
    }
    return { ...level, ...(await handlersFor({ ...model, ...level })) }
  }
  const chooseHandlers = async (model: Model) => {
    if (!model.handleLevel) return void toast('请先选择处理层级')
    if (!model.handleUnit) return void toast('请先选择处理单位')
    return askPeople('handler', model)
  }

  const fields: FieldOf<Form>[] = [
    { key: 'returnReason', label: '回退说明', kind: 'read', empty: '--' },
    { key: 'suggestCode', label: '问题编号', kind: 'read' }, { key: 'issueDescription', label: '问题描述', kind: 'read' },
    {
      key: 'piazza', label: '广场', kind: 'ask', ask: choosePlaza, readonly,
      format: (_, { regionName, cityName, piazzaName }) => [regionName, cityName, piazzaName].filter(Boolean).join('-'),
    },
    {
      key: 'dutyJudge', textKey: 'dutyJudgeName', label: '责任判别', kind: 'choice', options: options('dutyJudge'),
      required: '请选择责任判别', readonly, clearable: true,
    },
    {
      key: 'assignLine', textKey: 'assignLineName', label: '条线', kind: 'choice', options: options('assignLine'),
      required: wanted('请选择指派条线'), clearable: true, clears: ['complaintLevel', 'complaintLevelName'],
    },
    {
      key: 'complaintLevel', textKey: 'complaintLevelName', label: '投诉级别', kind: 'ask', ask: chooseLevel,
      required: wanted('请选择投诉级别'), clearable: true,
    },
    {
      key: 'complaintCategory', textKey: 'complaintCategoryName', label: '投诉分类', kind: 'choice',
      options: model => categoriesFor(options('complaintCategory'), model.complaintLevel),
      required: wanted('请选择诉求分类'), clearable: true,
    },
    {
      key: 'urgencyLevel', textKey: 'urgencyLevelName', label: '紧急程度', kind: 'choice', options: options('urgencyLevel'),
      required: wanted('请选择紧急程度'), clearable: true,
    },
    {
      key: 'handleLevel', textKey: 'handleLevelName', label: '处理层级', kind: 'choice', options: levels,
      required: wanted('请选择处理层级'), readonly, clearable: true,
      clears: ['handleUnit', 'handleUnitName', 'handler', 'handlerName', 'handlerNo'],
    },
    {
      key: 'handleUnit', textKey: 'handleUnitName', label: '处理单位', kind: 'ask', ask: chooseUnit, readonly,
      required: wanted('请选择处理单位'), clearable: true, clears: ['handler', 'handlerName', 'handlerNo'],
    },
    {
      key: 'handler', textKey: 'handlerName', label: '处理人', kind: 'ask', ask: chooseHandlers,
      required: wanted('请选择处理人'), clearable: true, clears: ['handlerNo'],
    },
    {
      key: 'assignReason', label: '转派原因', kind: 'long', max: Infinity, placeholder: '请输入转派原因',
      required: wanted('请输入转派原因'),
    },
  ]
  return sheetForm<Form>(title, start, fields, form => aiQualityApi.assignSuggest(form as Assignment), {
    done: '确定', told: `${title}成功`,
  })
}

// ---- the handlers' own steps -----------------------------------------------------------------------------

export function cooperators(row: QualityCase, after: () => unknown) {
  const { id, cooperateUser, cooperateUserName, cooperateUserNo } = row
  return sheetForm('添加协同人', {
    id, cooperateUser: text(cooperateUser), cooperateUserName: text(cooperateUserName),
    cooperateUserNo: text(cooperateUserNo),
  }, [{
    key: 'cooperateUser', textKey: 'cooperateUserName', label: '协同人', kind: 'ask', clearable: true,
    ask: model => askPeople('cooperateUser', model, 2), clears: ['cooperateUserNo'], placeholder: '请选择',
  }], async form => {
    // Another handler may have added somebody meanwhile.
    const present = await existing(aiQualityApi.get(id), '问题')
    const [now, before, chosen] =
      [present, row, form].map(one => peopleOf(one, 'cooperateUser')) as [People, People, People]
    const people = rowsWithChanges(now, before, chosen, one => one.id)
    if (people.length > 2) {
      void after()
      throw new Refusal(`已有协同人${now.map(({ name }) => name).join('、')}，${tooMany}`)
    }
    return aiQualityApi.addCooperateUser({ id, ...textsOf('cooperateUser', people) })
  }, { done: '确定', told: '添加协同人成功', after })
}

export const sendBack = ({ id }: QualityCase) => sheetForm('退回重派', { id, returnReason: '' }, [{
  key: 'returnReason', label: '回退说明', kind: 'long', max: Infinity, placeholder: '请填写回退说明', required: '请填写回退说明',
  note: () => '问题不属于您处理的可选择回退，回退后将由人工重新分派。',
}], aiQualityApi.returnSuggest, { done: '确定', told: '退回成功' })

const tips = [
  '1.客户投诉事项，经查证不属于企业责任的投诉；',
  '2.客户投诉事项，地方公司按照公司现有制度正常实施并无过错，但客户不认可公司现有制度的投诉，或因不可抗力、国家相关法律法规允许的特殊情形引发的客户投诉；',
  '3.客户投诉事项，经查证属于企业责任，但客户向公司提出不合理诉求，且经过调整解决方案仍无法达成一致的，例如提出严重超出所受损失、无法律法规依据的高额赔偿、精神赔偿等；',
  '4.客户投诉事项，经查证属于企业责任，解决方案满足客户诉求，且按照达成一致意见已完成处理，但客户诉求发生变化；',
  '5.客户投诉事项，无法查证，且每天1次及以上、连续3天，无法与客户联系成功(包括无法接通关机、无人接听、挂断等)，或微博私信、评论每天1次及以上、连续3天客户未回复；',
  '6.投诉事项在各级人民法院、仲裁机构已经受理或者处理;或者消协、警方已出具调解意见书。',
]
/** In the order in which they were uploaded; these files have addresses, no ids. */
const vouchers = (files: MediaItem[]) => (files.length
  ? JSON.stringify(files.map(({ name, fileUrl, size }) => ({ fileName: name, fileUrl, size }))) : '')

export function closing({ id }: QualityCase, after: () => unknown) {
  const asked = '请选择处理结果,并且填写处理说明!'
  return sheetForm('处理', {
    id, processingResult: '', processingDesc: '', processingVouchers: [] as MediaItem[],
  }, [
    {
      key: 'processingResult', label: '处理结果', kind: 'boxes', required: asked,
      options: [{ value: '1', text: '处理完成' }, { value: '2', text: '无需处理' }],
      help: () => confirm(tips.join('\n'), { title: '温馨提示', confirmText: '知道了', cancelText: '' }),
    },
    {
      key: 'processingDesc', label: '处理说明', kind: 'long', max: Infinity, placeholder: '请输入处理说明', required: asked,
    },
    {
      key: 'processingVouchers', label: '处理凭证（最多上传5个文件，100MB以内）', kind: 'files', write: vouchers,
      props: {
        limit: 5, maxSize: 100, needHWYObs: true, isEngineeringProperty: true,
        onOverSize: () => showMessage({ type: 'warning', lines: ['只支持上传100MB以内的文件'] }),
      },
    },
  ], aiQualityApi.closeCase, { done: '确定', told: '申请结案成功', after })
}
