import { reactive, ref } from 'vue'
import { type Loaded, useLoad } from '@/hooks/useLoad'
import { toast } from '@/runtime'
import { type Field, firstError, type Model } from '@/utils/fields'

interface Missing {
  key: string
  text: string
}
interface Setting<Form> {
  form: Form
  loaded: Loaded<boolean>
  missing?: Missing
  /** Tells the user the first thing that is wrong; he can send nothing that he does not see yet. */
  check: () => boolean
}

/** A form of the opening hours, with what the server keeps: a later try leaves what the user has chosen by then. */
export function useSetting<Form extends object>(
  start: Form, fields: Field[], load: () => Promise<Partial<Form> | null | undefined>,
) {
  const form = ref({ ...start }) as { value: Form }
  const missing = ref<Missing>()
  const loaded = useLoad(async () => {
    const arrived = Object.entries((await load()) ?? {}).filter(([key, value]) =>
      value !== undefined && (form.value as Model)[key] === (start as Model)[key])
    form.value = { ...form.value, ...Object.fromEntries(arrived) }
    return true
  }, false)
  return reactive({
    form, loaded, missing,
    check() {
      if (loaded.isLoading) return false
      missing.value = firstError(fields, form.value as Model)
      if (missing.value) toast(missing.value.text)
      return !missing.value
    },
  }) as unknown as Setting<Form>
}
