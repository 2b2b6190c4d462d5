import type { PickerItem } from '@/components/user-group-picker/picker-items'
import UserGroupPicker from '@/components/user-group-picker/user-group-picker.vue'
import { openSheet } from '@/runtime'

export interface PeopleChoice {
  /** People, or units of the organisation. */
  type?: 'user' | 'group'
  multiple?: boolean
  selected?: (Partial<PickerItem> & { id: string })[]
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
  const items = await openSheet<PickerItem[]>(UserGroupPicker, choice)
  return items && { ids: items.map(({ id }) => id), names: items.map(({ fullName, title }) => fullName || title), items }
}

export type { PickerItem }
