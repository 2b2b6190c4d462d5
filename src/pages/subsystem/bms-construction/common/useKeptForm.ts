import { reactive, ref } from 'vue'
import { type Loaded, useLoad } from '@/hooks/useLoad'
import { toast } from '@/runtime'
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

/** A form that begins with what the server keeps. A later try fills in nothing where the user has begun to. */
export function useKeptForm<Form extends object>(
  start: Form, fields: Field[], load: () => Promise<Partial<Form> | null | undefined>,
) {
  const form = ref({ ...start }) as { value: Form }
  const missing = ref<Missing>()
  const written = () => JSON.stringify(form.value)
  let untouched = written()
  const isChanged = () => written() !== untouched
  const settle = () => void (untouched = written())
  const loaded = useLoad(load, {}, { after(kept) {
    if (isChanged()) return
    const known = Object.entries(kept).filter(([, value]) => value !== undefined)
    form.value = { ...form.value, ...Object.fromEntries(known) }
    settle()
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
