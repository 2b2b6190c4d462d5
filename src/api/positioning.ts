import { appConfig, mapOrigin } from '@/settings'

const longestWait = 10_000

/**
 * The map service's address for a WGS-84 position; undefined when it has none. Nothing of the app goes
 * along but its key, and neither key nor request is ever logged.
 */
export async function reverseGeocode(
  latitude: number | string,
  longitude: number | string,
): Promise<{ formatted_address: string } | undefined> {
  const query = new URLSearchParams({
    ak: appConfig.$SERVER_AK, output: 'json', coordtype: 'wgs84ll', location: `${latitude},${longitude}`,
  })
  const response = await fetch(`${mapOrigin}/reverse_geocoding/v3/?${query}`, {
    credentials: 'omit',
    referrerPolicy: 'no-referrer',
    signal: AbortSignal.timeout(longestWait),
  }).catch(() => undefined)
  return ((await response?.json().catch(() => undefined)) as { result?: { formatted_address: string } } | undefined)
    ?.result
}
