/*
 * Serves recruitment from the posts through the interview pipeline to résumés and the talent pool.
 * Handlers are registered in four calls under one address, and nearly all read the same
 * applications, talents and posts, so a decision in the pipeline shows in the counts and in the
 * pool at the next request. An application leads to its post by jobId and to its talent by
 * talentId. The only state kept here is the drafts of feedback, which a decision clears. Changes
 * to applications themselves are left to the recruitment module.
 */
import type {
  Candidate, CandidateChange, Decision, FeedbackKey, InterviewStart, NodeFeedback, PostFilter, StageCounts, Talent,
  TalentFilter,
} from '../../src/api/service/recruit.ts'
import type { PageQuery } from '../../src/api/types.ts'
import { defineModules } from '../modules.ts'
import { groupId, membersBelow, plazas, unitsBelow } from '../organisation.ts'
import type { Account } from '../people.ts'
import { isInGroup } from '../groups.ts'
import {
  adjustPost, type Application, applicationBy, applications, applyPostOf, candidateOf, changeCandidate,
  communications, correctOpinion,
  currentOf, decide, isJoined, type NodeRow, nodes, nodesOf, type PostRow, recruitPosts, startInterview, tags,
  talentOf, talents,
} from '../recruitment.ts'
import { certificates, educationsOf, familiesOf, specialities, worksOf } from '../resumes.ts'
import { demand, grant } from '../rights.ts'
import { type Call, refuse, service } from '../service.ts'
import { staffFileBy, staffFiles, workPlaces } from '../staff-files.ts'
import { newId, table } from '../store.ts'
import { safetyCentre } from '../tasks.ts'
import { hoursAgo } from '../time.ts'
import { trainees } from '../trainees.ts'
import { pageReply } from './tasks.ts'

grant([
  'StaffFiles', 'communicateView', 'external_talent_pool_interview', 'external_talent_pool_reserve',
  'external_talent_pool_eliminate',
])
grant(['ExternalTalentPool', 'external_talent_pool_evaluate'], 'manager')

const count = <Row>(rows: Row[], holds: (row: Row) => unknown) => rows.filter(holds).length
/**
 * Makes a condition for count and filter. Without a step any application at the stage will do;
 * at('6', '0') also asks for pendingEmploymentStage 0, whether that is stored as number or text.
 */
const at = (stage: string, step?: string) => ({ interviewStatus, pendingEmploymentStage }: Application) =>
  interviewStatus === stage && (step === undefined || String(pendingEmploymentStage) === step)

// ---- posts -------------------------------------------------------------------------------------------------

/** Who stands where, of those who want one of these posts. */
function countsOf(posts: PostRow[]): StageCounts & Record<'alreadyEmployed' | 'reserve' | 'eliminate', number> {
  // Takes applications of all stages, as the reply spreads them over its fields. One at stage 6
  // with a step outside 0 to 3 appears in none of the step counts.
  const own = applications.filter(({ jobId }) => posts.some(({ id }) => id === jobId))
  return {
    resumeFirstTrial: count(own, at('2')), firstTrial: count(own, at('3')), resumeFinalTrial: count(own, at('4')),
    finalTrial: count(own, at('5')), salaryNegotiation: count(own, at('6', '0')), signature: count(own, at('6', '1')),
    sendOffer: count(own, at('6', '2')), followReport: count(own, at('6', '3')), alreadyEmployed: count(own, isJoined),
    reserve: count(own, ({ interviewStatus }) => ['7', '11'].includes(interviewStatus)), eliminate: count(own, at('8')),
  }
}
/**
 * The same text for each post apart from its name; the points add up to 100.
 */
const reviewCriteria = ({ positionName }: PostRow) =>
  `${positionName}录用标准：
1. 专业基础（40分）：熟悉岗位涉及的设备、制度和安全要求，能独立完成日常巡检与记录。
2. 工作态度（30分）：按时出勤，日志完整，交办事项有回音。
3. 沟通协作（20分）：能与商户、维保单位和同事清楚沟通。
4. 学习成长（10分）：实习期内完成全部培训课程并通过考核。`
const sum = (posts: PostRow[]) => posts.reduce((total, { recruitmentNum }) => total + recruitmentNum, 0)

