import { reactive } from 'vue'
import { reverseGeocode } from '@/api/positioning'
import { phone } from '@/runtime'
import { wgs84ToGcj02 } from '@/utils/positioning'

/** Where the phone is, with its address, whenever the page asks; what was known stays until a new address has come. */
export function usePhonePlace() {
  const place = reactive({
    /** As the satellites say, for the user. */
    raw: { longitude: '--' as string | number, latitude: '--' as string | number },
    address: '',
    /** As the server keeps places; far from every place until the phone is found. */
    mapped: [0, 0] as [longitude: number, latitude: number],
    /** Answers whether the phone knows where it is. */
    async locate() {
      const here = await phone.position().catch((reason: unknown) => console.info('Position:', reason))
      if (!here?.longitude || !here.latitude) return false
      place.raw = here
      const found = await reverseGeocode(here.latitude, here.longitude)
      if (!found) return true
      place.mapped = wgs84ToGcj02(here.longitude, here.latitude)
      place.address = found.formatted_address
      return true
    },
  })
  return place
}
