/*
 * Serves the organisation tree and keeps the posts that members hold in its departments. Reads
 * walk from unit to unit down to a department, where the entries of heldPosts take over. Saving
 * and deleting change heldPosts in place, after demand has checked the right and demandUnit the
 * department.
 */
import type { OrgLevel, PositionForm, Post } from '../../src/api/service/position.ts'
import { childrenOf, groupId, memberById, unitById, unitsBelow, unitsOf } from '../organisation.ts'
import type { Account } from '../people.ts'
import { entryOf, type HeldPost, heldPosts, jobsOf } from '../posts.ts'
import { demand, grant } from '../rights.ts'
import { type Call, refuse, service } from '../service.ts'
import { newId } from '../store.ts'

/**
 * Accepts a department anywhere below one of the user's units and refuses all others by throwing,
 * so callers need no result.
 */
function demandUnit(user: Account, deptId: string) {
  if (!unitsOf(user).flatMap(({ id }) => unitsBelow(id)).some(({ id }) => id === deptId))
    throw refuse('您只能调整本单位的岗位人员')
}
/**
 * Returns the element of heldPosts itself, not a copy. Saving and deleting rely on that.
 */
const found = (id = '') => {
  const post = heldPosts.find(one => one.id === id)
  if (!post) throw refuse('该岗位人员已不存在')
  return post
}
/**
 * The form sends its choices as JSON text, so '{"value":"7"}' gives '7'. A missing value gives an
 * empty string.
 */
const valueIn = (text: string) => (JSON.parse(text) as { value?: string }).value ?? ''

service('/api/api-base-data/baseData/core/user', {
  'GET orgManage/getTreeByParentId'({ query }): OrgLevel {
    const unit = unitById(query.parentId || groupId)
    if (!unit) return {}
    // Units above level 0 answer with their children, the others with their posts. The sort works
    // on the filtered copy and leaves heldPosts in its order.
    if (unit.level > 0) return { org: childrenOf(unit.id).map(({ id, name }) => ({ id, name })), user: null }
    return {
      org: null, user: heldPosts.filter(({ deptId }) => deptId === unit.id).sort((one, other) => one.sn - other.sn)
        .map(entryOf),
    }
  },
  // After a search no department is named: saving and deleting judge that of the post.
  'GET position/canOperate': ({ user, query }) => void (query.dept && demandUnit(user, query.dept)),
  'GET position/getByIds': ({ query }): Post[] => (query.ids ?? '').split(',').map(id => {
    const { userId, deptId, jobId, positionName, sn } = found(id)
    const { fullName: userName, userNo } = memberById(userId)!
    const job = jobsOf(deptId).find(one => one.id === jobId)
    return {
      job: jobId, jobName: job?.jobName, keyIs: job?.keyIs, keyIsName: job?.keyIsName, user: userId, userName, userNo,
      positionName, sn,
    }
  }),
  'POST userPosition/searchUserPositionByKey': ({ body }: Call<{ key: string }>) =>
    heldPosts.map(entryOf).filter(({ userName, userNo }) => `${userName} ${userNo}`.includes(body.key)),
  'POST userPosition/queryUserPositionByUserId'({ user, body }: Call<{ positionId: string }>) {
    const post = body.positionId ? found(body.positionId) : undefined
    return { orgId: post ? unitById(post.deptId)!.parentId : user.unitId, isEdit: post?.isFixed ? '0' : '1' }
  },
  'POST job/queryJob': ({ body }: Call<{ deptId: string }>) => jobsOf(body.deptId),
  'POST position/savePosition'({ user, body }: Call<PositionForm>) {
    const { ID_: id, POSITION_NAME_: positionName, SN: sn } = body
    const former = id ? found(id) : undefined
    demand(user, former ? 'editUserPosition' : 'addUserPosition')
    // An existing post keeps its department whatever the form says, so the right is judged where
    // the post really is.
    const deptId = former?.deptId ?? valueIn(body.DEPT)
    demandUnit(user, deptId)
    const post: HeldPost = {
      ...former, id: former?.id ?? newId(), userId: valueIn(body.USER_), deptId, jobId: valueIn(body.JOB), positionName,
      sn: Number(sn),
    }
    // For a new post the first comparison is already true, so former is not read after it. An
    // unchanged job is not checked again, which lets a fixed post still change its holder or its
    // sn.
    const isMoved = post.jobId !== former?.jobId || positionName !== former.positionName
    if (former?.isFixed && isMoved) throw refuse('该岗位的职务和名称不可编辑')
    if (isMoved && !jobsOf(deptId).some(job => job.id === post.jobId)) throw refuse('该部门没有这个职务')
    if (!memberById(post.userId)) throw refuse('请选择人员')
    // Comes after every check, so a refused form leaves the post as it was.
    if (former) Object.assign(former, post)
    else heldPosts.push(post)
  },
  'POST position/delPosition'({ user, body }: Call<{ ID_: string }>) {
    demand(user, 'delUserPosition')
    const post = found(body.ID_)
    demandUnit(user, post.deptId)
    heldPosts.splice(heldPosts.indexOf(post), 1)
  },
})
grant(['addUserPosition', 'editUserPosition', 'delUserPosition'], 'manager')
