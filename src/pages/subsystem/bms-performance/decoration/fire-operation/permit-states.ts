import type { CardMark } from '@/components/row-card/row-card.vue'

export const permitStates: Record<string, CardMark | undefined> = {
  0: ['草稿', '#666666'], 1: ['进行中', '#fe8511'], 2: ['已完成', '#3AC295'], 3: ['已关闭', '#999999'],
}