/** Headquarters and the plazas, with as many posts as have once been approved. */
const establishment = [{ id: safetyCentre, name: '集团总部', parentId: groupId }, ...plazas()].map(({ id, name }, index) =>
  ({ id, name, approved: membersBelow(id).length + 1 + (index % 3), partTimeNum: 1 + (index % 2) }))

service('/api/jpaas-task/task/core/recruit', {
  'POST getStagePendingCount': () =>
    Object.fromEntries(['2', '3', '4', '5', '6'].map(stage => [stage, count(applications, at(stage))])),
  'POST getEstablishmentList': () => establishment.map(({ id, name: unitName, approved, partTimeNum }) => {
    // Staff and applications belong to a unit by way of the departments below it, so both are
    // tested against this one set.
    const departments = new Set(unitsBelow(id).map(unit => unit.id))
    // Staff with dutyStatus 4 no longer fill a post. Those with 3 still do, and are subtracted
    // only in the outlook further down.
    const staff = staffFiles.filter(({ deptId, dutyStatus }) => departments.has(deptId) && dutyStatus !== '4')
    // The post is looked up without a check, so an application reaching this point must name a
    // post that exists.
    const isHere = ({ jobId }: Application) => departments.has(recruitPosts.find(post => post.id === jobId)!.deptId)
    const pending = count(applications, application => at('6')(application) && isHere(application))
    const leaving = count(staff, ({ dutyStatus }) => dutyStatus === '3')
    // Where things will stand once those at stage 6 have come and those leaving have gone: 20
    // staff, 3 pending and 2 leaving make 21.
    const after = staff.length + pending - leaving
    // Helpers are sought among all staff files, since their own department may lie in another
    // unit. They are matched by the start of the department's name, after a closing 广场 is cut from
    // the unit's name; each person counts once, however many matching posts they hold.
    const helpers = count(
      staffFiles, ({ partTimePosts }) => partTimePosts?.some(
        ({ deptName }) => deptName.startsWith(unitName.replace(/广场$/, '')),
      ),
    )
    // The actual number is one above the approved one. With 22 approved, 20 staff and 21 expected,
    // establishmentEmptyNum is 2, actualEmptyNum 3 and actualEmptyAfterNum 2. Math.max keeps an
    // overstaffed unit at 0 vacancies.
    return {
      unitName, establishmentPostNum: approved, establishmentIncumbentsNum: staff.length,
      establishmentEmptyNum: Math.max(0, approved - staff.length), actualNum: approved + 1,
      actualIncumbentsNum: staff.length,
      actualIncumbentsAfterNum: after, actualEmptyNum: Math.max(0, approved + 1 - staff.length),
      actualEmptyAfterNum: Math.max(0, approved + 1 - after), actualPendingNum: pending,
      actualAwaitingTransferNum: leaving,
      partTimeNum, partTimeIncumbentsNum: helpers, partTimeEmptyNum: Math.max(0, partTimeNum - helpers),
    }
  }),
  'POST getPostOverviewList': () => [...new Set(recruitPosts.map(({ unitName }) => unitName!))].map(unitName => {
    const own = recruitPosts.filter(post => post.unitName === unitName)
    // Only open posts make up postNum and recruitmentNum, while the candidate counts take in all
    // posts of the unit, so people who joined through a finished post still show.
    const open = own.filter(({ status }) => status === '3')
    // There is a first post for each unit, because the unit names were drawn from the posts
    // themselves.
    return {
      id: own[0]!.unitId, unitName, postNum: open.length, recruitmentNum: sum(open), ...countsOf(own),
      finishRecruit: count(own, ({ status }) => status === '5'),
      stopRecruit: count(own, ({ status }) => status === '6'),
    }
  }),
  'POST getRecruitPost'({ body }) {
    const post = recruitPosts.find(({ id }) => id === body.id)
    // The criteria are added to a copy, which keeps them out of the stored post. An unknown id
    // gives undefined.
    return post && { ...post, reviewCriteria: reviewCriteria(post) }
  },
  'POST getPostDetailPage'({ body }: Call<PageQuery<Partial<PostFilter>>>) {
    const { positionName = '', urgencyLevel, recruitingPersonnelName, status } = body.params
    // Name and recruiter match on a part of the text, urgency and status only as a whole. A
    // condition that is not given lets each post pass.
    const found = recruitPosts.filter(post =>
      post.positionName.includes(positionName) && (!urgencyLevel || post.urgencyLevel === urgencyLevel)
        && (!recruitingPersonnelName || post.recruitingPersonnelName!.includes(recruitingPersonnelName))
        && (!status || post.status === status))
    // The counts are worked out for all posts found, before the page is cut from them.
    return pageReply(found.map(post => ({ ...post, ...countsOf([post]) })), body)
  },
})

