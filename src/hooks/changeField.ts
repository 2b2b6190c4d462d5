import { busyWhile, dialogs } from '@/runtime'
import { dateFormats } from '@/utils/dates'
import { type Field, isEmptyValue, isRequired, type Model, nameOf, shownFields } from '@/utils/fields'
import type { Option, OptionValue } from '@/utils/options'
import { choosePeople } from './choosePeople'
import { pickDate, pickDays, pickOption, pickOptions, pickRange } from './pick'
import { sign } from './sign'
import { explain } from './submit'

export const optionsOf = (field: Field, model: Model): Option[] => {
  if (field.kind !== 'choice' && field.kind !== 'choices' && field.kind !== 'boxes') return []
  return (typeof field.options === 'function' ? field.options(model) : field.options) ?? []
}
const allOf = (options: Option[]): Option[] => options.flatMap(option => [option, ...allOf(option.children ?? [])])

const valuesOf = (value: unknown): OptionValue[] =>
  (isEmptyValue(value) ? [] : typeof value === 'number' ? [value] : String(value).split(','))

/** An option without a value, "全部", is chosen while nothing else is. */
export const isChosen = (field: Field, model: Model, option: Option) =>
  option.value === ''
    ? isEmptyValue(model[field.key])
    : valuesOf(model[field.key]).map(String).includes(String(option.value))

/** The names beside several ids; a single one may hold a comma itself. */
const namesBeside = (ids: OptionValue[], names: unknown) => {
  const all = ids.length === 1 ? [String(names)] : String(names ?? '').split(',')
  return all.length === ids.length ? all : []
}

/** Short enough for a phone: the year once, a single day once. */
function rangeText(from: string, to: string) {
  if (!from || !to || from === to) return from || to
  return `${from} 至 ${from.slice(0, 4) === to.slice(0, 4) && to.length > 7 ? to.slice(5) : to}`
}

/** What the user reads as the field's value; '' when nothing is chosen. */
export function fieldText(field: Field, model: Model): string {
  const value = model[field.key]
  if ('format' in field && field.format) return field.format(value, model)
  if (field.kind === 'range') return rangeText(String(value ?? ''), String(model[field.endKey] ?? ''))
  if (field.kind === 'date') {
    const beside = field.beside?.find(one => String(one.value) === model[field.besideKey!])
    return isEmptyValue(value) ? '' : [[value].flat().join(','), beside?.text ?? ''].join(' ').trim()
  }
  const text = 'textKey' in field && field.textKey ? model[field.textKey] : ''
  if (!isEmptyValue(text)) return namesBeside(valuesOf(value), text).join('、') || String(text)
  if (isEmptyValue(value)) return ''
  const options = allOf(optionsOf(field, model)).filter(option => isChosen(field, model, option))
  return options.map(option => option.text).join('、') || String(value)
}

/** The filters that are set, as an empty list names them. */
export const activeFilters = (fields: Field[], model: Model) =>
  shownFields(fields, model).flatMap(field => {
    const text = fieldText(field, model)
    return text ? [`${nameOf(field)}：${text}`] : []
  })

/** The changes that a choice makes: id and text together, and what depended on the former choice. */
export function optionChanges(field: Field, model: Model, chosen: Option[]): Model {
  const textKey = 'textKey' in field ? field.textKey : undefined
  const takesSeveral = field.kind === 'choices' || (field.kind === 'boxes' && field.multiple)
  const value = takesSeveral ? chosen.map(one => one.value).join(',') : (chosen[0]?.value ?? '')
  return {
    ...(String(value) !== String(model[field.key] ?? '') && clearedBy(field, model)),
    [field.key]: value,
    ...(textKey && { [textKey]: chosen.map(({ text }) => text).join(',') }),
  }
}

