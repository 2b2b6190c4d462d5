import { type Department, taskOrgApi } from '@/api/service/task-organisation'
import { pickPath } from '@/hooks/pick'
import { useLoad } from '@/hooks/useLoad'
import { busyWhile, useIsOnTop } from '@/runtime'
import type { Option } from '@/utils/options'

const optionsOf = (departments: Department[] = []): Option[] => departments.map(({ pkId, name, children }) =>
  ({ value: pkId, text: name, ...(children?.length && { children: optionsOf(children) }) }))

/**
 * The departments of a field of the kind "ask": `ask: departments('groupId', 'groupIdName')`. One of any level can be
 * chosen; the field reads its name after those above it. `wholePath`: its value holds the ids above it, too.
 */
export function useDepartments({ wholePath = false } = {}) {
  const tree = useLoad(taskOrgApi.getDeptTree, undefined, { retry: true })
  const isOnTop = useIsOnTop()
  return (key: string, textKey: string) => async () => {
    await busyWhile(tree.need)
    if (!isOnTop()) return
    const path = await pickPath(optionsOf(tree.value?.children), { title: '选择部门', anyLevel: true })
    const chosen = wholePath ? path : path?.slice(-1)
    return path && {
      [key]: chosen!.map(({ value }) => value).join(','), [textKey]: path.map(({ text }) => text).join(','),
    }
  }
}

/** How the area's forms and filters choose people. */
export const peopleChoice = { title: '人员选择', placeholder: '请选择' }
