import { type InjectionKey, provide, reactive, watch } from 'vue'
import { checkTaskApi, type ControlEvent, type ControlItem, type PointKey } from '@/api/service/check-task'
import { warnBeforeLeaving } from '@/hooks/leaving'
import { explain, isUnanswered, Refusal, submit } from '@/hooks/submit'
import { useLoad } from '@/hooks/useLoad'
import { busy, onAppEvent, onPageShow, storage } from '@/runtime'
import { codeText } from '@/utils/text'

export interface CheckedItem extends ControlItem {
  /** What holds again when an abnormal result is left without its report. */
  patrolResultLast: string
}
/** What the page above has saved of an item. */
export type ItemUpdate = Pick<CheckedItem, 'id' | 'imageUrl' | 'videoUrl'>
export type CheckedEvent = Omit<ControlEvent, 'deviceList'> & {
  deviceList: (ControlEvent['deviceList'][number] & { controlList: CheckedItem[] })[]
}

/** As the page compares them: they also come as numbers. */
const codesOf = ({ patrolResult, imageIf, videoIf, addressIf }: ControlItem) => ({
  patrolResult: codeText(patrolResult), imageIf: codeText(imageIf), videoIf: codeText(videoIf),
  addressIf: codeText(addressIf),
})
const itemsOf = (events: CheckedEvent[]) =>
  events.flatMap(({ deviceList }) => deviceList.flatMap(({ controlList }) => controlList))

const isJudged = ({ patrolResult }: ControlItem) => patrolResult === '0' || patrolResult === '1'
const evidence = (item: ControlItem): [isAsked: boolean, isThere: boolean][] => [
  [item.imageIf === '1', Boolean(item.imageUrl)], [item.videoIf === '1', Boolean(item.videoUrl)],
  [item.addressIf === '1', Boolean(item.ifcheck)],
]
/** Enough to complete the point: any one of the kinds of evidence that it asks for. */
export function isFinished(item: ControlItem) {
  const asked = evidence(item).filter(([isAsked]) => isAsked)
  return isJudged(item) && (!asked.length || asked.some(([, isThere]) => isThere))
}
/** Nothing is missing at all. */
export const isWhole = (item: ControlItem) =>
  isJudged(item) && evidence(item).every(([isAsked, isThere]) => !isAsked || isThere)

/** What stands in the way of completing the point; nothing when all is done. */
export function firstOpen(events: CheckedEvent[]): string | undefined {
  for (const { controlItem, deviceList } of events) for (const { deviceName, controlList } of deviceList) {
    const open = controlList.find(item => !isFinished(item))
    if (open) return `【${controlItem}-${deviceName}】部位下的【${open.controlName}】管控项未完成检查！`
  }
}

export type Values = Record<string, string | number>
/** The further values that an item asks for, by their names. */
export function valuesOf(text?: string | null): Values {
  try {
    const parsed: unknown = JSON.parse(text ?? '')
    return parsed && typeof parsed === 'object' ? (parsed as Values) : {}
  } catch {
    return {}
  }
}

type Save = () => Promise<boolean>
export const furtherValues: InjectionKey<{
  /** Fields whose values are typed and not saved yet: how to save them, which answers whether that succeeded. */
  unsaved: Set<Save>
  /** Saves what was typed of an item's values: the others stay as they are by now. */
  saveValues: (id: string, typed: Values) => Promise<void>
}> = Symbol('further values')

/** Former results that are owed, also when the phone has ended the app, as it may do while the camera is open. */
const owedKey = 'patrolOwed'

