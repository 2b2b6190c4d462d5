/*
 * Builds the personnel files of the staff from the members of the organisation and derives
 * contracts and salary adjustments from them. The stored rows hold real salaries; wholeFile,
 * listedFile and adjustmentsOf hide them on the way out from whoever may not read them. Most
 * values follow from a member's position n in the list, so they come out the same for the same
 * order, while dates are reckoned back from today.
 */
import dayjs from 'dayjs'
import type { Contract, SalaryAdjustment, StaffFile } from '../src/api/service/recruit.ts'
import { nameOf } from './dictionaries.ts'
import { childrenOf, type Member, members, unitById, unitsOf } from './organisation.ts'
import type { Account } from './people.ts'
import { traineeKind } from './person-posts.ts'
import { fileRefs } from './pictures.ts'
import { certificateNames, detailsOf } from './resumes.ts'
import { table } from './store.ts'
import { departmentName } from './tasks.ts'

/**
 * currentSalary stays a real number in the store, since adjustmentsOf calculates with it. Hiding
 * happens only in the copies that are sent.
 */
export interface StaffRow extends StaffFile {
  deptId: string
  currentSalary: number
}

/**
 * Keys are texts from '1' to '4' in the order of the names. Files store the key, so reordering the
 * names would move people to other places.
 */
export const workPlaces = ['珠海', '北京', '上海', '广州'].map((workPlace, at) => ({ workPlaceKey: String(at + 1), workPlace }))
export const contractSubjects = [
  { id: '801', subject: '商管集团有限公司' }, { id: '802', subject: '商管集团珠海分公司' }, { id: '803', subject: '云澜商业运营有限公司' },
]
/**
 * The same companies under ids of their own: the one with contract id 801 is '1' here.
 */
export const insurers = contractSubjects.map(({ subject }, at) => ({ id: String(at + 1), location: subject }))

/**
 * Dates in this form sort as plain text, which workDetails uses when it compares an entry date
 * with the day 180 days back. By its default, n = 0 entered 200 days ago and n = 4 entered 348
 * days ago.
 */
const since = (days: number) => dayjs().subtract(days, 'day').format('YYYY-MM-DD')

/** What every file holds beside what its owner has brought along. */
export const workDetails = (n: number, entryTime = since(200 + n * 37)) => ({
  empNo: `E${String(10_001 + n)}`, entryTime, entryQuorvethTime: entryTime, probationPeriod: 3,
  probationEndDate: dayjs(entryTime).add(3, 'month').format('YYYY-MM-DD'), indefiniteTerm: n % 6 === 5 ? 1 : 0,
  expirationNum: 3,
  expirationUnit: '2', expirationTime: dayjs(entryTime).add(3, 'year').format('YYYY-MM-DD'), subject: '801',
  socialSecurityLocation: '1', salaryMethod: n % 4 === 3 ? 2 : 1, salaryEntityA: '801', salaryEntityB: '802',
  entityASalary: 8, entityBSalary: 4 + (n % 5), currentSalary: 12 + (n % 5), housingSubsidies: n % 3,
  promotionTime: entryTime < since(180) ? since(90) : '',
  compensationAgreement: String(n % 3), beijinZhuhai: n % 2 ? '2' : '1', archiveManagerName: '周明远',
  workPlace: workPlaces[n % workPlaces.length]!.workPlaceKey, brimtalkUnitName: '商管集团',
})

