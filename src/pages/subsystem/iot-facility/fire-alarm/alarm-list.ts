import { ref, watch } from 'vue'
import { type FireAlarm, fireMonitorApi } from '@/api/service/fire-monitor'
import { fireTypes, reportStatuses } from '@/catalogue/fire-codes'
import { usePagedList } from '@/hooks/usePagedList'
import { useTicked } from '@/hooks/useTicked'
import { events, onAppEvent, onPageBack, onPageUpdate, usePageClose } from '@/runtime'
import { appConfig } from '@/settings'
import { bracketed, codeText, joined } from '@/utils/text'

/** An alarm as the lists hand it on. */
export type ListedAlarm = FireAlarm & { fireTypeVal?: string; reportStatusVal?: string }

const listed = (alarm: FireAlarm): ListedAlarm => ({
  ...alarm, infoType: codeText(alarm.infoType), fireType: codeText(alarm.fireType),
  fireTypeVal: fireTypes[alarm.fireType], reportStatusVal: reportStatuses[alarm.reportStatus],
})

export const red = '#F25555'
/** How an alarm may be confirmed, and the colours of that. */
export const verdicts = [
  { fireType: '0', text: '误报火警', colour: '#FFAC00' }, { fireType: '1', text: '测试火警', colour: '#3175FC' },
  { fireType: '2', text: '确认火警', colour: red },
]
export const verdictText = (fireType: unknown, other: string) =>
  verdicts.find(verdict => verdict.fireType === String(fireType))?.text ?? other
export const colourOf = (fireType: string) => verdicts.find(verdict => verdict.fireType === fireType)?.colour ?? red

export const isFireAlarm = ({ infoType }: FireAlarm) => infoType === '0'
export const kindMark = ({ infoType }: FireAlarm): [text: string | undefined, colour: string] =>
  [{ '0': '火警', '6': '预警' }[infoType], red]
export const pointText = ({ pointCode, pointDesc, devTypeName }: FireAlarm) =>
  joined([bracketed(pointCode), pointDesc, devTypeName])

/** Several alarms that are handled as one. */
export const joinedIds = (rows: FireAlarm[]) => rows.map(({ id }) => id).join(',')

interface Options {
  buildingId: string
  /** Which alarms; another choice starts the list anew. */
  state: () => string
  /** The next page comes when the user scrolls to the end, and ends the batch. */
  endsBatch?: boolean
}

/** The alarms of a building, of which several may be ticked and handled at once. */
export function useAlarmList({ buildingId, state, endsBatch = false }: Options) {
  const isBatch = ref(false)
  const list = usePagedList({
    fetch(pageIndex) {
      const isNext = pageIndex > 1 && list.rows.length <= (pageIndex - 1) * appConfig.$pageSize
      if (endsBatch && isNext) isBatch.value = false
      return fireMonitorApi.getFireTreatmentWindow({
        buildingId, fireStatus: state(), pageIndex, pageRows: appConfig.$pageSize,
      })
    },
    rows: ({ data }) => data?.tableData?.map(listed),
    total: ({ data }) => data?.pageParam?.totalRows,
    key: ({ id }) => id,
    on: state,
    lazy: !state(),
    byHand: endsBatch,
    fresh: true,
  })
  const ticked = useTicked(() => list.rows, ({ id }) => id)
  watch(state, ticked.clear)
  onPageUpdate(() => void list.reload({ keep: true }))

  function endBatch() {
    isBatch.value = false
    ticked.clear()
  }
  onPageBack(from => {
    if (from === 'app' || !isBatch.value) return
    endBatch()
    return true
  })
  return { list, ticked, isBatch, endBatch }
}

/**
 * For pages on which one alarm, or several, can be handled: once that has been done on any of them, the others close.
 * Answers the function that says so.
 */
export function useHandledOnce(ids = '') {
  const close = usePageClose()
  onAppEvent<string>('fireAlarmHandled', handled => handled === ids && close())
  return () => events.emit('fireAlarmHandled', ids)
}

/** Some records hold the addresses of their photos in brackets. */
export const plainPhotos = ({ picList = [] }: Partial<FireAlarm>) =>
  picList.map(photo => ({ ...photo, path: (photo.path ?? '').replace('[', '').replace(']', '') }))
export const verifierOf = ({ checkUserPost, checkUser }: Partial<FireAlarm>) => joined([checkUserPost, checkUser], '-')

/** The alarm that a page was opened with. */
export function readAlarm(item = ''): Partial<ListedAlarm> {
  try {
    return (JSON.parse(item) as ListedAlarm | null) ?? {}
  } catch {
    return {}
  }
}
