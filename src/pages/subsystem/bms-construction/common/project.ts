import { shallowRef } from 'vue'
import type { Project } from '@/api/service/construction'
import { storage } from '@/runtime'
import { defaultLedgerProject } from '@/settings'
import { readUser } from '@/utils'

const none: Project = { projectId: '', projectName: '' }
const chosen = shallowRef({ by: '', project: none })

/** The plaza that the construction pages work on; whoever signs in next on this phone chooses his own. */
export const tmStore = {
  get curSelectProject(): Project {
    const { by, project } = chosen.value
    return by === readUser().userId ? project : none
  },
}

/** What the user looked at in the ledgers: the device list as he left it, and his last filters. */
export const listStateKey = 'deviceFilterState'
export const filterStateKey = 'filterState'

export function setCurSelectProject(project: Project) {
  const left = storage.get<{ filterParams?: { params?: { projectId?: string } } }>(listStateKey) || undefined
  const before = tmStore.curSelectProject.projectId || left?.filterParams?.params?.projectId
  if (project.projectId !== before) [listStateKey, filterStateKey].forEach(storage.remove)
  chosen.value = { by: readUser().userId ?? '', project }
}

/** Whose ledgers are kept: those of the chosen plaza. */
export function ledgerProject(): Project {
  const { projectId, projectName } = tmStore.curSelectProject
  return projectId ? { projectId, projectName } : defaultLedgerProject
}
