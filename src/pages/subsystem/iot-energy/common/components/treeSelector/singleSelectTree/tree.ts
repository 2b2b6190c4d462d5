import type { InjectionKey } from 'vue'

export type NodeId = string | number
export interface TreeNode {
  /** With a list, if only an empty one, it opens a level. */
  children?: TreeNode[]
  icon?: string
  color?: string
  disabled?: boolean
}
/** Which fields of a node hold its id and its text. */
export interface FieldNames {
  id: string
  text: string
}
/** A node as it is drawn. */
export interface ShownNode {
  id: NodeId
  text: string
  icon: string
  color: string
  disabled: boolean
}

/** What the nodes use of their tree. */
export interface Tree {
  isSelected: (id: NodeId) => boolean
  isExpanded: (id: NodeId) => boolean
  shown: (node: TreeNode) => ShownNode
  check: (node: TreeNode) => void
  expand: (node: TreeNode) => void
  click: (node: TreeNode) => void
  icons: () => { open: string; closed: string; checkable: boolean }
}
export const treeKey: InjectionKey<Tree> = Symbol('tree')

/** Depth first, each before what lies below it. */
export const flatten = <Node extends { children?: Node[] }>(nodes: Node[]): Node[] =>
  nodes.flatMap(node => [node, ...flatten(node.children ?? [])])
