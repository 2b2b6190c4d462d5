import {
  type CommonGroup, type Group, orgApi, type Organisation, type Person, type Project, userPickerApi,
} from '@/api/service/organisation'
import { isEmptyValue } from '@/utils/fields'

/** One row of the picker and one entry of a choice: the server's record with these laid over it. */
export interface PickerItem extends Partial<Omit<Person, 'userId'>>, Partial<Omit<Group, 'groupId'>> {
  id: string
  title: string
  type?: 'user' | 'group' | 'project'
  checked?: boolean
  userId?: string
  /** Its presence marks a group. */
  groupId?: string
  avatar?: string
  color?: string
  searchfullPath?: string
  /** Its presence marks a plaza. */
  projectId?: string
}

export interface PeopleChoice {
  /** People, units of the organisation, or plazas. */
  type?: 'user' | 'group' | 'project'
  /** What a plaza's id is: that of its project, or of its organisation. */
  idType?: 'pgId' | 'orgId'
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

/** The rows below an entry of the fixed and common groups; '' is the top. */
export async function commonGroupLevel(id: string) {
  if (!id) return fixedGroups
  const [groupId, type] = id.split('#') as [string, string | undefined]
  if (!type) return ((await userPickerApi.getListByTypeForUserGroup(groupId)) ?? []).map(commonItem)
  return userItems((await userPickerApi.getAllUserByCommonGroupId(type, groupId))?.data)
}

/** What a caller hands in: each once, under its id and with a text to show. */
export function givenItems(items: Partial<PickerItem>[]): PickerItem[] {
  const given = items.flatMap(item => {
    const id = item.id || item.userId || item.groupId
    return id ? [{ ...item, id, title: item.title || item.fullName || id }] : []
  })
  return given.filter(({ id }, index) => given.findIndex(item => item.id === id) === index)
}

/** Where the rows of a picker come from. */
interface PickerSource {
  /** What is chosen. */
  noun: string
  /** The rows below an entry of the organisation, so many levels down; '' is the top. */
  level: (id: string, depth: number) => Promise<PickerItem[]>
  /** What a text finds below an organisation. */
  search: (text: string, rootId: string) => Promise<PickerItem[]>
  /** The records behind ids that a caller has handed in. */
  find: (ids: string[]) => Promise<PickerItem[]>
}

async function unitLevel(id: string, withUsers: boolean) {
  if (!id) return groupItems((await userPickerApi.getGroupListByDimId())?.data)
  const [groups, users] = await Promise.all([
    userPickerApi.getByParentId(id), withUsers ? userPickerApi.getAllUserByGroupId(id) : undefined,
  ])
  return [...groupItems(groups), ...userItems(users?.data)]
}

/** The whole group is of level 4, its plazas are of level 1. */
const topLevel = 4

/** Units lead down to the plazas, and only these are chosen. */
function projectSource(idType: PeopleChoice['idType']): PickerSource {
  const item = (
    title: string, { pkId = '', unitName }: Organisation | Project, projectId?: string, ownId = projectId,
  ): PickerItem => ({
    id: (idType === 'pgId' && ownId) || pkId, groupId: projectId || pkId, title, type: 'project', deptName: unitName,
    ...(projectId && { projectId }),
  })
  return {
    noun: '广场',
    async level(parentId, depth) {
      const rows = await orgApi.getOrgByLevel({ businessId: '', parentId, level: topLevel - depth })
      return (rows ?? []).filter(({ pkId }) => pkId).map(row => item(row.shortName, row, row.projectId))
    },
    async search(text) {
      const rows = await orgApi.getSpaceProjectList(text)
      return (rows ?? []).filter(({ projcetId }) => projcetId)
        .map(row => item(row.name, row, row.projcetId, row.projectId))
    },
    async find(ids) {
      if (idType === 'orgId') return groupItems(await userPickerApi.getGroupByIdList(ids))
      const rows = await orgApi.getSpaceProjectListByIds(ids)
      return (rows ?? []).map(({ projcetId = '', name }) => ({ id: projcetId, title: name }))
    },
  }
}

const sources: Record<'user' | 'group', PickerSource> = {
  user: {
    noun: '人员', level: id => unitLevel(id, true),
    search: async (text, rootId) => userItems(await userPickerApi.getUser(text, rootId)),
    find: async ids => userItems(await userPickerApi.getUsersByIdlist(ids)),
  },
  group: {
    noun: '部门', level: id => unitLevel(id, false),
    search: async (text, rootId) =>
      groupItems(await userPickerApi.getGroup(text, rootId)).map(item => ({ ...item, searchfullPath: item.fullPath })),
    find: async ids => groupItems(await userPickerApi.getGroupByIdList(ids)),
  },
}
export const sourceOf = ({ type = 'user', idType = 'pgId' }: PeopleChoice) =>
  (type === 'project' ? projectSource(idType) : sources[type])

/** Entries that a caller hands in may be no more than ids: their records complete them. */
export async function completeItems(items: PickerItem[], { find }: PickerSource): Promise<PickerItem[]> {
  const found = items.length ? await find(items.map(({ id }) => id)) : []
  return items.map(item => {
    const record = found.find(({ id }) => id === item.id)
    // What the caller lacks, as an empty name, is no news about the record.
    const known = Object.fromEntries(Object.entries(item).filter(([, value]) => !isEmptyValue(value)))
    return record ? { ...record, ...known, title: record.title, color: record.color } as PickerItem : item
  })
}