/** What is ticked after a tap on a box. */
export function ticked(field: Field, model: Model, option: Option): Option[] {
  const wasTicked = isChosen(field, model, option)
  // What must be chosen can't be taken back.
  const isKept = isRequired(field, model) || (field.kind === 'boxes' && field.keeps)
  if (field.kind !== 'boxes' || !field.multiple) return wasTicked && !isKept ? [] : [option]
  const options = optionsOf(field, model)
  if (option.value === field.all) return wasTicked ? [] : options
  const single = options.filter(({ value }) => value !== field.all)
  const now = single.filter(one => (one.value === option.value ? !wasTicked : isChosen(field, model, one)))
  return now.length === single.length ? options : now
}

export const clearedBy = (field: Field, model: Model): Model =>
  Object.fromEntries((field.clears ?? []).map(key => [key, Array.isArray(model[key]) ? [] : '']))

/** Lets the user choose another value in a sheet; the changes, or nothing when it is closed or could not open. */
export const changeField = (field: Field, model: Model): Promise<Model | undefined> =>
  ask(field, model).catch(reason => void explain(reason))

/** Nothing when the user has gone on before they came: no sheet opens above another page. */
async function offered(field: Extract<Field, { kind: 'choice' | 'choices' }>, model: Model) {
  const { source } = field
  if (!source) return optionsOf(field, model)
  const { page } = dialogs
  const options = await busyWhile(() => source(model))
  return page === dialogs.page && !dialogs.opening ? options : undefined
}

async function ask(field: Field, model: Model): Promise<Model | undefined> {
  const { key } = field
  const title = nameOf(field)
  const value = model[key]
  switch (field.kind) {
    case 'ask':
      return field.ask(model)
    case 'choice': {
      const options = await offered(field, model)
      if (!options) return
      // What is preset may have come with them.
      const chosen = await pickOption(options, valuesOf(model[key])[0], { title, search: field.search })
      return chosen && optionChanges(field, model, [chosen])
    }
    case 'choices': {
      const options = await offered(field, model)
      if (!options) return
      const chosen = await pickOptions(options, valuesOf(value), { title, search: field.search, done: field.done })
      // Names stand as in the list, in whatever order they were ticked, and their ids with them.
      const inOrder = () => allOf(options).filter(({ value }) => chosen!.some(one => one.value === value))
      return chosen && optionChanges(field, model, field.textKey ? inOrder() : chosen)
    }
    case 'date': {
      const { unit, min, max, calendar, start, beside, besideKey, several } = field
      if (several) {
        const days = await pickDays(value as string[], { title, min, max })
        return days && { ...clearedBy(field, model), [key]: days }
      }
      const former = besideKey && value ? `${value} ${model[besideKey]}` : value
      const moment = await pickDate(former as string, { title, unit, min, max, calendar, start, beside })
      if (moment === undefined) return
      const { length } = beside ? dateFormats[unit ?? 'day'] : moment
      return {
        ...clearedBy(field, model), [key]: moment.slice(0, length),
        ...(besideKey && { [besideKey]: moment.slice(length + 1) }),
      }
    }
    case 'range': {
      const { endKey, unit, min, max, years, calendar, periods, openEnd, keeps: whole } = field
      const range = await pickRange(
        [value, model[endKey]] as string[], { title, unit, min, max, years, calendar, periods, openEnd, whole },
      )
      return range && { [key]: range[0], [endKey]: range[1] }
    }
    case 'sign': {
      const signature = await sign()
      return signature && { [key]: signature }
    }
    case 'people':
    case 'unit': {
      const ids = valuesOf(value)
      const names = namesBeside(ids, model[field.textKey])
      const selected = ids.map((id, index) => ({ id: String(id), title: names[index] }))
      const chosen = await choosePeople({
        type: field.kind === 'unit' ? 'group' : 'user', multiple: field.multiple, selected, ...field.options,
      })
      if (!chosen || (field.keeps && !chosen.ids.length)) return
      return { ...clearedBy(field, model), [key]: chosen.ids.join(','), [field.textKey]: chosen.names.join(',') }
    }
  }
}
