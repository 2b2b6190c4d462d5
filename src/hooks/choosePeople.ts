import PeopleSheet from '@/components/user-group-picker/people-sheet.vue'
import type { PeopleChoice, PickerItem } from '@/components/user-group-picker/picker-items'
import { openSheet } from '@/runtime'

export interface Chosen {
  ids: string[]
  names: string[]
  items: PickerItem[]
}

/** Nothing when the user closes the picker; an empty choice when he confirms one. */
export async function choosePeople(choice: PeopleChoice = {}): Promise<Chosen | undefined> {
  const items = await openSheet<PickerItem[]>(PeopleSheet, choice, { firm: true })
  return items && { ids: items.map(({ id }) => id), names: items.map(({ title }) => title), items }
}

export type { PeopleChoice, PickerItem }
