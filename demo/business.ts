/*
 * Holds the customers and projects of the business area in memory, with the code lists that give
 * their fields a text and the checks on who may enter or change something. Both tables are seeded
 * by index: customers are spread over the plazas in turn, and seedProjects walks the same plazas
 * and takes the customer at the same position. Status, review state and progress records of a
 * project all follow from its index, so changing the order or number of plazas changes the seeded
 * data throughout.
 */
import { members, pathOf, plazas, type Unit, unitAbove, unitById, unitsOf } from './organisation.ts'
import type { Account } from './people.ts'
import { demand } from './rights.ts'
import { refuse } from './service.ts'
import { table } from './store.ts'
import { hoursAgo } from './time.ts'

export const businessRight = 'businessManage'
/** Every request of the area begins here. */
export const enterBusiness = (user: Account) => demand(user, businessRight, '您没有经营管理的权限')
/**
 * Typed as never, so that a lookup can end in "?? refuseMissing()" and the compiler knows the row
 * is there afterwards.
 */
export function refuseMissing(what = '记录'): never {
  throw refuse(`${what}不存在或已被删除`)
}

/** What the business area sells; its pages count by these codes. */
export const products: Record<string, string> = {
  1: '智慧消防设施系统', 2: '智慧安全培训系统', 3: '智慧安全履职系统', 4: '安全巡检系统', 5: '安全咨询服务',
  6: '安全托管服务', 7: '智慧经营系统', 8: '智慧机电系统', 9: '安全检查服务', 10: '智慧能源系统', 11: '安全培训服务',
  12: '消安一体化系统', 13: '智慧停车管理系统', 14: '工程管理信息化', 15: '物业管理信息化', 16: '保险代理服务',
  17: '减损服务', 19: '智慧闭店断电系统', 20: '消防设施改造', 24: '智慧闭店监测系统',
}

/** Texts by their codes, as the area's pages ask for them. */
export const businessDictionaries: Record<string, Record<string, string>> = {
  M_CusType: { 1: '集团内部', 2: '商业地产', 3: '酒店', 4: '学校', 5: '政府机关' },
  M_IndustryType: { 1: '购物中心', 2: '写字楼', 3: '教育', 4: '医疗', 5: '文化旅游' },
  M_CusLevel: { 1: '战略客户', 2: '重点客户', 3: '普通客户' },
  M_SysTemType: products,
  M_ProjectType: { 1: '新建项目', 2: '改造项目', 3: '运维项目' },
  M_IntentionType: { 1: '直接采购', 2: '公开招标', 3: '战略合作' },
  M_BuildType: { 1: '商业综合体', 2: '写字楼', 3: '酒店', 4: '住宅' },
  project_source: { 1: '自主开发', 2: '客户转介绍', 3: '招标公告' },
  position_type: { 1: '餐饮区', 2: '零售区', 3: '主力店区', 4: '地下商业区' },
  businessDepart: { 1: '消防事业部', 2: '机电事业部', 3: '服务事业部', 4: '信息化事业部' },
  bussinessClassify: { FIRE: '消防业务', MACHINE: '机电业务', SERVICE: '服务业务' },
}
export const wordOf = (key: string, code: unknown) => businessDictionaries[key]?.[String(code)] ?? ''

export interface CustomerRow {
  /**
   * Seeded ids have nineteen digits, more than a number holds exactly, so they must stay texts.
   */
  ID_: string
  /**
   * Two letters and then digits only: nextCustomerNo cuts off two characters and reads the rest as
   * a number.
   */
  CUSTOMER_NO_: string
  CUS_NAME_: string
  CUS_TYPE_: string
  INDUSTRY_TYPE_: string
  CUS_LEVEL_: string
  CUS_ADDRESS_: string
  CREATE_TIME_: string
  /** The unit that looks after him, and alone changes him. */
  unitId: string
}

/** A project as its form sends it, and what becomes of it. */
export interface BusinessProject extends Record<string, unknown> {
  ID_: string
  CUSTOMER_ID_: string
  PLAZA_: string
  PROJECT_NAME_: string
  INTENTION_PROJECT_: string
  STATUS_NAME_: string
  /** "1" under review, "2" approved. */
  EXAMINE_STATUS_: string
  records: { EDIT_TIME_: string; EDIT_BY_: string; UPDATE_SCHEDULE_: string }[]
}

/**
 * Must be at least as long as the list of plazas, since seedProjects takes a customer for each
 * plaza's position.
 */
const customerNames = [
  '云澜商业管理有限公司', '星汇置业有限公司', '临港万象商业运营有限公司', '西溪天街商业有限公司', '钱江新城置业集团',
  '珠江汇商业管理有限公司', '白云里文旅发展有限公司', '前海印象投资有限公司', '龙岗欢乐城商业有限公司', '朝阳里商业管理有限公司',
  '通州运河文化产业有限公司', '滨海新区国际商业中心开发建设有限责任公司', '海棠湾度假酒店', '第一实验中学', '江畔国际酒店',
  '市民服务中心', '东方医学中心', '明德书院', '城市规划展览馆', '锦绣花园物业服务有限公司', '蓝湾会展中心', '北辰写字楼管理处',
]
const customerNo = (number: number) => `KH${String(number).padStart(6, '0')}`

