import { type Ref, ref } from 'vue'
import FormSheet from '@/components/form-sheet/form-sheet.vue'
import { busyWhile, mayGo, openSheet, useIsOnTop, usePage, usePageBelow, usePageClose } from '@/runtime'
import type { Field, FieldOf, Model } from '@/utils/fields'
import { type MediaItem, toFileRefText } from '@/utils/files'
import { warnBeforeLeaving } from './leaving'
import { explain, toRead } from './submit'

/** A form that is filled in in a sheet, and where it goes. */
export interface SheetForm {
  name: string
  fields: Field[]
  model: Ref<Model>
  /** What it holds at first. */
  start: Model
  send: () => Promise<unknown>
  /** Texts of the two buttons. */
  done?: string
  cancel?: string
  /** Text of a button that empties it again, in place of the second. */
  again?: string
  /** A question that he confirms before it is sent. */
  sure?: string
  /** What the user reads once it is sent, '' for nothing. */
  told?: string
  /** Runs once it is sent, and the page stays; the next opening starts a new form. */
  after?: () => unknown
  /** What is lost when the page closes now, as after a submission that went only half way. */
  loses?: () => string | undefined
}

/** A form as it is sent: lists of files as records keep them. */
type Sent<Form> = { [Key in keyof Form]: Form[Key] extends MediaItem[] ? string : Form[Key] }

function sentOf<Form extends object>(form: Form, fields: Field[]): Sent<Form> {
  const files = fields.flatMap(field => (field.kind === 'photos' || field.kind === 'videos' || field.kind === 'files'
    ? [[field.key, (field.write ?? toFileRefText)((form as Model)[field.key] as MediaItem[])]] : []))
  return { ...form, ...Object.fromEntries(files) } as Sent<Form>
}

/** `start` is what the form holds at first, in the order in which it is sent. */
export function sheetForm<Form extends object>(
  name: string,
  start: Form,
  fields: FieldOf<Form>[],
  request: (form: Sent<Form>) => Promise<unknown>,
  more: Pick<SheetForm, 'done' | 'cancel' | 'again' | 'sure' | 'told' | 'after' | 'loses'> = {},
): SheetForm {
  const model = ref({ ...start }) as unknown as Ref<Model>
  const send = () => request(sentOf(model.value as Form, fields))
  return { name, fields, model, start: start as Model, send, ...more }
}

/**
 * Opens forms about what the calling page shows. Once one is sent the page below hears of it, and this one closes a
 * moment later, unless the form says what comes after. A form is made at its first opening, with what has to load for
 * it, and keeps what was typed until it is sent, or `forget` is told that what it was about is settled. One that is
 * made `anew` at each opening is forgotten as its sheet closes: the user is asked before.
 */
export function usePageForms() {
  const page = usePage()
  const made = new Map<string, SheetForm>()
  const close = usePageClose()
  const updateBelow = usePageBelow()
  const isOnTop = useIsOnTop()
  const isTyped = ({ model, start }: SheetForm) => JSON.stringify(model.value) !== JSON.stringify(start)
  const lossOf = (form: SheetForm) => form.loses?.() || isTyped(form)
  warnBeforeLeaving(() => [...made.values()].map(lossOf).find(Boolean))
  const forget = (...names: string[]) => names.forEach(name => made.delete(name))
  async function open(name: string, make: () => Promise<SheetForm>, { anew = false } = {}) {
    try {
      const form = made.get(name) ?? (await busyWhile(make))
      if (!isOnTop()) return
      made.set(name, form)
      const sent = async () => {
        made.delete(name)
        updateBelow()
        if (form.after) return form.after()
        await toRead()
        close()
      }
      const mayClose = anew && (() => mayGo([{ ...page, losses: new Set([{ text: () => lossOf(form) }]) }]))
      await openSheet(FormSheet, { form, sent, ...(mayClose && { mayClose }) }, { firm: true })
      // Only what was typed is kept: the next opening shows the record as it is by then.
      if (anew || !lossOf(form)) made.delete(name)
    } catch (reason) {
      explain(reason)
    }
  }
  return Object.assign(open, { forget })
}
