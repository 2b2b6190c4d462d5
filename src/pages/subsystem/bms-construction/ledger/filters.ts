import { ref, shallowReactive, watch } from 'vue'
import type { LedgerQuery } from '@/api/service/ledger'
import { pickFrom } from '@/hooks/pick'
import { Refusal } from '@/hooks/submit'
import { useFilters } from '@/hooks/useFilters'
import { onAppEvent, openPage } from '@/runtime'
import type { Field, Model } from '@/utils/fields'
import type { Option } from '@/utils/options'
import type { Chooser, Choices, Ledger, Params } from './ledger'

/** Of a query, what filters; the project is no choice. */
const setIn = (params: Params, besides: string[] = []): Params => Object.fromEntries(
  Object.entries(params).filter(([key, value]) => value && !['projectId', 'project', ...besides].includes(key)),
)

/**
 * The choices above the points of a ledger, its search and what its filter page answers: in the ledger's list, or where
 * points are chosen for an adjustment.
 */
export function useLedgerFilters(ledger: Ledger, isChoosing = false) {
  /** What each sheet opens with; it may differ from what holds. */
  const ticks = shallowReactive<Choices>({})
  const keysOf = ({ params }: Chooser) => Object.keys(params([], isChoosing))

  function leftOf(more: Params, { key, clears }: Chooser) {
    const replaced = ledger.choosers
      .filter(one => one.key === key || (!isChoosing && one.key === clears)).flatMap(keysOf)
    if (isChoosing || ledger.grows) return setIn(more, replaced)
    // The list of alarm points forgets what has been typed on the filter page.
    const choices = ledger.choosers.flatMap(keysOf)
    return Object.fromEntries(Object.entries(setIn(more, replaced)).filter(([name]) => choices.includes(name)))
  }

  const chooserField = (chooser: Chooser): Field => {
    const { key, label, title, search, top = '', single, exact, needed, needs, source, clears } = chooser
    return {
      key, label, kind: 'ask', clears: clears && !isChoosing ? [clears] : [],
      format: chosen => (chosen as Option[]).map(({ text }) => text).join('、'),
      async ask(model: Model) {
        const missing = needs?.(ticks)
        if (missing) throw new Refusal(missing)
        const chosen = await pickFrom(source(ticks), {
          title, placeholder: search, top, narrows: true, multiple: !single, done: '完成', selected: ticks[key],
          exact: exact === true || (isChoosing && exact === 'choosing'), needed: isChoosing ? needed : undefined,
          onTick: now => isChoosing && (ticks[key] = now),
        })
        return chosen && {
          ...(clears && !isChoosing && { [clears]: [] }), [key]: chosen,
          more: leftOf(model.more as Params, chooser),
        }
      },
    }
  }
  const more: Field = {
    key: 'more', label: '更多', kind: 'ask',
    format: set => (Object.keys(set as Params).length ? `更多(${Object.keys(set as Params).length})` : ''),
    async ask() {
      await openPage(`${ledger.root}/more/index`, { type: isChoosing ? 'selectPoint' : 'home' })
      return undefined
    },
  }

  /** Beside the choices what the filter page says, as far as none of them replaces it. */
  const none: Record<string, unknown> = { more: {}, ...Object.fromEntries(ledger.choosers.map(({ key }) => [key, []])) }
  /** What was applied when the filter page had the last word; until something else is, no text filters. */
  const spoken = ref(-1)
  const heedsText = (): boolean => filters.applied !== spoken.value
  const filters = useFilters([...ledger.choosers.map(chooserField), more], none, { pause: 300, heedsText })
  for (const { key } of ledger.choosers) {
    watch(() => filters.values[key], now => (ticks[key] = now as Option[]), { immediate: true, flush: 'sync' })
  }

  /** Takes over a whole query: choices that it does not name hold no longer. */
  function take(params: Params, choices: Choices = {}) {
    const held = ledger.choosers.filter(({ key, params: said }) => choices[key]?.length
      && Object.entries(said(choices[key], isChoosing)).every(([name, value]) => params[name] === value))
    filters.apply({
      ...none, ...Object.fromEntries(held.map(({ key }) => [key, choices[key]!])),
      text: ledger.keepsText ? filters.values.text : (params.keyWord ?? ''),
      more: setIn(params, ['keyWord', ...held.flatMap(keysOf)]),
    })
    if (ledger.keepsText) spoken.value = filters.applied
    Object.assign(ticks, choices)
  }
  onAppEvent<LedgerQuery>(isChoosing ? 'filterParamsSelected' : 'filterParamsUpdated', ({ params }) =>
    take(params, ledger.keepsTicks ? { ...ticks } : {}))

  const params = (): Params => {
    const { text, more, ...choices } = filters.values
    const chosen = ledger.choosers.map(({ key, params }) => {
      const options = choices[key] as Option[]
      return options.length ? params(options, isChoosing) : {}
    })
    const keyWord: Params = isChoosing ? {} : { keyWord: heedsText() ? text.trim() : '' }
    return { ...ledger.params(), ...(more as Params), ...Object.assign({}, ...chosen) as Params, ...keyWord }
  }
  return { filters, params, ticks, take }
}
