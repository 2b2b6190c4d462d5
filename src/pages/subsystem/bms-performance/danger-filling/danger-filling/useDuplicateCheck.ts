import { computed, reactive } from 'vue'
import { type DangerSubmission, hiddenDangerApi } from '@/api/service/hidden-danger'
import { explain, isSessionLost, Refusal } from '@/hooks/submit'
import { useLater } from '@/hooks/timers'
import { busyWhile, isLeft, openSheet, toast, useIsOnTop } from '@/runtime'
import { codeText } from '@/utils/text'
import CheckSheet from './components/check-sheet.vue'
import SimilarSheet from './components/similar-sheet.vue'

const mostTries = 60
const failed = '检验失败，请联系管理员！'

const placeAt = ({ subList }: DangerSubmission, addressCode?: string) =>
  subList.find(place => codeText(place.addressCode) === codeText(addressCode))

/** What the sheet shows: the photos are being compared, or earlier dangers are alike. */
export interface DuplicateCheck {
  state: 'idle' | 'running' | 'passed' | 'failed' | 'alike'
  /** How many places have been reported before with the same description and photos … */
  both: number
  /** … and with only one of them. */
  half: number
}

/**
 * Before a danger is filed the server looks for earlier ones with the same description or photos.
 * `tellsFailure`: a failed request has a text of its own.
 */
export function useDuplicateCheck(tellsFailure: boolean) {
  const later = useLater()
  const isOnTop = useIsOnTop()
  const pause = (ms: number) => new Promise<void>(resolve => later(ms, () => resolve()))

  /** Ids of earlier dangers by the place that is like them. */
  const descriptions = reactive(new Map<string, string[]>())
  const photos = reactive(new Map<string, string[]>())
  const check: DuplicateCheck = reactive({
    state: 'idle',
    both: computed(() => [...descriptions.keys()].filter(id => photos.has(id)).length),
    half: computed(
      () => [...descriptions.keys(), ...photos.keys()].filter(id => descriptions.has(id) !== photos.has(id)).length
    ),
  })
  function clear() {
    descriptions.clear()
    photos.clear()
  }

  /** What is asked about the photos; undefined where the server makes no check. */
  async function compareDescriptions(report: DangerSubmission) {
    const entries = (await hiddenDangerApi.aiCheck(report))?.subList
    if (!Array.isArray(entries)) throw new Refusal(failed)
    if (!entries[0]?.id) return
    for (const { id = '', addressCode, descRepeatIds } of entries) {
      const place = placeAt(report, addressCode)
      if (place) place.id = id
      if (!descRepeatIds) continue
      descriptions.set(codeText(id), codeText(descRepeatIds).split(','))
      if (place) place.descRepeatIds = descRepeatIds
    }
    return entries.map(({ id = '', descRepeatIds = '' }) => ({ id, descRepeatIds }))
  }

  let turn = 0
  /** Asks until every photo is decided; ends with the sheet that shows it. */
  async function comparePhotos(report: DangerSubmission, questions: { id: string; descRepeatIds: string }[]) {
    const mine = ++turn
    const isWanted = () => mine === turn && check.state === 'running'
    await pause(3000)
    for (let tries = 0; tries < mostTries && isWanted(); tries++) {
      const results = await hiddenDangerApi.getAiCheckRes(questions)
      if (!isWanted()) return
      if (results.every(({ photoIsRepeat }) => ['0', '1'].includes(codeText(photoIsRepeat)))) {
        for (const { riskId, addressCode, repeatRiskIds = '' } of results.filter(
          ({ photoIsRepeat }) => codeText(photoIsRepeat) === '1',
        )) {
          photos.set(codeText(riskId), codeText(repeatRiskIds).split(','))
          const place = placeAt(report, addressCode)
          if (place) place.imgRepeatIds = repeatRiskIds
        }
        check.state = check.both + check.half ? 'alike' : 'passed'
        if (check.state === 'passed') toast('校验通过！', { icon: 'success' })
        return
      }
      await pause(1000)
    }
    if (isWanted()) throw new Error('The photos stay undecided')
  }

  /** Whether the report may be filed: nothing is like it, or the user insists. */
  async function passes(report: DangerSubmission): Promise<boolean> {
    clear()
    let questions
    try {
      questions = await busyWhile(() => compareDescriptions(report))
    } catch (reason) {
      if (isSessionLost(reason)) throw reason
      if (tellsFailure && !isLeft(reason)) toast(failed)
      else explain(reason)
      return false
    }
    if (!questions) return true
    if (!isOnTop()) return false

    check.state = 'running'
    const answer = openSheet<true>(CheckSheet, { check }, { firm: true })
    comparePhotos(report, questions).catch(() => {
      check.state = 'failed'
      toast('检验图片失败，请联系管理员！')
    })
    const mayFile = await answer
    check.state = 'idle'
    return mayFile === true
  }

  /** The earlier dangers that the last check has found. */
  async function showSimilar() {
    const ids = [...descriptions.values(), ...photos.values()].flat()
    const dangers = await busyWhile(() => hiddenDangerApi.getRiskByIds(ids)).catch(explain)
    if (dangers && isOnTop()) void openSheet(SimilarSheet, { dangers }, { firm: true })
  }

  return { check, passes, clear, showSimilar }
}