// ---- the pipeline ------------------------------------------------------------------------------------------

const candidates = (user: Account, holds: (application: Application) => boolean): Candidate[] =>
  applications.filter(holds).map(application => candidateOf(application, user))

/** What has been typed and put by, for each user and candidate. */
const drafts = table<FeedbackKey & { userId: string; feedbackContent: string }>(() => [])
/**
 * All four parts must agree. An id missing on both sides also agrees, so the key must be sent in
 * the same shape when saving and when reading.
 */
const draftOf = ({ userId }: Account, { etpId, interviewId, nodeId }: FeedbackKey) => drafts.find(draft =>
  draft.userId === userId && draft.etpId === etpId && draft.interviewId === interviewId && draft.nodeId === nodeId)

service('/api/jpaas-task/task/core/recruit', {
  'POST getInterviewPage': ({ user, body }: Call<PageQuery<{ interviewStatus: string }>>) =>
    pageReply(candidates(user, at(body.params.interviewStatus)), body),
  'POST getPendingEmploymentPage'({ user, body }: Call<PageQuery<{ pendingEmploymentStage: string }>>) {
    // A step left blank becomes undefined, which at takes as all steps of stage 6.
    const { pendingEmploymentStage: step } = body.params
    // summaryMap counts over all applications and ignores the chosen step, so the numbers on the
    // other steps stay put while one is open.
    return {
      ...pageReply(candidates(user, at('6', step || undefined)), body),
      summaryMap: Object.fromEntries(['0', '1', '2', '3', '4'].map(one => [one, count(applications, at('6', one))])),
    }
  },
  'POST getWorkPlaceList': () => workPlaces,
  'POST updateWorkPlace': ({ user, body }: Call<CandidateChange>) => void changeCandidate(user, body),
  'POST updateInterviewInfo': ({ user, body }: Call<CandidateChange>) => void changeCandidate(user, body),
  'POST operateApplyPost'({ user, body }: Call<Decision>) {
    // Asked before decide runs, since isNewVerdict judges by the status the application has before
    // the decision. The ten characters are demanded of members of this group only; 9 are refused
    // and 10 pass.
    if (isInGroup(user, 'RWXT_HXBZCY') && body.eval.length < 10 && isNewVerdict(body)) throw refuse('请至少输入10字评价！')
    decide(user, body)
    const { id, talentId } = applicationBy(body.applyPostId)
    // What was put by has been said now.
    const isSaid = ({ userId, etpId, interviewId }: typeof drafts[number]) =>
      userId === user.userId && [id, talentId].includes(etpId || interviewId)
    // Empties and refills the same array, because drafts is a constant that draftOf reads too. The
    // filter has finished before splice begins, so nothing is lost. Only this user's drafts go,
    // and a draft counts as theirs for this candidate if its etpId, or else its interviewId, is
    // the application's id or the talent's.
    drafts.splice(0, drafts.length, ...drafts.filter(draft => !isSaid(draft)))
    return true
  },
  'POST getFeedbackList'({ body }: Call<Omit<FeedbackKey, 'etpId'>>) {
    const own = nodesOf(applicationBy(body.interviewId).applyPostId)
    const ofStage = own.filter(({ nodeId }) => nodeId === body.nodeId)
    // For nodes 2 to 6 only feedback of that node is shown; any other nodeId gets the feedback of
    // the whole application.
    const shown = ['2', '3', '4', '5', '6'].includes(body.nodeId) ? ofStage : own
    return shown.flatMap(({ nodeFeedbackList }) => nodeFeedbackList)
  },
  'POST saveFeedbackCache'({ user, body }: Call<FeedbackKey & { feedbackContent: string }>) {
    const draft = draftOf(user, body)
    // Overwrites the draft already kept under the same key, so there is one for each user,
    // candidate and node, and the latest text wins.
    if (draft) Object.assign(draft, body)
    else drafts.push({ ...body, userId: user.userId })
  },
  'POST getFeedbackCache': ({ user, body }: Call<FeedbackKey>) => draftOf(user, body),
})
/** What the pool decides by a question alone, and what is sent back, needs no comment. */
function isNewVerdict({ operate, applyPostId }: Decision) {
  const { interviewStatus } = applicationBy(applyPostId)
  // False for operate 2 and for applications at status 7 or 11, whatever the operation; the length
  // of the comment is then not looked at.
  return operate !== '2' && !['7', '11'].includes(interviewStatus)
}

