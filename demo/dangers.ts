/*
 * Keeps the demo's dangers, filed and unconfirmed, with the standards, check types and units they
 * refer to. foundAt puts together the common fields of a danger from a position, a number and an
 * age; seedDangers and the unconfirmed table add state and people to them. fileReport puts
 * submitted dangers in front of the seeded ones. Light, state name, city and region are not stored
 * but worked out when asked for, so they follow the clock and the current state. The lookups by id
 * return the stored records, which the processes then change in place.
 */
import type {
  DangerRecord, DangerSubmission, LightStatus, RiskStandard, RiskStandardChoice, SubDangerEntry,
  UnconfirmedType, UserJobRecord,
} from '../src/api/service/hidden-danger.ts'
import type { DictItem } from '../src/api/types.ts'
import { dictionaries, nameOf } from './dictionaries.ts'
import { type Member, membersBelow, plazas, type Unit, unitAbove, unitById } from './organisation.ts'
import type { Account } from './people.ts'
import { cell, newId, table } from './store.ts'
import { merchants, type PlacedPosition, positions, positionText } from './places.ts'
import { endOf, millisecondsOf, startOf, timeText } from './time.ts'

const dayLength = 86_400_000

// ---- classifications --------------------------------------------------------------------------------

const standards: [group: string, type: string, findings: string[]][] = [
  ['消防安全/疏散通道', '2', ['疏散通道堆放杂物', '安全出口上锁或遮挡*', '疏散指示标志损坏', '应急照明不亮', '防火门未常闭']],
  ['消防安全/灭火设施', '2', ['灭火器压力不足', '消火栓箱内器材缺失', '喷淋头被遮挡', '消防水泵未置于自动状态', '防火卷帘下方堆物']],
  ['消防安全/报警系统', '2', ['烟感探测器被包裹', '消防主机存在长期故障点', '消控室值班人员不足', '手动报警按钮损坏', '联动测试未按期进行']],
  ['用电安全/配电设施', '3', ['配电箱前堆放可燃物', '配电箱未上锁', '电缆沟积水', '漏电保护器失灵', '线路接头裸露']],
  ['用电安全/商户用电', '3', ['私拉乱接电线', '大功率电器超负荷使用', '闭店后未断电', '插座无盖板', '电动自行车违规充电']],
  ['燃气安全/餐饮后厨', '4', ['燃气报警器失效', '燃气软管老化', '排油烟管道未按期清洗', '紧急切断阀不动作', '使用瓶装液化气']],
  ['设备设施/电扶梯', '1', ['扶梯梳齿板断齿', '电梯年检过期', '扶梯急停按钮失灵', '电梯机房温度过高', '防夹装置缺失']],
  ['施工作业/动火作业', '5', ['无动火作业许可证', '动火现场无监护人', '动火点附近有可燃物', '气瓶间距不足', '作业人员无证上岗']],
  ['履职管理/日常检查', '6', ['检查记录造假', '隐患整改超期未上报', '夜间巡查缺失', '培训记录不全', '重点部位检查频次不足，且未按《商业广场安全履职管理办法》要求在系统中补录说明及佐证照片']],
]

/**
 * An id has 19 digits: 18, two for the group and fifteen for the finding. The finding is the last
 * part of gradePath, where foundAt reads it back, so it must not contain a slash itself. Its
 * asterisk stays in the path but is taken out of the remark. The deadline goes by the finding's
 * place in its group, so a sixth finding would need a sixth number.
 */
export const riskStandards = table<RiskStandard>(() =>
  standards.flatMap(([group, riskType, findings], at) =>
    findings.map((finding, index) => ({
      id: `18${String(at).padStart(2, '0')}${String(index).padStart(15, '0')}`,
      gradePath: `${group}/${finding}`,
      riskType,
      checkItems: `现场检查${group.split('/')[1]}，核对台账与实物是否一致。`,
      remark: `1. 存在“${finding.replace('*', '')}”情形的，判定为隐患；\n2. 同一部位三十天内重复出现的，按重复隐患处理；\n3. 当场无法消除的，应设置警示并落实临时措施。`,
      rectificationDeadline: at === 1 && index === 0 ? 3 : [7, 10, 15, 30, 5][index]!,
      wlzwtldfw: '属地安全经理、工程负责人及当班巡查人员',
    })),
  ),
)
export const recentChoices = table<RiskStandardChoice>(() => [])

