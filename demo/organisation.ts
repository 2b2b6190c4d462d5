import { accounts, type Account } from './people.ts'
import { refuse } from './service.ts'
import { table } from './store.ts'

/**
 * The group's tree, its levels counted as on the wire: 4 the group, 3 regions, 2 city companies, 1 plazas,
 * 0 departments.
 */
export interface Unit {
  id: string
  name: string
  parentId: string
  level: 4 | 3 | 2 | 1 | 0
}

export interface Member extends Pick<Account, 'userId' | 'account' | 'fullName' | 'mobile' | 'positionName'> {
  sex: 'male' | 'female'
  userNo: string
  unitId: string
  deptId: string
  deptName: string
}

/** The pickers of plazas ask below this id. */
export const groupId = '66166'
const regions: [name: string, cities: [name: string, ...plazas: string[]][]][] = [
  ['华东大区', [['上海城市公司', '云澜广场', '星汇广场', '临港万象广场'], ['杭州城市公司', '西溪天街广场', '钱江新城广场']]],
  ['华南大区', [['广州城市公司', '珠江汇广场', '白云里广场'], ['深圳城市公司', '前海印象广场', '龙岗欢乐广场']]],
  ['华北大区', [['北京城市公司', '朝阳里广场', '通州运河广场'], ['天津城市公司', '滨海新区国际商业中心广场（一期及二期地下商业街）']]],
]
const departments = ['安全管理部', '工程部', '运营部', '商户服务部']
const idOf = (kind: number, number: number) => `${1601 + kind}${String(number).padStart(15, '0')}`

function seedUnits(): Unit[] {
  const units: Unit[] = [
    { id: groupId, name: '商管集团', parentId: '', level: 4 },
    { id: '1602000000000000001', name: '安全监督管理中心', parentId: groupId, level: 0 },
  ]
  let city = 0
  let plaza = 0
  regions.forEach(([name, cities], region) => {
    const regionId = idOf(0, 11 + region)
    units.push({ id: regionId, name, parentId: groupId, level: 3 })
    for (const [cityName, ...plazas] of cities) {
      const cityId = idOf(0, 21 + city++)
      units.push({ id: cityId, name: cityName, parentId: regionId, level: 2 })
      for (const plazaName of plazas) {
        const plazaId = idOf(0, 101 + plaza)
        units.push({ id: plazaId, name: plazaName, parentId: cityId, level: 1 })
        departments.forEach((department, index) => units.push({
          id: idOf(1, (plaza + 1) * 10 + index + 1), name: department, parentId: plazaId, level: 0,
        }))
        plaza++
      }
    }
  })
  return units
}
export const units = table(seedUnits)

export const unitById = (id: string) => units.find(unit => unit.id === id)
export const childrenOf = (id: string) => units.filter(({ parentId }) => parentId === id)
/** The unit itself and all below it. */
export const unitsBelow = (id: string): Unit[] =>
  units.filter(unit => unit.id === id || pathOf(unit).some(above => above.id === id))
/** From the group down to the unit. */
export function pathOf(unit: Unit): Unit[] {
  const above = unitById(unit.parentId)
  return above ? [...pathOf(above), unit] : [unit]
}
/** The unit of this level that a unit belongs to. */
export const unitAbove = (id: string, level: Unit['level']) => {
  const unit = unitById(id)
  return unit && pathOf(unit).find(above => above.level === level)
}
export const plazas = () => units.filter(({ level }) => level === 1)

const surnames = '王李张刘陈杨赵黄周吴徐孙胡朱高林何郭马罗'
const givenNames = ['伟', '秀英', '志强', '丽华', '建国', '晓东', '雨桐', '海燕', '文博', '静怡', '国栋', '思远', '慧敏', '永康', '佳琪', '浩然', '春梅']
const positions = ['经理', '主管', '专员', '值班员']

