import type { DateUnit } from './dates'
import type { MediaItem } from './files'
import type { Option, OptionValue } from './options'
import type { PeriodName } from './periods'

/** A form's or filter's record. Several chosen ids stand joined by commas under one key. */
export type Model = Record<string, unknown>

interface FieldBase {
  key: string
  label: string
  /** True, or the text that asks for it; other choices may decide. */
  required?: boolean | string | ((model: Model) => boolean | string)
  /** Blanks alone count as content. */
  blanks?: boolean
  /** It bears the star of what must be filled in, also where it may stay empty or can't be changed. */
  star?: boolean
  /** What is wrong with a value that is there. */
  check?: (value: unknown, model: Model) => string | false | undefined
  /** Explains the field, from a mark beside its name. */
  help?: () => unknown
  /** A warning below the row, which stops nothing. */
  note?: (model: Model) => string | false | undefined
  /** Shown only while this holds. */
  when?: (model: Model) => boolean
  placeholder?: string
  /** What it says while it is empty and can't be changed, in place of "-". */
  empty?: string
  readonly?: boolean | ((model: Model) => boolean)
  /** Emptied when this field changes, as what was chosen for another building. */
  clears?: string[]
  /** A mark beside the value takes it back. */
  clearable?: boolean | ((model: Model) => boolean)
}

interface Choice {
  options?: Option[] | ((model: Model) => Option[])
  /** Asks the server for them each time the user chooses; `textKey` keeps what he reads. */
  source?: (model: Model) => Promise<Option[]>
  /** Also keeps the chosen text. */
  textKey?: string
  /** A text asks for what is searched. */
  search?: boolean | string
  /** The text of the button that confirms several. */
  done?: string
  /** What stands for the choice, in place of its texts. */
  format?: (value: unknown, model: Model) => string
}

export type Field = FieldBase &
  (
    | { kind?: 'text'; max?: number; unit?: string; inputmode?: 'text' | 'decimal' | 'numeric' | 'tel' | 'email' }
    | {
      kind: 'long'
      /** 100 characters where it says nothing; `Infinity` for no limit. */
      max?: number
      /** It says how many characters it has, also without a limit. */
      counted?: boolean
      /** What a tap writes. */
      phrases?: string[]
    }
    | ({ kind: 'choice' | 'choices' } & Choice)
    /** The same as boxes on the page, for a few short options; a second tap takes one back that need not be. */
    | ({
      kind: 'boxes'
      /** Several can be ticked. */
      multiple?: boolean
      /** The option that stands for all the others. */
      all?: OptionValue
      /** What is ticked gives way to another choice only. */
      keeps?: boolean
    } & Choice)
    | {
      kind: 'date'; unit?: DateUnit; min?: string; max?: string; calendar?: boolean
      /** A list of days. */
      several?: boolean
      /** What the wheels show first. */
      start?: string
      /** A second choice beside the wheels, and where its value is kept. */
      beside?: Option[]
      besideKey?: string
    }
    /** `key` holds the first moment, `endKey` the last. */
    | {
      kind: 'range'; endKey: string; unit?: DateUnit; min?: string; max?: string; years?: number; calendar?: boolean
      /** Buttons for these, which set both ends. */
      periods?: PeriodName[]
      /** It can be changed, but not cleared. */
      keeps?: boolean
      /** In a calendar, a first day alone will do: the range then ends at `max`. */
      openEnd?: boolean
      /** In place of "2026-12-01 至 12-22". */
      format?: (value: unknown, model: Model) => string
    }
    /** `key` holds ids, `textKey` names. */
    | {
      kind: 'people' | 'unit'; textKey: string; multiple?: boolean; options?: Record<string, unknown>
      /** Who confirms an empty choice keeps the former one. */
      keeps?: boolean
    }
    /** A list of files. */
    | {
      kind: 'photos' | 'videos' | 'files'
      /** What the upload field takes beside the list. */
      props?: Record<string, unknown>
      /** Two of these stand in a row. */
      half?: boolean
      /** How a form in a sheet sends them, in place of ids and names. */
      write?: (files: MediaItem[]) => string
    }
    | { kind: 'read'; format?: (value: unknown, model: Model) => string }
    /** The page asks in its own way: `ask` answers the changes, or nothing. */
    | {
        kind: 'ask'
        ask: (model: Model) => Promise<Model | undefined>
        textKey?: string
        format?: (value: unknown, model: Model) => string
      }
    /** A signature by hand, as `sign` answers it. */
    | { kind: 'sign' }
    /** The page draws the value in the slot named like the key. */
    | { kind: 'slot' }
  )