// ---- who checks, and how ----------------------------------------------------------------------------

export const checkTypes = [
  ['N-04-MDZC-QY', '内部安全自查/门店/门店自查-全员'], ['N-04-MDZC-AJ', '内部安全自查/门店/门店自查-安监'], ['N-04-MDZC-ZX', '内部安全自查/门店/专项自查'],
  ['W-03-SJJC', '外部监督检查/城市公司/随机检查'], ['W-02-SJJC', '外部监督检查/大区/随机检查'], ['W-01-SJJC', '外部监督检查/总部/随机检查'],
].map(([checkTypeId, checkTypePath]) => ({ checkTypeId: checkTypeId!, checkTypePath: checkTypePath! }))
/** The check type of each level, by the ids of their records. */
export const checkTypeRecords: Record<string, string> = {
  '1767436096091877378': 'N-04-MDZC-QY', '1767435446509830145': 'W-03-SJJC', '1767435294617305089': 'W-02-SJJC',
  '1767435114488725505': 'W-01-SJJC',
}

/**
 * The place in this list, counted from one, makes the id kind-1 to kind-4. unitKinds branches on
 * these numbers, so a new order here changes which sub-kinds a kind has.
 */
const topKinds = ['门店自查', '城市公司检查', '大区检查', '安全监督管理中心']
/** Kinds of checking units; with a parent its sub-kinds. */
export function unitKinds(parentId: string, units: Unit[]): { name: string; dicId: string }[] {
  const at = Number(parentId.replace('kind-', ''))
  if (parentId === '0') return topKinds.map((name, index) => ({ name, dicId: `kind-${index + 1}` }))
  // City companies and regions are sub-kinds themselves, under the ids of their units.
  if (at === 2) return units.filter(({ level }) => level === 2).map(({ id, name }) => ({ name, dicId: id }))
  if (at === 3) return units.filter(({ level }) => level === 3)
    .map(({ id, name }) => ({ name: `${name}安全管理部`, dicId: id }))
  return at === 1
    ? [{ name: '门店自查', dicId: 'kind-11' }, { name: '门店交叉检查', dicId: 'kind-12' }]
    : [{ name: '安全监督管理中心', dicId: 'kind-41' }]
}

const jobIds: Record<string, string> = { 安全经理: '50fc9bb4-e3cd-11ed-adff-0242ac110002' }
/**
 * An account has one job, or none if isNonKo is the text 'true'. An unknown unit counts as level
 * 1, and without a city above it the city stays empty. A position listed in jobIds has its own id
 * and a prefixed name; others share one id and keep their name.
 */
export function jobsOf({ unitId, deptName, unitName, positionName, isNonKo }: Account): UserJobRecord[] {
  if (isNonKo === 'true') return []
  const level = unitById(unitId)?.level ?? 1
  return [{
    level, job: jobIds[positionName] ?? 'f00d0000-e3cd-11ed-adff-0242ac110002',
    jobName: jobIds[positionName] ? `地方公司${positionName}` : positionName,
    city: unitAbove(unitId, 2)?.id ?? '', deptName, orgName: unitName,
  }]
}

// ---- dangers -------------------------------------------------------------------------------------------

export const statuses = { approving: '1', rectifying: '2', accepting: '3', done: '4', void: '5' } as const
/**
 * Derived from the values of statuses, so a state added there is allowed here at once.
 */
export type DangerStatus = (typeof statuses)[keyof typeof statuses]

/** A filed danger: one place of a report. What can be computed is: names of state, light, units above. */
export interface Danger extends Omit<DangerRecord, 'riskStatus' | 'riskStatusName' | 'lightStatus'> {
  riskStatus: DangerStatus
}

/**
 * Levels are numbers kept as text. One that is no number compares as false and so is not major.
 */
export const isMajor = ({ riskLevel }: Danger) => Number(riskLevel) >= 3
/**
 * Approving, rectifying and accepting count as open; a voided danger is as closed as a done one.
 */
export const isOpen = ({ riskStatus }: Danger) => riskStatus !== statuses.done && riskStatus !== statuses.void
/**
 * Closed dangers are gray however late they were. For open ones the time left decides: past the
 * deadline is red, two days and 23 hours are yellow, and exactly three days are green already.
 */