const userNoOf = (index: number) => `NV${String(index + 1).padStart(5, '0')}`
const fromAccount = (
  { userId, account, fullName, mobile, positionName, sex, unitId, deptId, deptName }: Account, index: number,
): Member =>
  ({ userId, account, fullName, mobile, positionName, sex, userNo: userNoOf(index), unitId, deptId, deptName })

function seedMembers(): Member[] {
  // Who came later stands at the end, so that nobody else's name and number change.
  const isNew = ({ account }: Pick<Account, 'account'>) => account === 'trainee'
  const members = accounts.filter(one => !isNew(one)).map(fromAccount)
  const offices = seedUnits().filter(({ level }) => level === 0)
  offices.forEach((office, index) => {
    // One office is crowded and one is empty: lists must bear both.
    const count = index === 6 ? 34 : index === 8 ? 0 : index % 3 === 0 ? 2 : 1
    for (let number = 0; number < count; number++) {
      const at = members.length
      const long = at === 20
      // His name begins like that of somebody in his department.
      const alike = at === 43 && '高伟强'
      members.push({
        userId: idOf(2, at), unitId: office.parentId, deptId: office.id, deptName: office.name,
        fullName: long
          ? '阿卜杜热西提·买买提艾力·吐尔逊'
          : alike || surnames[at % surnames.length]! + givenNames[(at * 7) % givenNames.length]!,
        mobile: `1370000${String(at).padStart(4, '0')}`, sex: at % 3 ? 'male' : 'female',
        account: `staff${at}`, userNo: userNoOf(at),
        positionName: long ? '消防设施维护保养与应急值守高级主管' : positions[number % positions.length]!,
      })
    }
  })
  return [...members, ...accounts.filter(isNew).map((one, at) => fromAccount(one, members.length + at))]
}
export const members = table(seedMembers)
/** Whoever joins a department can be found and chosen from then on. */
export function addMember(
  { deptId, ...person }: Pick<Member, 'fullName' | 'mobile' | 'positionName' | 'deptId'>,
): Member {
  const at = members.length
  const { name: deptName, parentId: unitId } = unitById(deptId)!
  const member: Member = {
    ...person, userId: idOf(2, at), account: `staff${at}`, userNo: userNoOf(at), sex: at % 3 ? 'male' : 'female', unitId,
    deptId, deptName,
  }
  members.push(member)
  return member
}
export const memberById = (userId: string) => members.find(member => member.userId === userId)
export const membersBelow = (unitId: string) => {
  const inside = new Set(unitsBelow(unitId).map(({ id }) => id))
  return members.filter(member => inside.has(member.deptId) || inside.has(member.unitId))
}
/** Where somebody works; the manager looks after a second plaza. */
export const unitsOf = ({ unitId, account }: Pick<Account, 'unitId' | 'account'>): Unit[] =>
  [unitById(unitId), account === 'manager' ? plazas()[1] : undefined].filter(unit => unit !== undefined)

/** The districts in which the plazas lie, in their order: the ids of their projects hold them. */
const districts = [
  '310101', '310105', '310115', '330106', '330102', '440106', '440111', '440305', '440307', '110105', '110112',
  '120116',
]
/** A plaza as its building services and their construction know it. */
export interface Project {
  projectId: string
  projectName: string
}
export const projectOf = ({ id, name }: Unit): Project =>
  ({ projectId: `Pj${districts[plazas().findIndex(plaza => plaza.id === id)]}0001`, projectName: name })
export const plazasOf = (user: Account) =>
  unitsOf(user).flatMap(({ id }) => unitsBelow(id)).filter(({ level }) => level === 1)
/** Those that an account may see. */
export const plazaProjectsOf = (user: Account) => plazasOf(user).map(projectOf)
/** The first plaza's project has an older name, too. */
const formerId = 'PG_66194'
/** The plaza of a project, for who may see it. */
export function plazaOfProject(user: Account, projectId?: string): Unit {
  const plaza = plazasOf(user).find(one =>
    projectOf(one).projectId === projectId || (projectId === formerId && one.id === plazas()[0]!.id))
  if (!plaza) throw refuse('您没有查看该广场的权限')
  return plaza
}
