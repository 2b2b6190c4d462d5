import { type Merchant, merchantById, merchants } from './places.ts'
import { table } from './store.ts'
import { timeText } from './time.ts'

/** What the plaza keeps of a merchant beside its name and place. */
export interface Lease {
  merchantId: string
  /** Value of `merchant_business_status`. */
  businessStatus: string
  /** Value of `zlContractStatus`. */
  zlContractStatus: string
  /** The shop unit that it rents, and its id where leases are kept. */
  leaseBunkId: string
  zlMerchantId: string
  contractId: string
  /** "0" entered by hand, "1" taken over from the leases. */
  merchantSource: '0' | '1'
  buildArea: number
  contractTime: string
}

type Kind = [hasUnit: boolean, isKnownToLeases: boolean, source: Lease['merchantSource'], status: string]
/** One after the other: fixed, to be ended, to be deleted for two reasons, and both. */
const inEffect: Kind[] = [
  [true, true, '1', '0'], [true, false, '1', '0'], [false, false, '0', '2'], [true, true, '1', '1'],
  [true, false, '0', '0'],
]
const others: Record<string, Kind> = {
  北岸咖啡: [true, false, '1', '0'], 云端桌游体验馆: [false, false, '0', '2'], 旧时光影像: [false, false, '0', '1'],
  天天果园: [true, true, '1', '1'],
}

export const leases = table<Lease>(() => merchants.map(({ id, merchantName }, index) => {
  const kind = others[merchantName] ?? inEffect[index % inEffect.length]!
  const [hasUnit, isKnown, merchantSource, zlContractStatus] = kind
  const number = String(index + 1).padStart(5, '0')
  return {
    merchantId: id, businessStatus: index % 7 === 3 ? '2' : '1', zlContractStatus, merchantSource,
    leaseBunkId: hasUnit ? `PW${number}` : '', zlMerchantId: isKnown ? `ZL${number}` : '',
    contractId: hasUnit ? `HT2026${number}` : '', buildArea: hasUnit ? 45 + (index * 37) % 260 : 0,
    contractTime: hasUnit ? [-200 - index, 530 - index].map(days => timeText(days).slice(0, 10)).join(',') : '',
  }
}))
export const leaseOf = (merchantId: string) => leases.find(lease => lease.merchantId === merchantId)!

/** What may become of a merchant. */
const changes: Record<'end' | 'begin' | 'delete' | 'restore', [
  to: Merchant['deleted'], holds: (merchant: Merchant, lease: Lease) => boolean,
]> = {
  end: ['3', ({ deleted }, { leaseBunkId, zlMerchantId }) => deleted === '0' && leaseBunkId !== '' && !zlMerchantId],
  begin: ['0', ({ deleted }, { leaseBunkId, contractId }) => Boolean(deleted === '3' && leaseBunkId && contractId)],
  delete: ['1', ({ deleted }, { merchantSource, zlContractStatus }) =>
    deleted === '3' || (deleted === '0' && (merchantSource === '0' || zlContractStatus === '1'))],
  restore: ['0', ({ deleted }, { leaseBunkId }) => deleted === '1' && !leaseBunkId],
}
/** False where its lease does not allow it. */
export function change(id: string, kind: keyof typeof changes): boolean {
  const merchant = merchantById(id)
  const [to, holds] = changes[kind]
  if (!merchant || !holds(merchant, leaseOf(id))) return false
  merchant.deleted = to
  return true
}

export interface ShopStaff {
  id: string
  merchantId: string
  fullName: string
  /** Values of `construction_external_people_usertype` and `zwlx`. */
  userType: string
  position: string
  deleted: '0' | '1'
}
const names = [
  '王小雨', '李建军', '张悦', '刘子涵', '陈思琪', '杨帆', '赵一鸣', '黄佳怡', '周凯', '吴桐', '徐蔓', '孙浩然', '胡可', '朱丽',
]
/** The first merchant has more than a page, the last in the plaza nobody. */
export const shopStaff = table<ShopStaff>(() => merchants.flatMap(({ id, contact }, at) =>
  [contact, ...names].slice(0, at === 0 ? 15 : (at + 1) % 4).map((fullName, index) => ({
    id: `${id}-${index}`, merchantId: id, fullName, userType: String(1 + (index && index % 3)),
    position: index ? String(2 + (index % 5 === 4 ? 1 : 0)) : '1', deleted: index % 6 === 5 ? '1' : '0',
  }))))