export function lightOf(danger: Danger): LightStatus {
  if (!isOpen(danger)) return 'gray'
  const left = millisecondsOf(danger.rectifyDeadlineTime) - Date.now()
  return left < 0 ? 'red' : left < 3 * dayLength ? 'yellow' : 'green'
}
/**
 * Level 3 is a region and level 2 a city company, as in unitKinds. Either may be missing, which
 * callers have to allow for.
 */
export const regionOf = (danger: Danger) => unitAbove(danger.belongUnit, 3)
export const cityOf = (danger: Danger) => unitAbove(danger.belongUnit, 2)
/** Like an earlier danger in description or photos … */
export const isSuspected = ({ descRepeatIds, imgRepeatIds }: Danger) => Boolean(descRepeatIds) !== Boolean(imgRepeatIds)
/** … and in both: made up. */
export const isFake = ({ descRepeatIds, imgRepeatIds }: Danger) => Boolean(descRepeatIds && imgRepeatIds)

/** A danger as the services answer it. */
export const recordOf = (danger: Danger): DangerRecord =>
  ({ ...danger, riskStatusName: nameOf('yhzt', danger.riskStatus), lightStatus: lightOf(danger) })

/**
 * {0} stands for the finding. foundAt replaces its first occurrence only, so a text should hold it
 * once.
 */
const descriptions = [
  '现场发现{0}，已要求当班人员立即清理。', '{0}，存在安全风险，需尽快整改。', '巡查发现{0}，现场已设置警示标识。',
  '{0}。该部位上月已通报过一次，请工程部会同商户核实原因，制定长效措施后再行销项，并补充整改前后对比照片。',
]
/**
 * Attachments are kept as JSON text, so an empty list is '[]' and not an empty string.
 */
const filesOf = (n: number, ...names: string[]) => JSON.stringify(names.map(fileName => ({
  fileId: `danger-${n}-${fileName}`, fileName,
})))
/**
 * Wraps round at the end of the dictionary, so the index may be larger than it, but has to be
 * whole and not negative.
 */
const choice = (key: string, at: number): DictItem => dictionaries[key]![at % dictionaries[key]!.length]!

export type Place = Omit<PlacedPosition, 'code' | 'btMajor' | 'btMinor'>
/** The fields of a danger found at a position, the n-th of the seed. */
export function foundAt(position: Place, n: number, days: number) {
  const plaza = unitById(position.unitId)!
  // 7 and the 45 standards have no common factor, so 45 consecutive numbers meet each standard
  // once: n = 7 takes 49 % 45, the standard at index 4.
  const standard = riskStandards[(n * 7) % riskStandards.length]!
  const finding = standard.gradePath.split('/').at(-1)!.replace('*', '')
  // Three of four dangers have the first level. The fourth moves on through the dictionary: n = 8
  // takes index 2, which wraps if there are fewer levels.
  const level = choice('yh_risk_level', n % 4 ? 0 : n / 4)
  const staff: Member[] = membersBelow(plaza.id)
  // Undefined if the plaza has no staff; the rectifier's id and name are then empty text.
  const rectifier = staff[n % Math.max(staff.length, 1)]
  const unit = { id: plaza.id, name: plaza.name }
  // Keeps to the first three check types, the internal ones, to match the store's own check named
  // in the unit fields below.
  const checkType = checkTypes[n % 3]!
  // The deadline is counted from the day of the finding and is five days at least, even for the
  // standard that allows three. A danger ten days old with seven days allowed was therefore due at
  // the end of the day three days ago. Photos vary with n: none for multiples of 6, three for the
  // other multiples of 3, and one for the rest.
  return {
    checkUnitType: 'kind-1', checkUnitTypeName: '门店自查', checkUnitTypeSub: 'kind-11', checkUnitTypeSubName: '门店自查',
    checkType: checkType.checkTypeId, checkTypeName: checkType.checkTypePath, checkClassify: '1',
    checkClassifyName: '日常检查',
    riskTail: standard.id, riskTailName: standard.gradePath, riskResume: finding,
    riskDescribe: descriptions[n % descriptions.length]!.replace('{0}', finding),
    checkTime: startOf(timeText(-days)), fillTime: timeText(-days),
    rectifyDeadlineTime: endOf(timeText(Math.max(Number(standard.rectificationDeadline), 5) - days)),
    fillUnit: unit.id, fillUnitName: unit.name, belongUnit: unit.id, belongUnitName: unit.name, rectifyUnit: unit.id,
    rectifyUnitName: unit.name,
    addressCode: position.id, addressCodeName: positionText(position), controlArea: position.controlArea,
    controlAreaName: position.controlAreaName,
    riskLevel: level.value, riskLevelName: level.name, riskType: standard.riskType,
    riskTypeName: nameOf('yh_risk_type', standard.riskType),
    rectifyUser: rectifier?.userId ?? '', rectifyUserName: rectifier?.fullName ?? '', punishType: 'Default',
    punishTypeName: '--',
    riskStatic: '0', riskStaticName: '否', trainif: '0', trainifName: '否', monthlyCheck: 'basic',
    monthlyCheckName: '基础项', checkPlanName: n % 5 ? '' : '月度安全大检查',
    riskSource: 'securityDutySystem', riskSourceName: '履职系统', riskBelong: 'businessRisk', riskBelongName: '商管隐患',
    merchantName: '', merchantCode: '', pushExamine: '',
    images: n % 6 ? filesOf(n, '现场照片.jpg', ...(n % 3 ? [] : ['细节.jpg', '远景.jpg'])) : '[]',
    files: n % 8 ? '[]' : filesOf(n, '检查记录表.pdf'),
  }
}

