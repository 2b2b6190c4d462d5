import type { TaskNode } from '@/api/service/task'
import { storage } from '@/runtime'

/** A node on its way between the task's page and its own; `index` is its place in the list. */
export type EditedNode = TaskNode & { index: number }

const added = 'taskNode'
const edited = 'taskNodeDetail'

export const nodeStore = {
  /** Before another node is opened: nothing of a former visit may be taken for it. */
  clear: () => [added, edited].forEach(key => storage.remove(key)),
  open: (node: EditedNode) => storage.set(edited, node),
  opened: () => storage.get<EditedNode>(edited) || undefined,
  save: (node: TaskNode) => storage.set(nodeStore.opened() ? edited : added, node),
  /** The nodes with what was saved meanwhile. */
  taken(nodes: TaskNode[]): TaskNode[] {
    const former = nodeStore.opened()
    const fresh = storage.get<TaskNode>(added)
    nodeStore.clear()
    const all = nodes.map((node, at) => {
      if (at !== former?.index) return node
      const { index: _, ...changed } = former
      return changed
    })
    return fresh ? [...all, fresh] : all
  },
}
