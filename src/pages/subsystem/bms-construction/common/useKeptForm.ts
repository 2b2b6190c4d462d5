import { reactive, ref } from 'vue'
import { type Loaded, useLoad } from '@/hooks/useLoad'
import { toast } from '@/runtime'
import { withChanges } from '@/utils/changes'
import { type Field, firstError, type Model } from '@/utils/fields'

interface Missing {
  key: string
  text: string
}
export interface KeptForm<Form> {
  form: Form
  loaded: Loaded<Partial<Form>>
  missing?: Missing
  /** Tells the user the first thing that is wrong. */
  check: () => boolean
  /** Whether the user has changed it since it was filled in, or saved. */
  isChanged: () => boolean
  /** As it stands it is saved. */
  settle: () => void
}

/**
 * A form that begins with what the server keeps. A later try fills in nothing where the user has begun to; with
 * `together`, the keys of which one means nothing without the others, it fills in what he has left.
 */
export function useKeptForm<Form extends object>(
  start: Form, fields: Field[], load: () => Promise<Partial<Form> | null | undefined>, together?: (keyof Form)[][],
) {
  const form = ref({ ...start }) as { value: Form }
  const missing = ref<Missing>()
  const written = () => JSON.stringify(form.value)
  let untouched = written()
  const isChanged = () => written() !== untouched
  const settle = () => void (untouched = written())
  const loaded = useLoad(load, {}, { after(kept) {
    if (isChanged() && !together) return
    const before = JSON.parse(untouched) as Form
    const known = Object.entries(kept).filter(([, value]) => value !== undefined)
    const filled: Form = { ...before, ...Object.fromEntries(known) }
    form.value = withChanges(filled, before, form.value, together)
    untouched = JSON.stringify(filled)
  } })
  return reactive({
    form, loaded, missing, isChanged, settle,
    check() {
      missing.value = firstError(fields, form.value as Model)
      if (missing.value) toast(missing.value.text)
      return !missing.value
    },
  }) as unknown as KeptForm<Form>
}
