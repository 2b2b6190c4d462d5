import { type LocationDetail, securityCheckApi } from '@/api/service/security-check'
import { openScanner } from '@/hooks/openScanner'
import { explain } from '@/hooks/submit'
import { busyWhile, showMessage, storage } from '@/runtime'
import { codeText } from '@/utils/text'

/** The position at which the user checks. */
export interface CheckPlace {
  /** '' while there is none. */
  name: string
  id: string
  /** "1": its floor is checked under half coverage … */
  floorCheckType: string
  /** … and so is the plan. */
  isNotGeneralCheck: string
  merchantId: string
  merchantName: string
}

/** Whatever a way to a position leaves out is said all the same, or the values of an earlier one would count. */
export const placeFrom = (given: Partial<CheckPlace> = {}): CheckPlace => ({
  name: given.name || '', id: given.id || '', floorCheckType: codeText(given.floorCheckType) || '0',
  isNotGeneralCheck: codeText(given.isNotGeneralCheck) || '0', merchantId: given.merchantId || '',
  merchantName: given.merchantName || '',
})

const parts = Object.keys(placeFrom()) as (keyof CheckPlace)[]
/** Each plan and position type has its own, which outlives the app's run. */
const keyOf = (planId: string, typeCode: string, part: keyof CheckPlace) =>
  `safeCheckPosition-${planId}-${typeCode}${part === 'name' ? '' : `-${part}`}`

export const readPlace = (planId: string, typeCode: string) =>
  placeFrom(Object.fromEntries(parts.map(part => [part, storage.get<string>(keyOf(planId, typeCode, part))])))

export function storePlace(planId: string, typeCode: string, given: Partial<CheckPlace>) {
  const place = placeFrom(given)
  parts.forEach(part => storage.set(keyOf(planId, typeCode, part), place[part]))
  return place
}

/** What a code says of its position. */
const placeOf = ({ id, name, type, merchantId, merchantName }: LocationDetail, path: string) => placeFrom({
  id, name: path.slice(path.indexOf('/') + 1), floorCheckType: type,
  isNotGeneralCheck: type, merchantId, merchantName: merchantName || name,
})

export const warn = (text: string) => void showMessage({ type: 'warning', lines: [text] })

export interface ScannedPlace {
  place: CheckPlace
  typeCode: string
  positionType: string
}
/** The position whose code the user scans, if it belongs to the plaza. */
export async function scanPlace(projectId: string, projectName: string): Promise<ScannedPlace | undefined> {
  let code = ''
  await openScanner({ success: ({ result }) => void (code = result) })
  if (!code) return
  const [found] = (await busyWhile(() => securityCheckApi.getLocationDetail(code), '解析中...').catch(explain)) ?? []
  if (!found) return
  const { infos } = found
  if (infos?.projectId !== `PG_${projectId}`) return warn(`该商户不属于${projectName}！`)
  return { place: placeOf(found, infos.fullcodePath), typeCode: found.spaceType, positionType: found.spaceTypeName }
}
