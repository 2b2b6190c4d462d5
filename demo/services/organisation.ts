/*
 * Serves the organisation tree and its members in the shapes that different callers expect. The
 * units and members themselves come from the organisation module; here they are searched, filtered
 * and turned into groups, organisations or projects. The first service speaks of groups and users,
 * the second of organisations by level, plazas and their projects. Nothing is changed by any
 * request.
 */
import {
  childrenOf, groupId, type Member, members, memberById, membersBelow, pathOf, plazas, type Unit, unitAbove, unitById,
  units,
} from '../organisation.ts'
import { type Call, service } from '../service.ts'

/**
 * A leaf here is a unit without children, whatever its level, whereas orgOf goes by the level.
 */
const groupOf = (unit: Unit) => ({
  groupId: unit.id, name: unit.name, isLeaf: childrenOf(unit.id).length ? 0 : 1,
  fullPath: pathOf(unit).map(({ name }) => name).join('/'),
})
/**
 * Level 1 is the plaza: it alone gets a project id and counts as a leaf. Other levels get an empty
 * project id.
 */
function orgOf({ id, name, level, parentId }: Unit) {
  // Level 3 is the region and level 2 the city. Where no such unit is found, the id and name stay
  // undefined.
  const region = unitAbove(id, 3)
  const city = unitAbove(id, 2)
  return {
    orgId: id, pkId: id, shortName: name, projectId: level === 1 ? `PG_${id}` : '', level, parentId,
    isLeaf: level === 1 ? 1 : 0,
    regionId: region?.id, regionName: region?.name, cityId: city?.id, cityName: city?.name,
  }
}
/**
 * Both spellings of the key carry the same value. The PG_ form must match the one in orgOf,
 * because projects are looked up by it.
 */
const projectOf = ({ id, name }: Unit) => ({ projcetId: `PG_${id}`, projectId: `PG_${id}`, pkId: id, name })
/**
 * Units of level 0 are left out of the organisation lists, though the group requests still show
 * them.
 */
const organisations = () => units.filter(({ level }) => level > 0)
/**
 * A unit does not count as below itself, so asking for a level under a parent never returns the
 * parent.
 */
const isBelow = (unit: Unit, id: string) => unit.id !== id && pathOf(unit).some(above => above.id === id)
/**
 * Drops ids that were not found and keeps the order of the rest, so a list of ids can give back a
 * shorter list.
 */
const known = <T>(found: (T | undefined)[]) => found.filter(one => one !== undefined)

/**
 * Membership is a test on the member, not a stored list, so a change of department or unit takes
 * effect at once. The type decides which list a group appears in.
 */
const commonGroups: { id: string; type: string; userGroupName: string; includes: (member: Member) => boolean }[] = [
  { id: 'safety', type: '1', userGroupName: '安全管理人员', includes: ({ deptName }) => deptName === '安全管理部' },
  { id: 'engineers', type: '1', userGroupName: '工程人员', includes: ({ deptName }) => deptName === '工程部' },
  { id: 'plaza', type: '2', userGroupName: '我的同事', includes: ({ unitId }) => unitId === '1601000000000000101' },
]

// Searching users matches part of the name, mobile or number, within one unit when setOrgId is
// given. An unknown common group has no members instead of failing.
service('/api/api-user/user/org', {
  'POST osGroup/getGroupListByDimId': () => ({ data: childrenOf(groupId).map(groupOf) }),
  'GET osGroup/getByParentId': ({ query }) => childrenOf(query.parentId!).map(groupOf),
  'POST osUser/getAllUserByGroupId': ({ body }: Call<{ params: { groupId: string } }>) =>
    ({ data: members.filter(({ deptId }) => deptId === body.params.groupId) }),
  'POST osUser/getUser': ({ body: { val, setOrgId } }: Call<{ val: string; setOrgId: string }>) =>
    (setOrgId ? membersBelow(setOrgId) : members)
      .filter(({ fullName, mobile, userNo }) => `${fullName} ${mobile} ${userNo}`.includes(val)),
  'POST osGroup/getGroup': ({ body: { val, setOrgId } }: Call<{ val: string; setOrgId: string }>) =>
    units.filter(unit => unit.name.includes(val) && (!setOrgId || pathOf(unit).some(({ id }) => id === setOrgId)))
      .map(groupOf),
  'POST osUser/getUsersByIdlist': ({ body }: Call<string[]>) => known(body.map(memberById)),
  'POST osGroup/getGroupByIdList': ({ body }: Call<string[]>) => known(body.map(unitById)).map(groupOf),
  'POST osCommonUserGroup/getList': ({ body }: Call<{ type: string }>) =>
    commonGroups.filter(({ type }) => type === body.type),
  'POST osUser/getAllUserByCommonGroupId': ({ body }: Call<{ params: { groupId: string } }>) =>
    ({ data: members.filter(commonGroups.find(({ id }) => id === body.params.groupId)?.includes ?? (() => false)) }),
})

// When members are returned with their organisation, the organisation's fields are spread last and
// win over fields of the same name. The city falls back to the member's own unit if there is none
// above it.
service('/api/api-base-data/baseData', {
  // With a level all units of that level below the parent, without one its children.
  'GET core/user/orgManage/getOrgByLevel': ({ query: { level, parentId } }) =>
    organisations()
      .filter(
        unit =>
          (!level || unit.level === Number(level))
            && (!parentId || (level ? isBelow(unit, parentId) : unit.parentId === parentId)),
      )
      .map(orgOf),
  'GET core/user/orgManage/getOrgByLevelName': ({ query: { level, name } }) =>
    organisations()
      .filter(unit => (!level || unit.level === Number(level)) && unit.name.includes(name ?? '')).map(orgOf),
  'GET core/user/orgManage/getOrgManageInfoById': ({ query }) =>
    unitById(query.orgId!) && orgOf(unitById(query.orgId!)!),
  'POST core/user/orgManage/getOrgIdByCurrentUser': ({ user }) => user.unitId,
  'POST core/user/orgManage/getOrgManageByUser': ({ body }: Call<string[]>) =>
    known(body.map(memberById)).map(({ unitId, ...member }) => ({
      ...member, ...orgOf(unitById(unitId)!), city: unitAbove(unitId, 2)?.id ?? unitId,
    })),
  'POST core/dwdOrg/getByIdList': ({ body }: Call<string[]>) => known(body.map(unitById)).map(orgOf),
  'POST space/info/getProjectListByIds': ({ body }: Call<string[]>) =>
    plazas().map(projectOf).filter(({ projectId }) => body.includes(projectId)),
  'POST space/info/getProjectList': ({ body }: Call<{ name: string }>) =>
    plazas().map(projectOf).filter(({ name }) => name.includes(body.name)),
  'POST core/dwdUser/getUserList': ({ body: { orgId, fullName } }: Call<{ orgId?: string; fullName?: string }>) =>
    (orgId ? membersBelow(orgId) : members).filter(member => !fullName || member.fullName.includes(fullName)),
  'POST core/dwdUser/getUserByIdList': ({ body }: Call<string[]>) => known(body.map(memberById)),
})