/** What is to be checked at a point, with its results. */
export function usePointDetail(point: PointKey) {
  /**
   * Former results that have to be written back, since nobody reported the problem. Until they are, the detail does
   * not load, and without it the point can't be completed.
   */
  const left = storage.get<Record<string, string>>(owedKey) || {}
  const owed = reactive(new Map<string, string | undefined>(Object.entries(left)))
  /** What has been saved here since the present load began, whose answer may be older. */
  const saved = new Map<string, Partial<CheckedItem>>()
  /** Has an item show at once what has been saved of it. */
  function keep(id: string, change: Partial<CheckedItem>) {
    saved.set(id, { ...saved.get(id), ...change })
    catchUp(detail.value)
  }
  const catchUp = (events: CheckedEvent[]) => itemsOf(events).forEach(item => Object.assign(item, saved.get(item.id)))

  let restoring = Promise.resolve()
  const restore = () => (restoring = restoring.catch(() => {}).then(async () => {
    for (const [id, patrolResult] of owed) {
      await checkTaskApi.patrolControlItem({ id, patrolResult }).catch((reason: unknown) => {
        // The task of an earlier visit may have ended since.
        if (!(id in left && reason instanceof Refusal)) throw reason
      })
      // Unless it has been judged meanwhile.
      if (owed.delete(id) && patrolResult !== undefined) keep(id, { patrolResult })
    }
  }))

  /** The same of a result whose report is open above: this page may close together with it. */
  const unreported = reactive(new Map<string, string | undefined>())
  onPageShow(() => unreported.clear())
  watch(() => Object.fromEntries([...unreported, ...owed]), all => storage.set(owedKey, all), { flush: 'sync' })

  const itemsAt = async (eventId: string, device?: string) =>
    (await checkTaskApi.getTaskDetailControlItem({ ...point, deviceId: device || '', eventId })) ?? []

  const detail = useLoad(async () => {
    await restore()
    saved.clear()
    const events = (await checkTaskApi.getTaskDetail(point)) ?? []
    const whole: CheckedEvent[] = []
    for (const event of events) {
      const deviceList: CheckedEvent['deviceList'] = []
      for (const device of event.deviceList ?? []) {
        const items = await itemsAt(event.controlEventId, device.device)
        deviceList.push({
          ...device,
          controlList: items.map(item => ({
            ...item, ...codesOf(item), patrolResultLast: codeText(item.patrolResult),
          })),
        })
      }
      whole.push({ ...event, deviceList })
    }
    return whole
  }, [], { lazy: true, after: catchUp })

  function giveBack(id: string, patrolResult?: string) {
    // A report that was not about the result says nothing of a former one.
    if (patrolResult !== undefined || !owed.has(id)) owed.set(id, patrolResult)
    void detail.reload()
    return restoring.catch(() => {}) // the detail says why it failed
  }
  onAppEvent<{ id: string; patrolResult?: string }>('restorePatrolResult', ({ id, patrolResult }) =>
    void giveBack(id, patrolResult))

  const save = (item: CheckedItem, patrolResult: '0' | '1', report: () => Promise<boolean>) =>
    submit('', () => checkTaskApi.patrolControlItem({ id: item.id, patrolResult }).catch((reason: unknown) => {
      // It may have arrived, and no report follows.
      if (patrolResult === '0' && isUnanswered(reason)) void giveBack(item.id, item.patrolResultLast)
      throw reason
    }), { inTurn: true, async then() {
      judged(item.id)
      const change = { patrolResult, ...(patrolResult === '1' && { patrolResultLast: '1' }) }
      Object.assign(item, change) // a load may have put another in its place
      keep(item.id, change)
      if (patrolResult === '1') return
      if (!(await report())) return giveBack(item.id, item.patrolResultLast)
      unreported.set(item.id, item.patrolResultLast)
    } })
  /** It has a result of its own again: the former one is owed no more. */
  const judged = (id: string) => void owed.delete(id)

  /** Results on their way: who taps faster than the network answers has them saved one after the other. */
  const asked = reactive(new Map<string, '0' | '1'>())
  let saving = Promise.resolve(true)
  /** `report` opens the form for the problem behind an abnormal result, and answers whether it did. */
  function judge(item: CheckedItem, patrolResult: '0' | '1', report: () => Promise<boolean>) {
    asked.set(item.id, patrolResult)
    saving = save(item, patrolResult, report).finally(() => {
      if (asked.get(item.id) === patrolResult) asked.delete(item.id)
    })
    // Nothing else may be done between an abnormal result and its report.
    if (patrolResult === '0') void saving.finally(busy())
  }

  async function saveValues(id: string, typed: Values) {
    const isIt = (item: ControlItem) => item.id === id
    const event = detail.value.find(one => itemsOf([one]).some(isIt))
    const device = event?.deviceList.find(({ controlList }) => controlList.some(isIt))
    const present = event && (await itemsAt(event.controlEventId, device?.device)).find(isIt)
    if (!present) throw new Refusal('该管控项已不存在，请刷新')
    const extendJson = JSON.stringify({ ...valuesOf(present.extendJson), ...typed })
    await checkTaskApi.patrolControlItem({ id, extendJson })
    keep(id, { extendJson })
  }
  const unsaved = new Set<Save>()
  provide(furtherValues, { unsaved, saveValues })
  /** All that the user has entered is saved; false when something could not be. */
  async function entered() {
    await saving
    return (await Promise.all([...unsaved].map(save => save()))).every(Boolean)
  }
  warnBeforeLeaving(() => unsaved.size > 0, { store: entered })
  warnBeforeLeaving(() => owed.size + unreported.size > 0 && '异常尚未上报，原检查结果未能恢复，仍然离开？', {
    store() {
      unreported.forEach((former, id) => owed.set(id, former))
      unreported.clear()
      return restore().catch(explain)
    },
  })

  return { detail, judge, judged, keep, asked, entered }
}
