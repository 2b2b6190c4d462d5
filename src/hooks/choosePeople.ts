import PeopleSheet from '@/components/user-group-picker/people-sheet.vue'
import type { PickerItem } from '@/components/user-group-picker/picker-items'
import { openSheet } from '@/runtime'

export interface PeopleChoice {
  /** People, or units of the organisation. */
  type?: 'user' | 'group'
  multiple?: boolean
  /** Ids are enough: the names are looked up. */
  selected?: Partial<PickerItem>[]
  /** The tree starts at one organisation: `groupId`, or the user's own. */
  isScreen?: boolean
  groupId?: string
  isShowCusGroupBtn?: boolean
  title?: string
  placeholder?: string
}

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

export type { PickerItem }
