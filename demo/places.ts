import { plazas } from './organisation.ts'
import { table } from './store.ts'

// ---- positions: where people check, sign in and find things -----------------------------------------------

export interface PlacedPosition {
  id: string
  name: string
  localId: string
  /** The plaza. */
  unitId: string
  controlArea: string
  controlAreaName: string
  /** Text of the code on its wall. */
  code: string
  btMajor: number
  btMinor: number
}

const places: [name: string, type: string][] = [
  ['高压配电室', '设备机房'], ['消防泵房', '设备机房'], ['中庭', '公共区域'], ['餐饮后厨', '商铺'], ['疏散楼梯', '疏散通道'], ['卸货平台', '后勤区域'],
  ['电梯机房', '设备机房'], ['地下停车场', '停车场'],
]
export const positionTypes = [...new Set(places.map(([, type]) => type))]
  .map((positionName, index) => ({ id: String(index + 1), positionName }))
const floors = ['B2', 'B1', 'F1', 'F2', 'F3', 'F4', 'F5', 'RF']

/** The first plaza has more than a picker shows at once. */
export const positions = table<PlacedPosition>(() => plazas().flatMap((plaza, plazaIndex) =>
  Array.from({ length: plazaIndex ? 12 : 64 }, (_, index) => {
    const [name, type] = places[index % places.length]!
    const localId = `${floors[Math.floor(index / places.length) % floors.length]}-${String(index + 1).padStart(3, '0')}`
    return {
      id: `17${String(plazaIndex).padStart(4, '0')}${String(index).padStart(13, '0')}`, localId, unitId: plaza.id,
      name: index === 9 ? '一层东区餐饮组团后勤走廊与消防水泵接合器之间的弱电间' : name,
      controlArea: positionTypes.find(({ positionName }) => positionName === type)!.id, controlAreaName: type,
      code: `NV-POS plaza=${plazaIndex + 1}&no=${localId}`, btMajor: 101 + plazaIndex, btMinor: index + 1,
    }
  })))
/** As forms show a position and reports name it. */
export const positionText = ({ name, localId }: Pick<PlacedPosition, 'name' | 'localId'>) => `${name}(${localId})`
export const positionById = (id: string) => positions.find(position => position.id === id)
export const positionByCode = (code: string) => positions.find(position => position.code === code)

// ---- merchants --------------------------------------------------------------------------------------------

export interface Merchant {
  id: string
  merchantName: string
  /** The plaza. */
  piazzaId: string
  floor: string
  shopNo: string
  /** What it sells. */
  kind: '餐饮' | '零售' | '服务'
  contact: string
  phone: string
  /** Text of the code at its door. */
  code: string
  /** Its lease: 0 in effect, 3 pending, 1 deleted. */
  deleted: '0' | '3' | '1'
}

const shops: [name: string, kind: Merchant['kind']][] = [
  ['鲜渔小馆', '餐饮'], ['一间书店', '零售'], ['云栖茶饮', '餐饮'], ['山野户外（旗舰店）', '零售'], ['老街火锅', '餐饮'], ['青禾童装', '零售'],
  ['悦动健身', '服务'], ['小满烘焙', '餐饮'], ['光合眼镜', '零售'], ['初见美发', '服务'], ['南风米线', '餐饮'],
  ['星辰亲子乐园暨儿童素质拓展中心（二期临时营业区）', '服务'], ['潮汕牛肉锅', '餐饮'], ['布衣裁缝', '服务'], ['白露花艺', '零售'],
  ['椒麻鸡', '餐饮'], ['万物杂货', '零售'], ['清和中医推拿', '服务'], ['海盐冰室', '餐饮'], ['山野 & 海（100%）', '零售'],
]
const contacts = ['王磊', '李倩', '张浩', '刘洋', '陈静']

/** Without a valid lease, in the first plaza. */
const others: [name: string, kind: Merchant['kind'], deleted: Merchant['deleted']][] = [
  ['北岸咖啡', '餐饮', '3'], ['云端桌游体验馆', '服务', '3'], ['旧时光影像', '服务', '1'], ['天天果园', '零售', '1'],
]

const merchantAt = (
  plaza: number, index: number, merchantName: string, kind: Merchant['kind'], deleted: Merchant['deleted'] = '0',
): Merchant => ({
  id: `19${String(plaza).padStart(4, '0')}${String(index).padStart(13, '0')}`, merchantName, kind, deleted,
  piazzaId: plazas()[plaza]!.id,
  floor: `F${1 + Math.floor(index / 4)}`, shopNo: `${1 + Math.floor(index / 4)}${String(index + 1).padStart(3, '0')}`,
  contact: contacts[index % contacts.length]!, phone: `1360000${String(plaza * 100 + index).padStart(4, '0')}`,
  code: `NV-SHOP plaza=${plaza + 1}&no=${index + 1}`,
})
/** The first plaza is full, the others have opened in part. */
export const merchants = table<Merchant>(() => [
  ...plazas().flatMap((_, plaza) =>
    shops.slice(0, plaza ? 4 : shops.length).map(([name, kind], index) => merchantAt(plaza, index, name, kind))),
  ...others.map(([name, kind, deleted], index) => merchantAt(0, shops.length + index, name, kind, deleted)),
])
export const merchantById = (id: string) => merchants.find(merchant => merchant.id === id)
/** A shop as a position, for what is found in it. */
export const positionOfShop = ({ id, merchantName: name, shopNo: localId, piazzaId: unitId }: Merchant) => ({
  id: `SP${id}`, name, localId, unitId, controlAreaName: '商铺',
  controlArea: positionTypes.find(({ positionName }) => positionName === '商铺')!.id,
})
/** Those whose lease is in effect: no area offers the others. */
export const merchantsOf = (plazaId: string) =>
  merchants.filter(({ piazzaId, deleted }) => piazzaId === plazaId && deleted === '0')
