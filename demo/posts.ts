import type { Job, UserPosition } from '../src/api/service/position.ts'
import { memberById, members, pathOf, type Unit, unitById } from './organisation.ts'
import { newId, table } from './store.ts'

/** Who holds a job in a department, and what his post is called. */
export interface HeldPost {
  id: string
  userId: string
  deptId: string
  jobId: string
  positionName: string
  sn: number
  hasLeft?: boolean
  /** Its job and name are the headquarters' to change. */
  isFixed?: boolean
}

const jobNames = ['经理', '主管', '专员', '值班员']
/** A department without jobs: nobody can be added there. */
export const joblessDepartment = '1602000000000000014'
export const jobsOf = (deptId: string): Job[] => {
  if (unitById(deptId)?.level !== 0 || deptId === joblessDepartment) return []
  return jobNames.map((jobName, at) => ({
    id: `${deptId}-${at + 1}`, jobName, keyIs: at < 2 ? '1' : '0', keyIsName: at < 2 ? '是' : '否',
  }))
}

export const heldPosts = table<HeldPost>(() => members.filter(({ deptId }) => deptId)
  .map(({ userId, deptId, positionName }, at): HeldPost => {
    const job = jobNames.findIndex(name => positionName.endsWith(name))
    return {
      id: newId(), userId, deptId, jobId: `${deptId}-${job + 1 || 1}`, positionName, sn: at % 10, hasLeft: at % 11 === 9,
      isFixed: at === 2,
    }
  }))

const levelKeys: Record<Unit['level'], string> = { 4: 'group', 3: 'region', 2: 'city', 1: 'org', 0: 'dept' }
/** With the id and name of every level above it. */
export function entryOf({ id, userId, deptId, positionName, hasLeft }: HeldPost): UserPosition {
  const path = pathOf(unitById(deptId)!)
  const levels = path.flatMap(unit => {
    const key = levelKeys[unit.level]
    return [[key, unit.id], [`${key}Name`, unit.name]]
  })
  const { id: org, name: orgName } = path.at(-2)!
  const { fullName: userName, userNo } = memberById(userId)!
  return {
    ...Object.fromEntries(levels) as Record<string, string>, org, orgName, id, userName, userNo, positionName,
    position: id, status: hasLeft ? '3' : '2', fullPath: [...path.map(({ name }) => name), positionName].join('-'),
  }
}
