import { reactive } from 'vue'
import { reverseGeocode } from '@/api/positioning'
import { phone } from '@/runtime'
import { askForPosition } from '@/utils/permissionUtil'
import { wgs84ToGcj02 } from '@/utils/positioning'

/** Where the phone is, with its address, whenever the page asks; what was known stays until a new address has come. */
export function usePhonePlace() {
  let turn = 0
  const place = reactive({
    /** As the satellites say, for the user. */
    raw: { longitude: '--' as string | number, latitude: '--' as string | number },
    address: '',
    /** As the server keeps places; far from every place until the phone is found. */
    mapped: [0, 0] as [longitude: number, latitude: number],
    /** Once found it stays so: a later try that fails takes nothing away. */
    state: 'looking' as 'looking' | 'lost' | 'found',
    /** Answers whether the phone knows where it is. */
    async locate() {
      const mine = ++turn
      if (place.state === 'lost') place.state = 'looking'
      const here = await phone.position().catch((reason: unknown) => console.info('Position:', reason))
      const isKnown = Boolean(here?.longitude && here.latitude)
      if (here && isKnown && mine === turn) place.raw = here
      const found = here && isKnown ? await reverseGeocode(here.latitude, here.longitude) : undefined
      // Of two tries the later one holds.
      if (mine !== turn) return isKnown
      if (here && found) {
        Object.assign(place, {
          mapped: wgs84ToGcj02(here.longitude, here.latitude), address: found.formatted_address, state: 'found',
        })
      } else if (place.state === 'looking') place.state = 'lost'
      return isKnown
    },
    /** The user wants another try. */
    relocate: async () => (await place.locate()) || askForPosition(),
  })
  return place
}
