import type { ContentGroup } from '@/api/service/maintenance'

/** A loop of a system, or all its devices of a type. */
export interface ContentItem {
  kind: 'scope' | 'device'
  id: string
  name: string
}
export const itemsOf = ({ scopeTestVoList, deviceTypeCode, deviceTypeName }: ContentGroup): ContentItem[] =>
  (scopeTestVoList?.length
    ? scopeTestVoList.map(({ scopeTestId: id, scopeTestName: name }) => ({ kind: 'scope', id, name }))
    : [{ kind: 'device', id: deviceTypeCode, name: deviceTypeName }])

/** A loop's id may be the code of a type of devices. */
export const keyOf = ({ kind, id }: ContentItem) => `${kind} ${id}`

/** Loops of this system are tested together on all its kinds of devices. */
const joinedSystem = '66'
export const joinedWith = (item: ContentItem, items: ContentItem[], system: string | number) =>
  (String(system) === joinedSystem && item.kind === 'scope'
    ? items.filter(({ kind, name }) => kind === 'scope' && name === item.name)
    : [item])

/** Only one kind can be sent: that of the last pick. */
export function contentOf(picks: ContentItem[]) {
  const kind = picks.at(-1)?.kind
  const sent = picks.filter(pick => pick.kind === kind)
  const ids = sent.map(({ id }) => id)
  const names = sent.map(({ name }) => name)
  return {
    text: names.join('、'),
    body: kind === 'device'
      ? { deviceTypeCodeList: ids }
      : kind && { scopeTestIdList: ids, loopCount: new Set(names).size },
  }
}
