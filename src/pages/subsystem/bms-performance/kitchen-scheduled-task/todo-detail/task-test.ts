import { computed, reactive, ref, watch } from 'vue'
import { checkTaskApi, type ControlEvent, type PointKey, type TestAlarm } from '@/api/service/check-task'
import { pickOption } from '@/hooks/pick'
import { explain, send, submit } from '@/hooks/submit'
import { useShownTimer } from '@/hooks/timers'
import type { Loaded } from '@/hooks/useLoad'
import { busyWhile, storage, toast, useIsOnTop } from '@/runtime'
import { dateFormats, toDate } from '@/utils/dates'
import { parseJsonList } from '@/utils/json'
import { codeText } from '@/utils/text'
import type { CheckedEvent } from './point-detail'

const hours = Array.from({ length: 8 }, (_, index) => ({ value: index + 1, text: `${index + 1}小时` }))
const timeOf = (moment: ReturnType<typeof toDate>) => moment.format(dateFormats.second)

/** The alarm test at a point: while it runs, the alarms that the tester sets off come in. */
export function useTaskTest(point: PointKey, detail: Loaded<CheckedEvent[]>, reload: () => unknown) {
  const period = reactive({ isRunning: false, start: '', end: '' })
  // At once: who waits for the point then knows whether a test runs.
  watch(() => detail.value, follow, { flush: 'sync' })

  // Today's alarms outlive the page.
  const key = `xunchaCheckTestWarningData-${point.pointId}`
  const today = toDate().format(dateFormats.day)
  const alarms = ref(parseJsonList<TestAlarm>(storage.get(key)).filter(alarm => alarm?.lastTime?.startsWith(today)))
  storage.set(key, alarms.value)
  const isReversed = ref(false)

  async function poll() {
    if (!period.isRunning) return
    const { start: startTime, end: endTime } = period
    try {
      const arrived = await checkTaskApi.getTestWarningOld({ ...point, startTime, endTime, pageNo: 1, pageSize: 999 })
      if (!period.isRunning) return
      alarms.value = [...new Map([...alarms.value, ...(arrived ?? [])].map(alarm => [alarm.id, alarm])).values()]
      storage.set(key, alarms.value)
    } catch {
      // The next poll brings them.
    }
  }
  useShownTimer(10_000, poll)

  /** Learns from the point's events whether a test runs, and ends one whose time is over. */
  function follow(events: ControlEvent[]) {
    if (events.some(({ isTestEnd }) => codeText(isTestEnd) === '0')) period.isRunning = true
    const { warnStartTime, warnEndTime } = events.at(-1) ?? {}
    Object.assign(period, { start: warnStartTime ?? '', end: warnEndTime ?? '' })
    if (period.isRunning && period.end && toDate(period.end).isBefore(toDate())) {
      period.isRunning = false
      checkTaskApi.endTaskTest(point).catch(() => {}) // the next load tries again
    }
    void poll()
  }

  const isOnTop = useIsOnTop()
  async function start() {
    try {
      // One that runs already would begin anew, and its alarms be gone: a colleague may have started it.
      if (!period.isRunning) follow((await busyWhile(() => checkTaskApi.getTaskDetail(point), '加载中...')) ?? [])
      if (period.isRunning) return toast('任务测试正在进行中，请勿重复开始')
      const ask = () => checkTaskApi.setWarnTimeCheck(point.taskId)
      await busyWhile(() => send(ask, mayStart => Boolean(mayStart) || '当前不能开始任务测试'), '加载中...')
    } catch (reason) {
      return explain(reason)
    }
    if (!isOnTop()) return
    const chosen = await pickOption(hours, undefined, { title: '任务测试时长' })
    if (!chosen) return
    const [start, end] = [timeOf(toDate()), timeOf(toDate().add(Number(chosen.value), 'hour'))]
    await submit('正在设置...', () => checkTaskApi.setWarnTime({ ...point, warnStartTime: start, warnEndTime: end }), {
      done: '设置成功',
      then() {
        Object.assign(period, { isRunning: true, start, end })
        reload()
      },
    })
  }

  const end = () => submit('正在结束...', () => checkTaskApi.endTaskTest(point), { then() {
    period.isRunning = false
    alarms.value = []
    reload()
  } })

  return reactive({
    period, start, end, alarms: computed(() => (isReversed.value ? [...alarms.value].reverse() : alarms.value)),
    reverse: () => void (isReversed.value = !isReversed.value),
  })
}
