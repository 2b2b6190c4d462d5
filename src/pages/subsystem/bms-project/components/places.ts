import { commonApi } from '@/api/service/common'
import { type Organisation, orgApi } from '@/api/service/organisation'
import { pickFrom } from '@/hooks/pick'
import { explain, Refusal } from '@/hooks/submit'
import { busyWhile } from '@/runtime'
import type { Option } from '@/utils/options'

const businessId = '1'
/** The group's root, below which its regions lie. */
const root = '66166'
/** The level of plazas, and that of regions. */
const lowest = 1
const highest = 3

const toOption = (record: Organisation, isPlaza: boolean): Option<Organisation> =>
  ({ value: record.orgId, text: record.shortName, record, ...(!isPlaza && { children: [] }) })

export interface Place {
  areaCode: string
  areaName: string
  cityCode: string
  cityName: string
  plazaCode: string
  plazaName: string
}

const placeOf = (plaza: Organisation, region?: Organisation, city?: Organisation): Place => ({
  areaCode: region?.orgId ?? '', areaName: region?.shortName ?? '', cityCode: city?.orgId ?? '',
  cityName: city?.shortName ?? '',
  plazaCode: plaza.orgId, plazaName: plaza.shortName,
})

async function unitAbove({ parentId = '' }: Organisation): Promise<Organisation> {
  const unit = await orgApi.getOrgManageInfoById(parentId)
  if (!unit) throw new Refusal('没有找到上级单位')
  return unit
}
/** Its region and its city company; some plazas lie right below a region, or below the group. */
async function unitsOf(plaza: Organisation): Promise<Organisation[]> {
  if (String(plaza.parentId) === root) return []
  const above = await unitAbove(plaza)
  const isRegion = Number(above.level) === highest || String(above.parentId) === root
  return isRegion ? [above] : [await unitAbove(above), above]
}

/** A plaza with its city company and region; one found by search came without them, so they are asked for. */
export async function pickPlaza({ plazaCode, plazaName }: Place): Promise<Place | undefined> {
  let isFound = false
  const chosen = await pickFrom<Organisation>(async ({ path, keyword }) => {
    isFound = keyword !== ''
    if (keyword) {
      const found = await orgApi.getOrgByLevelName({ businessId, name: keyword, level: lowest })
      return (found ?? []).map(one => toOption(one, true))
    }
    const level = highest - path.length
    const parentId = String(path.at(-1)?.value ?? root)
    const rows = await orgApi.getOrgByLevelOfParent({ businessId, parentId, level: String(level) })
    return (rows ?? []).map(one => toOption(one, level === lowest || Number(one.isLeaf) === 1))
  }, {
    title: '请选择广场', top: '商管集团', search: true, placeholder: '按广场名称搜索', whole: true,
    selected: plazaCode ? [{ value: plazaCode, text: plazaName }] : [],
  })
  const walked = chosen?.map(({ record }) => record!)
  const plaza = walked?.at(-1)
  if (!walked || !plaza) return
  if (!isFound) return placeOf(plaza, ...walked.slice(0, -1))
  try {
    return placeOf(plaza, ...(await busyWhile(() => unitsOf(plaza))))
  } catch (reason) {
    explain(reason, '未能取得该广场所属的大区和城市公司')
  }
}

/** As records keep it, in JSON text. */
export interface Address {
  province: string
  province_code: string
  city: string
  city_code: string
  county: string
  county_code: string
}
export const noAddress: Address =
  { province: '', province_code: '', city: '', city_code: '', county: '', county_code: '' }

const levels = ['provinces', 'cities', 'area'] as const
export async function pickAddress(): Promise<Address | undefined> {
  const chosen = await pickFrom(async ({ path }) => {
    const parentCode = String(path.at(-1)?.value ?? '0')
    const rows = (await commonApi.queryAreaAddress({ level: levels[path.length]!, parentCode })) ?? []
    return rows.map(({ AREA_CODE_: value, AREA_NAME_: text }) =>
      ({ value, text, ...(path.length < 2 && { children: [] }) }))
  }, { title: '请选择地址', top: '全国', search: false, whole: true })
  if (!chosen) return
  const [province, city, county] = chosen.map(({ value, text }) => ({ code: String(value), text }))
  return {
    province: province!.text, province_code: province!.code, city: city?.text ?? '', city_code: city?.code ?? '',
    county: county?.text ?? '', county_code: county?.code ?? '',
  }
}
