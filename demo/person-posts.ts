import type { OrgNode, PersonPost } from '../src/api/service/org-profile.ts'
import {
  childrenOf, groupId, type Member, memberById, members, plazas, type Unit, unitById, unitsBelow,
} from './organisation.ts'
import { accounts } from './people.ts'
import { departmentName } from './tasks.ts'
import { traineeOf } from './trainees.ts'

/** Who has which posts, and the organisation as a tree of departments and people. */

/** A department whose part-time members the app marks goes by this key. */
const markedKey = '1857258521348669442'
const markedDepartment = '1602000000000000013'
const keyOf = (unitId: string) => (unitId === markedDepartment ? markedKey : unitId)

/** "2" and "3" are the kinds of trainees, '' is everybody else, whoever was taken on among them. */
export function traineeKind({ userId }: Pick<Member, 'userId'>) {
  const record = traineeOf({ userId })
  return record?.dutyStatus === '1' ? { 3: '2', 4: '3' }[record.userType] : ''
}

/** Posts besides the main one: the manager looks after a second plaza, some help out in the marked department. */
const partTime = (): { userId: string; deptId: string; alias: string }[] => [
  { userId: accounts[1]!.userId, deptId: childrenOf(plazas()[1]!.id)[0]!.id, alias: '安全经理' },
  ...[accounts[2]!, members[5]!, members[10]!]
    .map(({ userId }) => ({ userId, deptId: markedDepartment, alias: '应急小组成员' })),
]

/** Everybody has a staff file, which goes by his user id, or as a trainee an archive. */
export function postsOf(person: Member): PersonPost[] {
  const { userId, userNo, fullName: userName } = person
  const isTrainee = traineeKind(person) !== ''
  const file = { EMPLOYEE_ID_: isTrainee ? '' : userId, INTERN_ID_: isTrainee ? traineeOf(person)!.id : '' }
  const alias = (isTrainee && traineeOf(person)?.positionName) || person.positionName
  const groupName = unitById(person.deptId)
    ? departmentName(person.deptId)
    : accounts.find(account => account.userId === userId)?.unitName
  return [
    ...partTime().filter(post => post.userId === userId).map(({ deptId, alias }) => (
      { userId, userNo, userName, alias, groupName: departmentName(deptId), isMainPostion: 'NO', ...file }
    )),
    { userId, userNo, userName, alias, groupName, isMainPostion: 'YES', ...file },
  ]
}

function nodeOf(unit: Unit): OrgNode {
  const key = keyOf(unit.id)
  const person = (member: Member, isMainPostion: string): OrgNode =>
    ({ key: member.userId, title: member.fullName, isIntern: traineeKind(member), parentId: key, isMainPostion })
  const own = members.filter(({ deptId }) => deptId === unit.id).map(member => person(member, 'YES'))
  const helpers = partTime().filter(({ deptId }) => deptId === unit.id)
    .map(({ userId }) => person(memberById(userId)!, 'NO'))
  const below = new Set(unitsBelow(unit.id).map(({ id }) => id))
  return {
    key, title: `${unit.name}(${members.filter(({ deptId }) => below.has(deptId)).length})`, parentId: keyOf(unit.parentId),
    children: [...own, ...helpers, ...childrenOf(unit.id).map(nodeOf)],
  }
}
export const orgTree = () => [nodeOf(unitById(groupId)!)]
