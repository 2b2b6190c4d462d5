import { computed, reactive, ref, toRef, toRefs } from 'vue'
import { silently } from '@/api/http'
import { attendanceApi, type ContractBuilding } from '@/api/service/duty'
import { explain } from '@/hooks/submit'
import { useShownTimer } from '@/hooks/timers'
import { useLoad } from '@/hooks/useLoad'
import { usePhonePlace } from '@/hooks/usePhonePlace'
import { busyWhile, onPageShow } from '@/runtime'
import { toDate } from '@/utils/dates'
import { sphericalDistance } from '@/utils/positioning'

/** Farther than that nobody is at the building. */
export const attendanceRange = 1000

/**
 * How far the phone is from the building of the user's contract, the address there and the time: both pages on
 * which duty staff clock in stand on it. `opening` runs first at each show.
 */
export function useContractPlace(opening: () => Promise<unknown>) {
  const building = useLoad<ContractBuilding | undefined>(attendanceApi.relateInfo, undefined, { lazy: true })
  const now = ref(toDate())
  const here = usePhonePlace()
  /** In metres; beyond every range without a building. */
  const distance = computed(() => {
    const { lat, lng } = building.value ?? {}
    return lat && lng ? sphericalDistance(lat, lng, here.mapped[1], here.mapped[0]) : Infinity
  })
  /** Whoever has none is asked for once, one that did not load again with each try. */
  const findBuilding = async () => {
    if (!building.value && building.isFailed) await building.need()
  }
  const place = reactive({
    ...toRefs(here), distance, building: toRef(building, 'value'), now,
    relocate() {
      void findBuilding().catch(explain)
      return here.relocate()
    },
  })

  onPageShow(() => {
    now.value = toDate()
    void busyWhile(async () => {
      await opening()
      void building.reload()
      await building.need().catch(explain)
      // The phone may look for itself for long: the user need not wait for that.
      if (building.value) void here.locate()
      else if (here.state === 'looking') here.state = 'lost'
    }, '定位中,请稍候').catch(explain)
  })
  useShownTimer(1000, () => (now.value = toDate()))
  useShownTimer(30_000, async () => {
    await silently(findBuilding).catch(() => {})
    if (building.value) await here.locate()
  })
  return place
}
export type ContractPlace = ReturnType<typeof useContractPlace>