// ---- a résumé and what is noted on it ----------------------------------------------------------------------

type OfResume = Call<{ params: { refId: string } }>
/** A staff file or a trainee's archive goes by its own id, and by that of the talent it has grown from. */
const talentBehind = (id: string) => staffFileBy(id)?.refId || trainees.find(trainee => trainee.id === id)?.refId
/**
 * Gives one or two ids: a talent's own id stands alone, while that of a staff file or trainee
 * brings the talent's along. Tags given before someone was hired therefore still show on the later
 * file.
 */
const idsOf = (id: string) => [id, talentBehind(id)].filter(one => one)
/**
 * Education, family and work history are looked up by the talent's id, so the résumé stays the
 * same before and after hiring.
 */
const rootOf = (id: string) => talentBehind(id) || id
/**
 * Takes applyPostId off a copy of each node; the stored nodes keep it, as listInterviewsByTalent
 * needs it to find them.
 */
const interviewsOf = (own: NodeRow[]) => own.map(({ applyPostId: _, ...node }) => node)

service('/api/jpaas-task/task/core/recruit', {
  'POST getTalentPoolDetail'({ body }) {
    const talent = talents.find(({ id }) => id === body.id)
    return talent && talentOf(talent)
  },
  'POST listApplyPosts': ({ body }: OfResume) =>
    applications.filter(({ talentId }) => talentId === body.params.refId).map(applyPostOf),
  'POST listTalentDepts': ({ body }: Call<{ params: { talentId: string } }>) =>
    applications.filter(({ talentId }) => talentId === body.params.talentId).map(applyPostOf),
  'POST listCertificates': () => certificates,
  'POST listEducations': ({ body }: OfResume) => educationsOf(rootOf(body.params.refId)),
  'POST listFamilies': ({ body }: OfResume) => familiesOf(rootOf(body.params.refId)),
  'POST listWorkHistories': ({ body }: OfResume) => worksOf(rootOf(body.params.refId)),
  'POST listEvaluationTags': ({ body }: OfResume) =>
    tags.filter(({ refId }) => idsOf(body.params.refId).includes(refId)),
  'POST getArrivalDelay'({ body }) {
    const application = currentOf(String(body.id))
    // Without a reported delay, or without a current application, the answer is null.
    if (!application?.delayReportTime) return null
    const { id, plannedRegistrationDate, delayReportTime } = application
    return {
      id, plannedRegistrationDate, delayReportTime, updateByName: '周明远', delayReportReason: '原单位交接尚未完成，申请顺延报到。',
    }
  },
  'POST listInterviewsByApplyPost': ({ body }: Call<{ applyPostId: string }>) =>
    interviewsOf(nodesOf(body.applyPostId)),
  'POST listInterviewsByTalent'({ body }: Call<{ params: { talentId: string } }>) {
    const own = applications.filter(({ talentId }) => talentId === body.params.talentId)
    // Gathers the nodes of all applications the talent has made, in the order in which nodes are
    // stored rather than grouped by application.
    return interviewsOf(nodes.filter(node => own.some(({ applyPostId }) => applyPostId === node.applyPostId)))
  },
  'POST updateFeedback': ({ user, body }: Call<NodeFeedback>) => correctOpinion(
    user, body.id, body.feedbackContent ?? '',
  ),
  'POST addEvaluationTag'({ user, body }: Call<{ refId: string; label: string }>) {
    // The right is asked for ahead of the write. New tags go to the front, so they are listed
    // before older ones.
    demand(user, 'external_talent_pool_evaluate')
    tags.unshift(
      { id: newId(), refId: body.refId, label: body.label, createByName: user.fullName, updateTime: hoursAgo() },
    )
  },
  'POST listCommunications': ({ body }: Call<{ refId: string }>) =>
    communications.filter(({ refId }) => refId === body.refId),
  'POST adjustTalentPost'({ user, body }: Call<{ jobId: string; userIds: string }>) {
    demand(user, 'ExternalTalentPool')
    // The ids arrive as one text joined by commas, and each talent is moved to the same post in
    // turn. There is no step back for those already moved if a later one fails.
    body.userIds.split(',').forEach(id => adjustPost(id, body.jobId))
  },
})