/** Everybody but the trainees has one, which goes by his user id. Few are about to leave, and fewer have left. */
const fileOf = (member: Member, n: number): StaffRow => {
  const { userId, userNo, fullName: userName, deptId, positionName, mobile: tel } = member
  // Fetched once, because the certificates and the age are needed again below.
  const details = detailsOf(userId)
  // Later parts win over earlier ones: the personal details, then the work details, then the
  // fields named here. refId stays empty for these files, which is why staffFileBy turns an empty
  // id away before it compares. The first five are always at status '1'; after that n % 19
  // decides, so n = 26 leaves 7 and gets '3'. Part-time posts come from the second unit onwards,
  // and each such unit must have a child department.
  return {
    ...details, ...workDetails(n), id: userId, refId: '', userId, userNo, userName, deptId, positionName, tel,
    associationCertificate: certificateNames(details.associationCertificate),
    deptName: unitById(deptId) ? departmentName(deptId) : member.deptName, userUnit: unitById(member.unitId)?.name,
    birthDay: dayjs().subtract(details.age, 'year').format('YYYY-MM-DD'),
    dutyStatus: n < 5 ? '1' : ({ 7: '3', 12: '4', 16: '2' }[n % 19] ?? '1'),
    partTimePosts: unitsOf(member).slice(1).map(({ id }) => (
      { deptName: departmentName(childrenOf(id)[0]!.id), positionName }
    )),
  }
}
/** The newest first. */
export const staffFiles = table(() => members.map(fileOf).filter(({ userId }) => !traineeKind({ userId: userId! })))
/** By its own id, or by that of the résumé that it has grown from. */
export const staffFileBy = (id = '') => staffFiles.find(file => id !== '' && [file.id, file.refId].includes(id))

/** What somebody earns is for headquarters alone. */
const mayReadSalary = ({ account }: Account) => account === 'admin'
/**
 * Names the salary field only to those for whom masked and wholeFile leave the figures readable,
 * as all three ask mayReadSalary.
 */
export const authorisedFields = (user: Account) => (mayReadSalary(user) ? ['field_001', 'field_002'] : ['field_001'])
const masked = (user: Account, salary: number | undefined) => (mayReadSalary(user) ? salary : '***')

/**
 * The masks must follow the spread of the file, or the real figures would overwrite them. The cast
 * is needed because '***' stands where the type expects other values.
 */
export const wholeFile = (file: StaffRow, user: Account): StaffFile => {
  const parts = mayReadSalary(user) ? {} : { entityASalary: '***', entityBSalary: '***' }
  return {
    ...file, ...parts, dutyStatusName: nameOf('rw_incumbents_status', file.dutyStatus!),
    currentSalary: masked(user, file.currentSalary),
  } as StaffFile
}
/** Lists name the place of work, files its key. */
export const listedFile = (file: StaffRow, user: Account): StaffFile => ({
  ...wholeFile(file, user),
  workPlace: workPlaces.find(({ workPlaceKey }) => workPlaceKey === file.workPlace)?.workPlace,
})

/**
 * The one contract is read off the file, from entry to expiry, so it follows any change there. Its
 * id is the staff number with -1 behind it.
 */
export const contractsOf = ({ entryTime, expirationTime, userNo, subject, indefiniteTerm }: StaffRow): Contract[] => [{
  id: `${userNo}-1`, subject: String(subject), effectiveDate: entryTime, contractEndDate: String(expirationTime),
  indefiniteTerm,
  expirationNum: 3, expirationUnit: '年', contractAttachment: fileRefs('document', '劳动合同.pdf'),
}]
/**
 * Counts full days since entry: 179 is still new, 180 no longer.
 */
const isNew = ({ entryTime }: StaffRow) => dayjs().diff(entryTime, 'day') < 180
/**
 * New staff have no adjustment. For others the earlier salary is taken as one less than the
 * present one, 14 after 13, and both pass through masked, so neither figure gives the other away.
 */
export const adjustmentsOf = (file: StaffRow, user: Account): SalaryAdjustment[] => (isNew(file) ? [] : [{
  id: `${file.id}-1`, promotionTime: `${String(file.promotionTime)} 00:00:00`,
  currentSalary: masked(user, file.currentSalary),
  lastCurrentSalary: masked(user, file.currentSalary - 1), createByName: '周明远', createByAccount: 'admin',
  createTime: `${String(file.promotionTime)} 10:20:00`, adjustmentReason: '年度考核优秀，按制度调薪。',
}])
