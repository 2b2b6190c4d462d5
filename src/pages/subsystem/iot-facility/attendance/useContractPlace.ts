import { computed, reactive, ref } from 'vue'
import { reverseGeocode } from '@/api/positioning'
import { attendanceApi, type ContractBuilding } from '@/api/service/duty'
import { explain } from '@/hooks/submit'
import { useShownTimer } from '@/hooks/timers'
import { busyWhile, onPageShow, phone } from '@/runtime'
import { toDate } from '@/utils/dates'
import { askForPosition } from '@/utils/permissionUtil'
import { sphericalDistance, wgs84ToGcj02 } from '@/utils/positioning'

/** Farther than that nobody is at the building. */
export const attendanceRange = 1000

/**
 * How far the phone is from the building of the user's contract, the address there and the time: both pages on
 * which duty staff clock in stand on it. `opening` runs first at each show.
 */
export function useContractPlace(opening: () => Promise<unknown>) {
  const building = ref<ContractBuilding>()
  const now = ref(toDate())
  /** As the server keeps places; far from every building until the phone is found. */
  const mapped = ref<[longitude: number, latitude: number]>([0, 0])
  /** In metres; beyond every range without a building. */
  const distance = computed(() => {
    const { lat, lng } = building.value ?? {}
    return lat && lng ? sphericalDistance(lat, lng, mapped.value[1], mapped.value[0]) : Infinity
  })
  const place = reactive({
    /** As the satellites say, for the user. */
    raw: { longitude: '--' as string | number, latitude: '--' as string | number },
    address: '',
    mapped, distance, building, now,
    /** The user wants another try. */
    relocate: async () => (await locate()) || askForPosition(),
  })

  /** What was known stays until a new address has come. Answers whether the phone knows where it is. */
  async function locate() {
    const here = await phone.position().catch((reason: unknown) => console.info('Position:', reason))
    if (!here?.longitude || !here.latitude) return false
    place.raw = here
    const found = await reverseGeocode(here.latitude, here.longitude)
    if (!found) return true
    place.mapped = wgs84ToGcj02(here.longitude, here.latitude)
    place.address = found.formatted_address
    return true
  }

  const findBuilding = async () => {
    building.value = (await attendanceApi.relateInfo()) ?? undefined
    // The phone may look for itself for long: the user need not wait for that.
    if (building.value) void locate()
  }
  onPageShow(() => {
    now.value = toDate()
    void busyWhile(async () => {
      await opening()
      await findBuilding().catch(explain)
    }, '定位中,请稍候')
  })
  useShownTimer(1000, () => (now.value = toDate()))
  useShownTimer(30_000, () => building.value && locate())
  return place
}
export type ContractPlace = ReturnType<typeof useContractPlace>
