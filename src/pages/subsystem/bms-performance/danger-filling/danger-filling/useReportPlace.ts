import type { Ref } from 'vue'
import { silently } from '@/api/http'
import { type CodeInfo, hiddenDangerApi } from '@/api/service/hidden-danger'
import { openScanner } from '@/hooks/openScanner'
import { pickOption } from '@/hooks/pick'
import { explain, Refusal } from '@/hooks/submit'
import { useBeacons } from '@/hooks/useBeacons'
import { busyWhile, openSheet, toast, useIsOnTop } from '@/runtime'
import type { Model } from '@/utils/fields'
import type { Option } from '@/utils/options'
import { bracketed, joined } from '@/utils/text'
import BeaconSheet from './components/beacon-sheet.vue'
import { noPosition, type ReportForm } from './report-form'

export interface Unit {
  id: string
  title: string
  projectId?: string
}

/** Beacons farther away than this many metres are not those of the place where the user stands. */
const nearby = 5

export const rectifyUnitChanges = ({ id, title }: Unit) => ({
  rectifyUnit: id, rectifyUnitName: title, rectifyUser: '', rectifyUserName: '',
})

/**
 * Where the danger lies: chosen by hand, by the code on the wall or, for a new one, by a beacon. `need` waits for what
 * the report starts with, which may name the plaza.
 */
export function useReportPlace(form: Ref<ReportForm>, isNew: boolean, need: () => Promise<void>) {
  const beacons = isNew ? useBeacons() : undefined
  const isOnTop = useIsOnTop()
  const lists = new Map<string, Promise<Option[]>>()
  /** Of the plaza, where the choice named it. */
  let project = { unit: '', id: '' }

  /** The plaza's positions, fetched once; a list that failed is asked for again. */
  function positions(unit = form.value.belongUnit): Promise<Option[]> {
    const projectId = project.unit === unit ? project.id : `PG_${unit}`
    const known = lists.get(projectId)
    if (known) return known
    const list = hiddenDangerApi.compartmentsByProjectId(projectId)
      .then(rows => (rows ?? []).map(({ id: value, name, localId }) =>
        ({ value, text: joined([name, bracketed(localId, '()')]) })))
    lists.set(projectId, list)
    list.catch(() => lists.delete(projectId))
    return list
  }
  /** Ahead of the choice. */
  const prepare = (unit: string) => void silently(() => positions(unit)).catch(() => {})

  /** The plaza rectifies, too, unless another unit is chosen. Choosing the same one again changes nothing. */
  function choosePlaza(unit: Unit) {
    if (unit.projectId || unit.id !== project.unit) project = { unit: unit.id, id: unit.projectId || `PG_${unit.id}` }
    if (unit.id === form.value.belongUnit) return
    Object.assign(form.value, {
      belongUnit: unit.id, belongUnitName: unit.title, ...noPosition, ...rectifyUnitChanges(unit),
      places: form.value.places.map(place => ({ ...place, ...noPosition })),
    })
    prepare(unit.id)
  }

  /** A danger can be reported also where the server knows no kind for its position; without a network it may later. */
  async function positionChanges({ value, text }: Option) {
    const type = await hiddenDangerApi.getPositionType(String(value)).catch((reason: unknown) => {
      if (!(reason instanceof Refusal)) throw reason
      explain(reason)
    })
    return {
      addressCode: String(value), addressCodeName: text, controlArea: type?.controlArea ?? '',
      controlAreaName: type?.controlAreaName ?? '',
    }
  }

  async function askPosition({ addressCode }: Model) {
    if (!form.value.belongUnit) return toast('请选择所在单位')
    const list = await busyWhile(positions).catch(explain)
    if (!list || !isOnTop()) return
    const chosen = await pickOption(list, addressCode as string, { title: '具体部位', search: true })
    return chosen && busyWhile(() => positionChanges(chosen))
  }

  /** For a page that was opened with the text of a code. */
  async function placeByCode(code: string) {
    const [place] = (await busyWhile(() => hiddenDangerApi.getMerchantPositionByQRCode(code))) ?? []
    if (!place) return
    const { projectOrgId: id, projectName: title, projectId } = place.infos
    choosePlaza({ id, title, projectId })
    const position = (await busyWhile(positions)).find(({ value }) => value === place.id)
    const changes = position && await busyWhile(() => positionChanges(position))
    Object.assign(form.value, changes)
  }

  async function signIn({ piazza, piazzaName, addressCodeName, controlArea, controlAreaName }: CodeInfo) {
    if (piazza && piazzaName) choosePlaza({ id: piazza, title: piazzaName })
    else if (!form.value.belongUnit) await busyWhile(need)
    const position = (await busyWhile(positions)).find(({ text }) => text === addressCodeName)
    Object.assign(form.value, position ? {
      addressCode: String(position.value), addressCodeName, controlArea, controlAreaName,
    } : noPosition)
    toast(position ? `已定位到${addressCodeName}` : '未找到该点位，请手动选择具体部位')
  }

  async function signInByCode(code: string) {
    const place = await busyWhile(() => hiddenDangerApi.getCodeInfoByCodeNum(code))
    if (place) await signIn(place)
  }
  const scan = () => openScanner({ success: ({ result }) => void signInByCode(result).catch(explain) })

  async function signInByBeacon() {
    if (!form.value.belongUnit) await busyWhile(need).catch(explain)
    const unitId = form.value.belongUnit
    if (!unitId || !isOnTop()) return
    const all = () => beacons?.PageData.bleDevs ?? []
    const near = () => all().filter(({ accuracy }) => accuracy <= nearby)
    const place = await openSheet<CodeInfo>(BeaconSheet, { unitId, near, all }, { firm: true })
    if (place) await signIn(place).catch(explain)
  }

  return { positions, prepare, choosePlaza, askPosition, placeByCode, scan, signInByBeacon }
}
