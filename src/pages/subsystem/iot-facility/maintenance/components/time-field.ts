import { pickTime } from '@/hooks/pickTime'
import type { FieldOf } from '@/utils/fields'

type TextKey<Form> = { [Key in keyof Form]: Form[Key] extends string ? Key : never }[keyof Form] & string

/** A moment, chosen on the time-picker page, which answers under the channel `name`. */
export const timeField = <Form>(
  key: TextKey<Form>, label: string, name: string, required: string,
): FieldOf<Form> => ({
  key: key as FieldOf<Form>['key'], label, kind: 'ask', required, placeholder: '请选择',
  async ask(form) {
    const picked = await pickTime({
      name, type: 'datetime', format: 'YYYY-MM-DD HH:mm:ss', title: label, value: String(form[key]),
    })
    return picked ? { [key]: picked } : undefined
  },
})