// ---- the pool ----------------------------------------------------------------------------------------------

const pool = () => talents.filter(({ id }) => !isJoined(currentOf(id)!)).map(talentOf)
/**
 * Status 14 is a collective one for stages 2 to 5: a talent at 3 is found under 14 and under 3.
 * Without a status everyone passes.
 */
const isAt = (status: string) => ({ interviewStatus = '' }: Talent) =>
  (status === '14' ? ['2', '3', '4', '5'].includes(interviewStatus) : !status || interviewStatus === status)
/**
 * Both ends are included, so 30 to 40 admits 30 and 40. The bounds come as text and are turned
 * into numbers, since as text 9 would rank above 10. A talent without the value passes while no
 * bound is set, and fails as soon as one is, because NaN compares as false.
 */
const isBetween = (value: number | undefined, from?: string, to?: string) =>
  (!from || Number(value) >= Number(from)) && (!to || Number(value) <= Number(to))

service('/api/jpaas-task/task/core/recruit', {
  'POST queryTalentPoolList'({ user, body }: Call<PageQuery<TalentFilter & { interviewStatus: string }>>) {
    demand(user, 'ExternalTalentPool')
    const { params } = body
    const texts = ['userName', 'positionName', 'school', 'certificate'] as const
    // These fields must match as a whole, unlike the texts above, where a part is enough. String
    // lets numbers and booleans be compared with the text that was sent.
    const codes = ['positionType', 'highestEducationLevel', 'specialities', 'isCloseContact'] as const
    // dept is a path of ids joined by commas, and only the last one, the unit actually chosen,
    // decides. Without dept this stays falsy and the condition on departments is skipped.
    const departments = params.dept && new Set(unitsBelow(params.dept.split(',').at(-1)!).map(({ id }) => id))
    // All conditions must hold together. The department is that of the post in the talent's
    // current application, so that post has to exist whenever a department is chosen.
    const found = pool().filter(isAt(params.interviewStatus)).filter(talent =>
      texts.every(key => String(talent[key] ?? '').includes(params[key] ?? ''))
        && codes.every(key => !params[key] || String(talent[key]) === params[key])
        && isBetween(talent.age, params.startAge, params.endAge) && isBetween(
          talent.height, params.startHeight, params.endHeight,
        )
        && isBetween(talent.weight, params.startWeight, params.endWeight)
        && (!departments || departments.has(recruitPosts.find(({ id }) => id === currentOf(talent.id)!.jobId)!.deptId)))
    return pageReply(found, body)
  },
  'POST queryTalentPoolTotal'() {
    const all = pool()
    // Uses the same test as the list, so each total matches what the list finds without further
    // conditions. The parts need not add up to allTotal, as a status such as 12 is counted there
    // alone.
    const total = (status: string) => count(all, isAt(status))
    return {
      keyReservedTalent: total('11'), reserveTotal: total('7'), awaitingOnboardTotal: total('6'),
      interview: total('14'),
      resumeScreeningTotal: total('1'), eliminatedTotal: total('8'), allTotal: all.length,
    }
  },
  'POST querySpecialitiesList': () => specialities.map(value => ({ value })),
  'POST saveInitInterView': ({ user, body }: Call<InterviewStart>) => void startInterview(user, body),
})

const folder = '/pages/subsystem/bms-task/process-matters'
defineModules('task', [
  ['人力管理', '编制、招聘与员工档案', 'bms-task/module11', `${folder}/recruit-manage/index`],
  ['招聘统计', '完成率、面试与人才池', 'bms-task/module12', `${folder}/home-board/index`],
])
