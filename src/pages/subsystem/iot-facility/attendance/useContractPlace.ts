import { computed, reactive, ref, toRefs } from 'vue'
import { attendanceApi, type ContractBuilding } from '@/api/service/duty'
import { explain } from '@/hooks/submit'
import { useShownTimer } from '@/hooks/timers'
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
  const building = ref<ContractBuilding>()
  const now = ref(toDate())
  const here = usePhonePlace()
  /** In metres; beyond every range without a building. */
  const distance = computed(() => {
    const { lat, lng } = building.value ?? {}
    return lat && lng ? sphericalDistance(lat, lng, here.mapped[1], here.mapped[0]) : Infinity
  })
  const place = reactive({ ...toRefs(here), distance, building, now })

  const findBuilding = async () => {
    building.value = (await attendanceApi.relateInfo()) ?? undefined
  }
  onPageShow(() => {
    now.value = toDate()
    void busyWhile(async () => {
      await opening()
      await findBuilding().catch(explain)
      // The phone may look for itself for long: the user need not wait for that.
      if (building.value) void here.locate()
      else if (here.state === 'looking') here.state = 'lost'
    }, '定位中,请稍候')
  })
  useShownTimer(1000, () => (now.value = toDate()))
  useShownTimer(30_000, () => building.value && here.locate())
  return place
}
export type ContractPlace = ReturnType<typeof useContractPlace>