/** The newest first. */
export const customers = table<CustomerRow>(() => customerNames.map((name, index) => ({
  ID_: `2200000000000000${String(index + 1).padStart(3, '0')}`, CUSTOMER_NO_: customerNo(customerNames.length - index),
  CUS_NAME_: name, CUS_TYPE_: String((index % 5) + 1), INDUSTRY_TYPE_: String((index % 5) + 1),
  CUS_LEVEL_: String((index % 3) + 1), CUS_ADDRESS_: `滨江大道${88 + index * 3}号`,
  CREATE_TIME_: hoursAgo(30 + index * 90), unitId: plazas()[index % plazas().length]!.id,
})))
export const customerById = (id: unknown) => customers.find(({ ID_ }) => ID_ === id)
/**
 * Goes by the highest number and not by the count, so a removed customer does not lead to a number
 * given twice. The 22 seeded ones end at KH000022, and KH000023 follows.
 */
export const nextCustomerNo = () =>
  customerNo(Math.max(...customers.map(({ CUSTOMER_NO_ }) => Number(CUSTOMER_NO_.slice(2)))) + 1)
/**
 * It is enough that one of the user's units lies on the path of the customer's unit.
 */
export const mayChange = (user: Account, { unitId }: CustomerRow) =>
  unitsOf(user).some(({ id }) => pathOf(unitById(unitId)!).some(above => above.id === id))

/** Every plaza has bought the three systems whose implementation is followed, but for a few that are yet to sign. */
const followed = ['1', '8', '20']
/**
 * Keys are project indexes. Index 1 is still under review, while 3 and 8 have a quotation and so
 * count as approved.
 */
const unsigned: Record<number, string> = { 1: '方案沟通', 3: '已报价', 8: '已报价' }
const others = ['10', '19', '24', '5', '13', '10', '2', '9']
/**
 * Each round passes over all plazas once, and adding the round shifts the product. With 10 plazas
 * the first one has indexes 0, 10 and 20, which pick followed[0], followed[2] and followed[1], so
 * it gets all three; index 30 begins the others. This fails when the plaza count plus one is
 * divisible by three: with 11, a plaza would get the same product each round.
 */
const productOf = (index: number, plazaCount: number) => {
  const round = Math.floor(index / plazaCount)
  return round < 3 ? followed[(index + round) % 3]! : others[index - 3 * plazaCount]!
}

/** Where a plaza lies, as records of this area name it. */
export const placeOf = (plaza: Unit) => {
  const region = unitAbove(plaza.id, 3)!
  const city = unitAbove(plaza.id, 2)!
  return {
    AREA_: region.id, AREA_NAME_: region.name, CITY_: city.id, CITY_NAME_: city.name,
    PLAZA_: plaza.id, PLAZA_NAME_: plaza.name,
  }
}

/** Only what has been approved gets a quotation, and with it a contract. */
const isApproved = (status: string) => ['已报价', '已签约'].includes(status)

function seedProjects(): BusinessProject[] {
  const places = plazas()
  return Array.from({ length: 3 * places.length + others.length }, (_, index) => {
    const product = productOf(index, places.length)
    const plaza = places[index % places.length]!
    // Taken by the plaza's position, so that the customer's unitId is the very plaza of the
    // project.
    const customer = customers[index % places.length]!
    const contact = members[10 + (index % 40)]!
    // A status set by index wins; otherwise the three rounds are signed and the extra products are
    // still being followed up. EXAMINE_STATUS_ is derived from this below, so the two agree.
    const status = unsigned[index] ?? (index < 3 * places.length ? '已签约' : '跟进中')
    // The address is kept as JSON text. Projects with an odd index get no SEARCH_MAN_ fields at
    // all, as spreading false adds nothing. Every third project, index 2, 5 and so on, has no
    // progress records; the others have two, the later one first.
    return {
      ID_: `2300000000000000${String(index + 1).padStart(3, '0')}`, CUSTOMER_ID_: customer.ID_, ...placeOf(plaza),
      PROJECT_NAME_: `${plaza.name}${index === 5 ? 'A座&B座' : ''}${products[product]}项目`,
      INTENTION_PROJECT_: product, PROJECT_TYPE_: String((index % 3) + 1),
      ADDRESS_: JSON.stringify({
        province: '上海市', province_code: '310000', city: '上海市', city_code: '310100', county: '浦东新区',
        county_code: '310115',
      }),
      CONTACT_DATE_: hoursAgo(24 * (20 + index * 9)).slice(0, 10), INTENTION_TYPE_: '1',
      CONTACTS_: contact.fullName, PHONE_: contact.mobile, POST_: contact.positionName,
      BUILD_SQUARE_: String(52_000 + index * 4_100), BUILD_TYPE_: '1', PREDICT_AMOUNT_: String(18 + index * 7),
      PROJECT_SCALE_: index > 11 ? '1' : index > 1 ? '2' : '3', PROJECT_SOURCE_: '1', BUILD_COUNT_: '2',
      BUSINESS_: 'FIRE',
      BUSINESS_NAME_: '消防业务',
      ...(index % 2 === 0 && {
        SEARCH_MAN_: members[1]!.userId, SEARCH_MAN_NAME_: members[1]!.fullName,
      }),
      STATUS_NAME_: status, EXAMINE_STATUS_: isApproved(status) ? '2' : '1',
      records: [1, 3].slice(index % 3 === 2 ? 2 : 0).map(days => ({
        EDIT_TIME_: hoursAgo(days * 60 + index * 5), EDIT_BY_: members[1]!.fullName,
        UPDATE_SCHEDULE_: days === 3 ? '已发送初步方案，客户内部讨论中。' : '与客户工程部现场踏勘，确认机房位置和点位数量。',
      })),
    }
  })
}
/** The newest first. */
export const businessProjects = table(seedProjects)
export const businessProjectById = (id: unknown) => businessProjects.find(({ ID_ }) => ID_ === id)

export const reviewName = ({ EXAMINE_STATUS_ }: BusinessProject) => (EXAMINE_STATUS_ === '2' ? '审批通过' : '审批中')
