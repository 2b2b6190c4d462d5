import type { OrgNode } from '@/api/service/org-profile'
import { codeText } from '@/utils/text'

export interface TreeRow {
  key: string
  title: string
  depth: number
  /** Undefined for who has nothing below him. */
  isOpen?: boolean
}

/** A department whose part-time members are marked. */
const markedDepartment = '1857258521348669442'

const titleOf = ({ title, isIntern, parentId, isMainPostion }: OrgNode) => [
  title, codeText(isIntern) === '2' && '(S)', parentId === markedDepartment && isMainPostion === 'NO' && '(J)',
  codeText(isIntern) === '3' && '(G)',
].filter(Boolean).join('')

/** The nodes that can be seen: those on top, and those below the open ones. */
export const treeRows = (nodes: OrgNode[] | undefined, open: Set<string>, depth = 0): TreeRow[] =>
  (nodes ?? []).flatMap(node => {
    const isOpen = node.children?.length ? open.has(node.key) : undefined
    return [
      { key: node.key, title: titleOf(node), depth, isOpen },
      ...(isOpen ? treeRows(node.children, open, depth + 1) : []),
    ]
  })
