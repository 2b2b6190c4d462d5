import { type CommonGroup, type Group, type Person, userPickerApi } from '@/api/service/organisation'

/** One row of the picker and one entry of a choice: the server's record with these laid over it. */
export interface PickerItem extends Partial<Omit<Person, 'userId'>>, Partial<Omit<Group, 'groupId'>> {
  id: string
  title: string
  type?: 'user' | 'group'
  checked?: boolean
  userId?: string
  /** Its presence marks a group. */
  groupId?: string
  avatar?: string
  color?: string
  searchfullPath?: string
}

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

export const userItem = (user: Person): PickerItem =>
  ({
    ...user, id: user.userId, title: user.fullName || user.userId, type: 'user', avatar: user.fullName?.slice(0, 1),
    color: user.sex === 'male' ? '#4169E1' : '#FFC0CB',
  })
export const groupItem = (group: Group): PickerItem => ({
  ...group, id: group.groupId, title: group.name, type: 'group',
})
const commonItem = ({ id, type, userGroupName }: CommonGroup): PickerItem => ({
  id: `${id}#${type}`, groupId: id, title: userGroupName, type: 'group',
})

const groupItems = (groups: Group[] | null | undefined) =>
  (groups ?? []).filter(({ groupId }) => groupId).map(groupItem)
const userItems = (users: Person[] | null | undefined) => (users ?? []).map(userItem)

const fixedGroups: PickerItem[] = [
  { id: '1', groupId: '1', title: '系统设定分组', type: 'group' },
  { id: '2', groupId: '2', title: '自定义分组', type: 'group' },
]

/** The rows below an entry of the organisation; '' is the top. */
export async function organisationLevel(id: string, withUsers: boolean) {
  if (!id) return groupItems((await userPickerApi.getGroupListByDimId())?.data)
  const [groups, users] = await Promise.all([
    userPickerApi.getByParentId(id), withUsers ? userPickerApi.getAllUserByGroupId(id) : undefined,
  ])
  return [...groupItems(groups), ...userItems(users?.data)]
}

/** The rows below an entry of the fixed and common groups; '' is the top. */
export async function commonGroupLevel(id: string) {
  if (!id) return fixedGroups
  const [groupId, type] = id.split('#') as [string, string | undefined]
  if (!type) return ((await userPickerApi.getListByTypeForUserGroup(groupId)) ?? []).map(commonItem)
  return userItems((await userPickerApi.getAllUserByCommonGroupId(type, groupId))?.data)
}

const mostResults = 100
export async function searchItems(text: string, rootId: string, forUsers: boolean): Promise<PickerItem[]> {
  if (forUsers) return userItems(await userPickerApi.getUser(text, rootId)).slice(0, mostResults)
  return groupItems(await userPickerApi.getGroup(text, rootId))
    .slice(0, mostResults).map(item => ({ ...item, searchfullPath: item.fullPath }))
}

/** What a caller hands in: each once, under its id and with a text to show. */
export function givenItems(items: Partial<PickerItem>[]): PickerItem[] {
  const given = items.flatMap(item => {
    const id = item.id || item.userId || item.groupId
    return id ? [{ ...item, id, title: item.title || item.fullName || id }] : []
  })
  return given.filter(({ id }, index) => given.findIndex(item => item.id === id) === index)
}

/** Such entries may be no more than ids: their records complete them. */
export async function completeItems(items: PickerItem[], forUsers: boolean): Promise<PickerItem[]> {
  const ids = items.map(({ id }) => id)
  if (!ids.length) return items
  const found = forUsers
    ? userItems(await userPickerApi.getUsersByIdlist(ids))
    : groupItems(await userPickerApi.getGroupByIdList(ids))
  return items.map(item => {
    const record = found.find(({ id }) => id === item.id)
    return record ? { ...record, ...item, title: record.title, color: record.color } : item
  })
}
