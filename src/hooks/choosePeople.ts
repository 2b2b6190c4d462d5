// Placeholder until the picker stands: its builder replaces this file.
export interface PeopleChoice {
  type?: 'user' | 'group'
  multiple?: boolean
  selected?: { id: string; title: string }[]
}
export interface Chosen {
  ids: string[]
  names: string[]
  items: { id: string; title: string }[]
}
export const choosePeople = (_choice: PeopleChoice): Promise<Chosen | undefined> => Promise.resolve(undefined)