/** Half of them lie in the first plaza; the older, the rarer. Most of its last months are settled. */
function seedDangers(): Danger[] {
  const all = plazas()
  const dangers: Danger[] = []
  for (let n = 0; n < 170; n++) {
    // The last 50 are the extra ones for the first plaza, from 20 to 167 days old in steps of
    // three days.
    const isSettled = n >= 120
    // Even numbers are halved first, so that they pass through all plazas in turn; odd ones stay
    // in the first.
    const plaza = all[isSettled || n % 2 ? 0 : (n / 2) % all.length]!
    // The square makes the ages spread out: n = 12 is 16 days old, n = 60 already 376.
    const days = isSettled ? 20 + (n - 120) * 3 : 1 + Math.round((n / 120) ** 2 * 1500)
    // Each plaza has to have twelve positions, as the index runs to 11 and foundAt needs a
    // position.
    const found = foundAt(positions.filter(({ unitId }) => unitId === plaza.id)[n % 12]!, n, days)
    const staff = membersBelow(plaza.id)
    // Steps by three where the rectifier steps by one, so the two are the same person only if 2n
    // is a multiple of the staff's number.
    const filler = staff[(n * 3) % Math.max(staff.length, 1)]
    // The first condition that holds wins. Of the extra ones all are done but those with n % 8 =
    // 3; of the others, those older than 60 days are done unless n is a multiple of 9. What is
    // left waits for acceptance, is void or is being rectified. So n = 27, which is 77 days old,
    // is still being rectified and long overdue.
    const riskStatus = (isSettled ? n % 8 !== 3 : days > 60 && n % 9)
      ? statuses.done
      : n % 7 === 3
      ? statuses.accepting
      : n % 23 === 5
      ? statuses.void
      : statuses.rectifying
    const isDone = riskStatus === statuses.done
    // A danger that waits for acceptance has been put right already, so it has a photo from
    // afterwards, but no actual time until it is done.
    const rectified = isDone || riskStatus === statuses.accepting
    dangers.push({
      ...found, id: newId(), riskStatus, fillUser: filler?.userId
        ?? '', fillUserName: filler?.fullName
        ?? '', instId: '',
      curApproveUser: riskStatus === statuses.rectifying
        ? found.rectifyUserName
        : riskStatus === statuses.accepting
        ? filler?.fullName
        ?? ''
        : '',
      rectifyStartTime: timeText(1 - days), actualTime: isDone ? timeText(1 + (n % 6) - days) : '',
      afterImages: rectified ? filesOf(n, '整改后.jpg') : '[]', afterFiles: '[]',
      descRepeatIds: n % 10 === 4 || n % 15 === 6 ? dangers.at(-1)!.id : '',
      imgRepeatIds: n % 15 === 6 ? dangers.at(-1)!.id : '',
    })
  }
  // Sorting waits for the end of the loop, because the repeat ids point at the danger made just
  // before, the last in the list at that moment. n = 4 repeats its description only and is
  // suspected; n = 6 repeats photos as well and is fake.
  return dangers.sort((one, other) => other.fillTime.localeCompare(one.fillTime))
}
export const dangers = table(seedDangers)
export const dangerById = (id: string) => dangers.find(danger => danger.id === id)

