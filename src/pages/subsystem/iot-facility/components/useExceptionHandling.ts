import { type Ref, ref } from 'vue'
import { noReason } from '@/api/http'
import { type ExceptionHandling, waterPumpApi } from '@/api/service/water-pump'
import { useUnsaved } from '@/hooks/leaving'
import { Refusal } from '@/hooks/submit'
import { sheetForm, usePageForms } from '@/hooks/usePageForms'
import { openSheet, toast } from '@/runtime'
import { hasMenuAuth } from '@/utils/permissions'
import CauseSheet, { type CauseDraft, emptyCause } from './cause-sheet.vue'
import DayHourSheet from './day-hour-sheet.vue'
import { type Cause, type ExceptionKind, exceptionKinds } from './exception-kinds'

const two = (number: unknown) => String(number).padStart(2, '0')

/** The ways to settle an exception, for its list and for its page; `settled` runs after each that succeeds. */
export function useExceptionHandling(
  kind: ExceptionKind, settled: (way: 'handled' | 'postponed' | 'proved') => unknown,
) {
  const { module, refused, right } = exceptionKinds[kind]

  /** After a refusal the user has read why, and the dialog closes empty; false then. */
  async function send(handling: ExceptionHandling, done: string) {
    try {
      await waterPumpApi.exceptionHandle(handling)
    } catch (reason) {
      if (!(reason instanceof Refusal) || reason.isTold) throw reason
      toast((reason.message === noReason && refused) || reason.message, { duration: 3000 })
      return false
    }
    toast(done)
    return true
  }

  const openForm = usePageForms()
  let isDone = false
  const settling = (id: string) => sheetForm('立即处理', { handlingInfo: '' }, [
    { key: 'handlingInfo', label: '立即处理内容', kind: 'long', placeholder: '请输入处理内容', max: 500 },
  ], async ({ handlingInfo }) => {
    isDone = await send({ id, module, method: '0', handlingInfo }, '立即处理成功')
  }, { done: '确定', told: '', after() {
    if (!isDone) return
    forget(id)
    return settled('handled')
  } })
  const postponing = (id: string) => sheetForm('暂不处理', { day: 0, hour: 0, isChosen: '', reason: '' }, [
    {
      key: 'isChosen', label: '选择暂不处理的时间', kind: 'ask', placeholder: '请选择暂不处理的时间',
      format: (isChosen, { day, hour }) => (isChosen ? `${two(day)}天${two(hour)}时` : ''),
      async ask({ day, hour }) {
        const span = await openSheet<{ days: number; hours: number }>(DayHourSheet, { days: day, hours: hour })
        return span && { day: span.days, hour: span.hours, isChosen: '1' }
      },
    },
    { key: 'reason', label: '原因', kind: 'long', placeholder: '请输入原因', max: 500 },
  ], async ({ day, hour, reason }) => {
    isDone = await send({ id, module, method: '1', reason, day: day || '0', hour: hour || '0' }, '暂不处理成功')
  }, { done: '确定', told: '', after: () => isDone && settled('postponed') })

  const drafts = new Map<string, { draft: Ref<CauseDraft>; cause: Cause }>()
  useUnsaved(() => [...drafts.values()]
    .flatMap(({ draft: { value } }) => [...value.photos, value.handlingInfo].filter(Boolean)))
  /** It is settled: nothing else that was typed about it has a place any more. */
  function forget(exception: string) {
    openForm.forget(`handle ${exception}`)
    drafts.delete(exception)
  }

  return {
    mayHandle: () => hasMenuAuth(right),
    handle: (exception: string) => openForm(`handle ${exception}`, async () => settling(exception)),
    /** For how long is decided anew each time. */
    postpone: (exception: string) => openForm('postpone', async () => postponing(exception), { anew: true }),
    async prove(exception: string, cause: Cause) {
      const former = drafts.get(exception)
      const draft = former?.draft ?? ref(emptyCause())
      // The last picture is a video for one cause and a photo for the other.
      if (former && former.cause !== cause) draft.value.photos[2] = undefined
      drafts.set(exception, { draft, cause })
      if (!(await openSheet(CauseSheet, { id: exception, cause, draft }, { firm: true }))) return
      forget(exception)
      await settled('proved')
    },
  }
}
export type ExceptionActions = ReturnType<typeof useExceptionHandling>
