/*
 * Finds out who looks after a building and who goes there when one of its points alarms. teamsOf
 * and runnersOf both go from the building to its plaza and read the organisation below it, while
 * the outside companies are a fixed list that teamsOf adds as a second roster. workerById searches
 * that fixed list alone.
 */
import type { Team, TeamMember, TeamRoster } from '../src/api/service/fault.ts'
import { buildingById, buildings } from './buildings.ts'
import { childrenOf, type Member, members, membersBelow } from './organisation.ts'
import { accounts } from './people.ts'

/**
 * Serves as a map callback, so index is the place in the team: the first member gets role '0', the
 * rest '1'.
 */
const memberOf = ({ userId, fullName, mobile, positionName }: Member, index: number): TeamMember =>
  ({ userId, userName: fullName, mobile, position: positionName, role: index ? '1' : '0' })

/** The company of the account that comes from outside, and one more. */
const maintainers: Team[] = [
  {
    teamName: '安捷消防维保有限公司',
    users: [
      ...accounts.filter(({ isNonKo }) => isNonKo === 'true')
        .map(({ userId, fullName, mobile, positionName }) =>
          ({ userId, userName: fullName, mobile, position: positionName, role: '0' })),
      { userId: '1604000000000000001', userName: '鲁志刚', mobile: '13900000011', position: '维保技工', role: '1' },
      { userId: '1604000000000000002', userName: '覃卫东', mobile: '', position: '维保技工', role: '1' },
    ],
  },
  {
    teamName: '恒安电子（主机与联动控制设备原厂驻场服务组）',
    users: [{ userId: '1604000000000000003', userName: '沈一鸣', mobile: '13900000012', position: '驻场工程师', role: '0' }],
  },
]

/** Who looks after a building; the second one has no maintenance company yet. */
export function teamsOf(buildingId: string): TeamRoster {
  const building = buildingById(buildingId)
  if (!building) return {}
  const teams = childrenOf(building.plazaId).slice(0, 2).map(({ id, name }): Team => {
    const staff = members.filter(({ deptId }) => deptId === id)
    // Only members whose deptId is this very unit count. With none, users is left out instead of
    // being an empty list.
    return staff.length ? { teamName: name, users: staff.map(memberOf) } : { teamName: name }
  })
  return buildings.indexOf(building) === 1 ? { sgList: teams } : { sgList: teams, wbList: maintainers }
}

/** Who runs to the points of a building when they alarm. */
export const runnersOf = (buildingId: string) => membersBelow(buildingById(buildingId)?.plazaId ?? '')
  .filter(({ deptName }) => ['安全管理部', '工程部'].includes(deptName))
/**
 * users may be absent from a Team, hence the fallback to an empty list.
 */
export const workerById = (userId: string) =>
  maintainers.flatMap(({ users }) => users ?? []).find(user => user.userId === userId)
