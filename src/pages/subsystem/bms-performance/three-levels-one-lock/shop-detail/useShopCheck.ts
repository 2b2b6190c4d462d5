import { computed, reactive, ref, watch } from 'vue'
import { storeCloseCheckApi } from '@/api/service/store-close-check'
import { explain, Refusal } from '@/hooks/submit'
import { useLoad } from '@/hooks/useLoad'
import { busyWhile, confirm, onPageShow, toast, useIsOnTop } from '@/runtime'
import { isOneOf } from '../util/status'
import {
  applyResults, buildItems, type CheckItem, drawItems, hasSubmitted, isRandom, isReview, modeOf, restore,
} from './check-items'
import { progressOf, saveProgress } from './progress'

const notice = '注意：商户还未提交闭店任务，请等待商户提交任务后进行审核！如确定商户不执行闭店任务，则通过右上角“异常情况”选择商户未执行闭店任务，由商管人员进行现场检查拍照。'

/** The closing check of one shop, with what the user has done of it so far. */
export function useShopCheck(taskId: string) {
  const items = ref<CheckItem[]>([])
  let drawn: string[] = []
  /** The place of the item that is unfolded after a load. */
  let unfolded: string | number = ''

  const loaded = useLoad(async () => {
    const task = await storeCloseCheckApi.checkMerchantTask({ taskId })
    if (!task) throw new Refusal('没有找到该商户的闭店任务')
    const mode = modeOf(task)
    const results = mode ? await storeCloseCheckApi.queryTaskApprovalHistory({ taskId }) : []
    return { task, mode, results }
  }, undefined, { after(found) {
    const { task, mode, results } = found!
    const saved = progressOf(taskId)
    drawn = isRandom(task) ? saved.uploadArr : []
    if (isRandom(task) && !drawn.length && mode !== 'detail') {
      drawn = drawItems(task)
      // Who opens the task again is asked for the same photos.
      saveProgress({ ...saved, uploadArr: drawn })
    }
    const built = buildItems(task, drawn)
    applyResults(built, results, mode)
    if (mode !== 'detail') restore(built, saved.listData)
    built.forEach((item, index) => (item.show = String(index) === String(unfolded)))
    items.value = built
  } })

  const task = computed(() => loaded.value?.task)
  const mode = computed(() => (task.value ? modeOf(task.value) : 'detail'))
  const review = computed(() => Boolean(task.value && isReview(task.value)))
  const isJudged = computed(() => review.value && hasSubmitted(task.value!))

  const isOnTop = useIsOnTop()
  let isTold = false
  /** Who has gone on before it came reads it when he is back. */
  function tell() {
    if (isTold || !loaded.isReady || !isOnTop()) return
    isTold = true
    if (review.value && isOneOf(task.value!.taskStatus_merchant, '3', '4'))
      void confirm(notice, { confirmText: '知道了', cancelText: '' })
  }
  watch(() => loaded.isReady, tell)
  onPageShow(tell)
  return reactive({
    task, items, loaded, mode, review,
    /** The merchant has done his part, and it is to be judged. */
    isJudged,
    isAbnormal: computed(() => items.value.some(({ isException }) => isException === '1')),
    /** Nothing can be changed. */
    isLocked: computed(() => mode.value === 'detail' || (review.value && !isJudged.value && mode.value !== 'submit')),
    save: () => saveProgress({ taskId, listData: items.value, uploadArr: drawn }),
    async reload(at: string | number = '') {
      unfolded = at
      await busyWhile(loaded.reload).catch(explain)
      if (loaded.isFailed) toast(loaded.why)
    },
  })
}
export type ShopCheck = ReturnType<typeof useShopCheck>
