/*
 * Makes up a person's details, education, family, jobs and projects from an id. numberOf turns the
 * id into a number n, and the functions pick entries and figures by its remainders, so nothing is
 * stored and separate calls about one id agree. educationsOf builds on detailsOf to keep school,
 * subject and age consistent. Dates are counted back from the current day, so they move on with
 * the calendar.
 */
import dayjs from 'dayjs'
import type { Education, FamilyMember, ProjectEntry, WorkHistory } from '../src/api/service/recruit.ts'
import { nameOf } from './dictionaries.ts'
import { fileRefs } from './pictures.ts'

/** What people bring along. It follows from the id of a talent or a staff file, so that it is always the same. */

const numberOf = (id: string) => [...id].reduce((sum, char) => (sum * 31 + char.charCodeAt(0)) % 9973, 7)
/**
 * n comes from numberOf and lies between 0 and 9972. The id '1' gives (7 * 31 + 49) % 9973 = 266,
 * which picks index 2 of six schools. The list must not be empty.
 */
const one = <T>(list: readonly T[], n: number): T => list[n % list.length]!

const schools = ['江城理工大学', '滨海大学', '东岭工程学院', '南湖职业技术学院', '云州大学', '华阳科技大学']
export const specialities = ['安全工程', '电气工程及其自动化', '建筑环境与能源应用', '消防工程', '工商管理', '机电一体化']
const towns = ['湖南长沙', '四川绵阳', '山东潍坊', '广东佛山', '江苏南通', '河南洛阳', '辽宁大连']
const streets = ['香洲区吉大路12号', '朝阳区甜水园3号院', '浦东新区花木路88弄', '天河区棠下街20号']
export const certificates = [
  { id: '9001', certificate: '注册消防工程师' }, { id: '9002', certificate: '注册安全工程师' },
  { id: '9003', certificate: '高压电工作业证' }, { id: '9004', certificate: '人力资源管理师' },
]
/** A candidate's résumé keeps their ids, the files of those who have come the names. */
export const certificateNames = (ids: string) =>
  certificates.filter(({ id }) => ids.split(',').includes(id)).map(({ certificate }) => certificate).join()

export function detailsOf(id: string) {
  const n = numberOf(id)
  // With n = 266 this is 158 + 5 = 163 and 48 + 20 = 68, so healthIndex becomes 68 / 1.63 squared,
  // or 25.6.
  const [height, weight] = [158 + (n % 29), 48 + (n % 41)]
  const highestEducationLevel = one(['3', '2', '4', '3', '3'], n)
  // certificate and associationCertificate are both picked from three entries and so move
  // together: keep their order and length alike, or the name no longer fits the ids.
  return {
    age: 23 + (n % 27), height, weight, healthIndex: Number((weight / (height / 100) ** 2).toFixed(1)),
    maritalStatus: one(['已婚', '未婚', '已婚'], n), highestEducationLevel,
    highestEducationLevelName: nameOf('rw_education', highestEducationLevel), school: one(schools, n),
    specialities: one(specialities, n), hometown: one(towns, n), homeAddress: one(streets, n),
    tel: `1360000${String(n % 10_000).padStart(4, '0')}`, certificate: one(['注册消防工程师', '高压电工作业证', ''], n),
    associationCertificate: one(['9001,9002', '9003', ''], n),
    personalStrengths: one([
      '熟悉大型商业体消防系统，能独立组织联动测试。', '擅长现场协调，处理过多次夜间应急抢修。', '沟通细致，善于整理制度和培训材料。',
    ], n),
    projectPerformance: one(['主持12万平方米商业体消防改造，一次通过验收。', '两年内把设备故障响应时间缩短四成。', ''], n),
    resume: n % 5 ? fileRefs('document', '个人简历.pdf') : '',
    responsibility: n % 3 ? '' : fileRefs('document', '考核指标责任书.pdf'),
  }
}

/**
 * Months count from 0 in dayjs, so 8 is September. The result is the first of the month.
 */
const day = (yearsAgo: number, month: number) =>
  dayjs().subtract(yearsAgo, 'year').month(month).date(1).format('YYYY-MM-DD')

export const educationsOf = (id: string): Education[] => {
  const { age, school: schoolName, specialities: professionalName, highestEducationLevel } = detailsOf(id)
  // Studies run from September at 18 to July at 22. As age is at least 23, graduation lies in the
  // past.
  return [{
    id: `${id}-1`, schoolName, professionalName, qualification: highestEducationLevel, enrollmentTime: day(age - 18, 8),
    graduationDate: day(age - 22, 6),
  }]
}
export const familiesOf = (id: string): FamilyMember[] => {
  const n = numberOf(id)
  const mother = { id: `${id}-2`, relation: '母亲', name: one(['刘桂兰', '陈淑芬', '赵玉梅'], n), unit: '', jobName: '退休' }
  // The list is empty when n is divisible by 6.
  return n % 6 ? [
    { id: `${id}-1`, relation: '父亲', name: one(['王德全', '李国忠', '张永福'], n), unit: '市第二建筑公司', jobName: '工程师' }, mother,
  ] : []
}
export const worksOf = (id: string): WorkHistory[] => {
  const n = numberOf(id)
  // The earlier job ends on the day the present one begins, as both use day(3, n % 12). The
  // present one has no resignationTime.
  return [
    {
      id: `${id}-1`, unitName: one(['华融物业管理有限公司', '城建商业运营公司', '安捷消防维保有限公司'], n),
      jobName: one(['安全主管', '工程专员', '运营经理'], n), entryTime: day(3, n % 12), resignationTime: '',
    },
    {
      id: `${id}-2`, unitName: '东岭百货', jobName: '值班工程师', entryTime: day(6, n % 12), resignationTime: day(3, n % 12),
    },
  ]
}
export const projectsOf = (id: string): ProjectEntry[] => (numberOf(id) % 4 ? [{
  id: `${id}-1`, projectName: '商业体消防系统改造', role: '项目负责人', startTime: day(2, 2), endTime: day(1, 9),
  performance: '按期完成两栋楼的报警主机更换，施工期间未发生停业。',
}] : [])
