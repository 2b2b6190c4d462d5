/*
 * Makes two consecutive yearly contracts for each building, with a maintenance team, an address
 * and the systems covered. The building's index sets the dates, team and phone numbers, while the
 * city above its plaza sets the address. The delay for a new contract sits in an object, so a
 * changed number of seconds is seen wherever that object is imported.
 */
import type { StoredContract } from '../src/api/service/maintenance.ts'
import { buildings } from './buildings.ts'
import { unitAbove } from './organisation.ts'
import { newId, table } from './store.ts'
import { startOf, timeText } from './time.ts'

export const wbTeams = [
  '安捷消防维保有限公司', '恒安电子（主机与联动控制设备原厂驻场服务组）', '申安消防工程有限公司', '华盾消防技术服务有限公司', '中宁消防设施检测有限公司', '瑞安机电设备维护有限公司',
  '蓝焰消防科技有限公司', '江南消防安全服务有限公司', '东方卫士消防维保有限公司', '金盾楼宇设施管理有限公司', '安泰消防检测有限公司', '九州消防设备维修有限公司',
  '海城消防工程有限公司', '永固防火门窗维护有限公司',
].map((wbTeamName, index) => ({ id: String(5_201 + index * 13), wbTeamName }))

/**
 * Buildings with an odd index get two codes more. wbCount repeats that condition, so the two have
 * to change together: 7 or 9.
 */
const codes = ['67', '69', '87', '88', '76', '90', '101']
/**
 * Keyed by the first two characters of the city unit's name. A city without an entry here makes
 * the seeding of contracts throw.
 */
const places: Record<string, [province: string, city: string, area: string]> = {
  上海: ['上海市', '上海市', '黄浦区'], 杭州: ['浙江省', '杭州市', '西湖区'], 广州: ['广东省', '广州市', '天河区'], 深圳: ['广东省', '深圳市', '南山区'],
  北京: ['北京市', '北京市', '朝阳区'], 天津: ['天津市', '天津市', '滨海新区'],
}
const placeOf = (plazaId: string) => places[unitAbove(plazaId, 2)!.name.slice(0, 2)]!

/** One in use and one that has run out for each building. */
export const contracts = table(() => buildings.flatMap(({ buildingId, buildingName, plazaId }, at) => [0, 1].map(
  (before): StoredContract => {
    // The earlier contract is three teams further on, modulo 4, so it never has the team of the
    // current one: building 1 has team 1 now and had team 0.
    const team = wbTeams[(at + before * 3) % 4]!
    const [province, city, area] = placeOf(plazaId)
    // In days from today. Building 2 starts at -138 and its earlier contract at -504; that one
    // ends at -139, the day before.
    const start = -120 - at * 9 - before * 366
    return {
      id: newId(), createTime: timeText(start - 6), buildId: buildingId, buildName: buildingName,
      ownerName: `${buildingName.slice(0, 4)}商业管理有限公司`, ownerPhone: `1380210${String(4_000 + at)}`,
      partybName: team.wbTeamName, partybPhone: `1390210${String(7_000 + at)}`, partyId: team.id,
      province, city, area, addressDetail: `${[...new Set([province, city, area])].join('')}人民路${100 + at * 8}号`,
      startTime: startOf(timeText(start)), endTime: startOf(timeText(start + 365)),
      contractConfigs: [...codes, ...(at % 2 ? ['74', '93'] : [])].map(configCode => ({ configCode })),
      wbCount: codes.length + (at % 2 ? 2 : 0),
    }
  },
)))

/** Seconds in which a new contract is made out; tests shorten them. */
export const making = { seconds: 60 }