type KeyOf<Form> = Extract<keyof Form, string>
/** A field whose keys the record has. */
export type FieldOf<Form> =
  Field & {
    key: KeyOf<Form>; textKey?: KeyOf<Form>; endKey?: KeyOf<Form>; besideKey?: KeyOf<Form>; clears?: KeyOf<Form>[]
  }

/** A table of fields over one kind of record: a key that it lacks is an error where it is written. */
export const defineForm = <Form extends object>(fields: FieldOf<Form>[]): Field[] => fields

/** Whether a field must be filled in now, or the text that asks for it. */
export const isRequired = ({ required }: Field, model: Model) =>
  (typeof required === 'function' ? required(model) : required)

export const isEmptyValue = (value: unknown) =>
  value === undefined
    || value === null
    || (typeof value === 'string' && value.trim() === '')
    || (Array.isArray(value) && value.length === 0)

export const shownFields = (fields: Field[], model: Model) => fields.filter(({ when }) => !when || when(model))

/** A condition that must hold, and what the user is told where it does not. */
export type Rule = [holds: unknown, text: string]

export const firstFailure = (rules: Rule[]) => rules.find(([holds]) => !holds)?.[1]

/** Some labels end in a colon, for the value beside them. */
export const nameOf = ({ label }: Field) => label.replace(/[:：]$/, '')

/** Asks for a value where there is none. */
export function askFor(field: Field) {
  const { kind = 'text' } = field
  const verb = ['text', 'long'].includes(kind) ? '输入' : ['photos', 'videos', 'files'].includes(kind) ? '上传' : '选择'
  return `请${verb}${nameOf(field)}`
}

/** What is wrong with a field as it stands; nothing for one that is right. */
export function errorOf(field: Field, model: Model): string | undefined {
  const value = model[field.key]
  const required = isRequired(field, model)
  if (isEmptyValue(value) && !(field.blanks && value)) {
    if (!required) return undefined
    return typeof required === 'string' ? required : askFor(field)
  }
  return field.check?.(value, model) || undefined
}

/** A rule for each field that is shown and must be filled in, or whose value is checked. */
export const requiredRules = (fields: Field[], model: Model): Rule[] =>
  shownFields(fields, model)
    .filter(field => field.check || isRequired(field, model))
    .map(field => {
      const error = errorOf(field, model)
      return [!error, error ?? '']
    })

/** The first failure with its field's key, for `<field-list :missing>`. */
export const firstError = (fields: Field[], model: Model) =>
  shownFields(fields, model).map(field => ({ key: field.key, text: errorOf(field, model) }))
    .find((error): error is { key: string; text: string } => Boolean(error.text))

/** Every failure by its field's key, for `<field-list :errors>`. */
export const fieldErrors = (fields: Field[], model: Model): Record<string, string> =>
  Object.fromEntries(shownFields(fields, model).flatMap(field => {
    const error = errorOf(field, model)
    return error ? [[field.key, error]] : []
  }))

/** The model without what the fields hold. */
export function emptied(fields: Field[], model: Model): Model {
  const keys = fields.flatMap(field => [
    field.key, 'textKey' in field ? field.textKey : undefined, 'endKey' in field ? field.endKey : undefined,
  ])
  return {
    ...model,
    ...Object.fromEntries(keys.filter(key => key !== undefined).map(key => [key, Array.isArray(model[key]) ? [] : ''])),
  }
}
