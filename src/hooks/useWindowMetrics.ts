import { nextTick, onMounted, reactive } from 'vue'
import { measureWindow } from '@/utils/window-size'

/** The window's lengths, measured at once and again when the component stands. Only pages that others add use it. */
export function useWindowMetrics() {
  const metrics = reactive(measureWindow())
  onMounted(() => void nextTick(() => Object.assign(metrics, measureWindow())))
  return metrics
}
