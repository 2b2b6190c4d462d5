import { reactive, ref } from 'vue'
import { type Loaded, useLoad } from '@/hooks/useLoad'
import { toast } from '@/runtime'
import { type Field, firstError, type Model } from '@/utils/fields'

interface Missing {
  key: string
  text: string
}
interface KeptForm<Form> {
  form: Form
  loaded: Loaded<Partial<Form>>
  missing?: Missing
  /** Tells the user the first thing that is wrong; he can send nothing that he does not see yet. */
  check: () => boolean
}

/** A form that begins with what the server keeps: a later try leaves what the user has changed by then. */
export function useKeptForm<Form extends object>(
  start: Form, fields: Field[], load: () => Promise<Partial<Form> | null | undefined>,
) {
  const form = ref({ ...start }) as { value: Form }
  const missing = ref<Missing>()
  const loaded = useLoad(load, {}, { after(kept) {
    const arrived = Object.entries(kept).filter(([key, value]) =>
      value !== undefined && (form.value as Model)[key] === (start as Model)[key])
    form.value = { ...form.value, ...Object.fromEntries(arrived) }
  } })
  return reactive({
    form, loaded, missing,
    check() {
      if (loaded.isLoading) return false
      missing.value = firstError(fields, form.value as Model)
      if (missing.value) toast(missing.value.text)
      return !missing.value
    },
  }) as unknown as KeptForm<Form>
}
