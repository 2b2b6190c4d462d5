import { Comment, Fragment, type Slot, Text, type VNode } from 'vue'

const isFilled = (node: VNode): boolean => {
  if (node.type === Comment) return false
  if (node.type === Text) return String(node.children).trim() !== ''
  return node.type !== Fragment || (Array.isArray(node.children) && (node.children as VNode[]).some(isFilled))
}

/** What a slot renders, or nothing when that is nothing: its place then keeps its usual content. */
export function filledSlot(slot: Slot | undefined): VNode[] | undefined {
  const nodes = slot?.()
  return nodes?.some(isFilled) ? nodes : undefined
}