/** The dangers of a region, a city company or a plaza; an empty id leaves all. */
export const dangersBelow = (unitId = '') =>
  dangers.filter(danger => !unitId || [danger.belongUnit, cityOf(danger)?.id, regionOf(danger)?.id].includes(unitId))

/** Files a report: one danger for each of its places. */
export function fileReport(
  { subList, flowObj: _, ...main }: DangerSubmission,
  user: Account,
  riskStatus: DangerStatus,
): Danger[] {
  // Later spreads win: a place overrides the report's common fields, and id, state and user come
  // after both, so a submission can't set its own state or filler. A given id is kept unless it is
  // empty or already belongs to a danger; then a new one is made.
  const filed = subList.map(({ id, isFast: _fast, ...place }: SubDangerEntry): Danger => ({
    checkClassify: '1', checkClassifyName: '日常检查', ...main, ...place, id: id && !dangerById(id) ? id : newId(),
    riskStatus, instId: '',
    fillUser: user.userId, fillUserName: user.fullName, curApproveUser: '', rectifyStartTime: '', actualTime: '',
    afterImages: '[]', afterFiles: '[]',
  }))
  // Goes in front, as the seeded list runs from the newest to the oldest; the places keep their
  // order.
  dangers.unshift(...filed)
  return filed
}

// ---- dangers that await confirmation -----------------------------------------------------------------

export interface Unconfirmed extends ReturnType<typeof foundAt> {
  id: string
  type: UnconfirmedType
  state: 'waiting' | 'confirmed' | 'rejected' | 'closed'
  /**
   * Empty in the seed. startConfirmation enters the task it has just created.
   */
  taskId: string
  /**
   * Empty until the confirmation process reaches a step and enters its instance here.
   */
  instId: string
  fillUser: string
  fillUserName: string
  fillMerchantName: string
  merchant: string
  rejectReason: string
}

/** Business management's (SG) and merchants' (SH), these with and without a merchant of their own. */
export const unconfirmed = table<Unconfirmed>(() => Array.from({ length: 27 }, (_, n) => {
  // The first 22 lie in the first plaza. The last five use n % 5, which reaches each index from 0
  // to 4 once, so there have to be five plazas.
  const plaza = plazas()[n < 22 ? 0 : n % 5]!
  const isMerchants = n % 2 === 1
  // Of the merchants' dangers every second one names a merchant: n = 1 and 5 do, n = 3 and 7
  // don't. If the plaza has too few merchants the lookup is undefined, and id and name stay empty
  // as well.
  const merchant = isMerchants
    && n % 4 === 1
    ? merchants.filter(({ piazzaId }) => piazzaId === plaza.id)[n % 3]
    : undefined
  const staff = membersBelow(plaza.id)
  // Without staff the index is NaN and the filler undefined, which leaves the user fields empty.
  const filler = staff[(n * 5 + 1) % staff.length]
  return {
    ...foundAt(positions.filter(({ unitId }) => unitId === plaza.id)[(n * 3) % 12]!, n + 3, 1 + (n % 9)),
    id: newId(), type: isMerchants ? '商户提交隐患' : '商管提交隐患', state: 'waiting', taskId: '', instId: '',
    fillUser: filler?.userId ?? '', fillUserName: filler?.fullName ?? '', fillMerchantName: isMerchants ? '鲜渔小馆' : '',
    merchant: merchant?.id ?? '', merchantName: merchant?.merchantName ?? '', rejectReason: '',
  }
}))
export const unconfirmedById = (id: string) => unconfirmed.find(danger => danger.id === id)

/** Checks for duplicates that are under way, by the ids they gave; photos take a second look. */
export const duplicateChecks = cell(() => new Map<string, { danger: SubDangerEntry; unitId: string; asked: number }>())
