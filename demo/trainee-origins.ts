/*
 * Gives trainees a past in the recruitment, then reads figures and contracts back. On seeding, a
 * trainee still without a `refId` is tied to a post, a talent, an application and its interviews,
 * which are linked by `refId`, `jobId` and `applyPostId`. `recruitmentOf` counts trainees and
 * applications by that same `jobId`, so its figures for seeded trainees depend on the seeding
 * having run. `traineeContracts` derives its result from the trainee rows and stores nothing.
 */
import dayjs from 'dayjs'
import type { DeptRecruitment } from '../src/api/service/intern.ts'
import type { Contract } from '../src/api/service/recruit.ts'
import { unitAbove, unitById } from './organisation.ts'
import { accounts } from './people.ts'
import { fileRefs } from './pictures.ts'
import {
  type Application, applications, interviewsFor, nodes, type PostRow, recruitPosts, talents,
} from './recruitment.ts'
import { detailsOf } from './resumes.ts'
import { workPlaces } from './staff-files.ts'
import { newId, seeding } from './store.ts'
import { hoursAgo } from './time.ts'
import { arrived, positions, traineeKindIn, type TraineeRow, trainees } from './trainees.ts'

/** Trainees came as candidates, for posts of the recruitment, and brought their résumés along. */

const placeOf = (key?: string) => workPlaces.find(({ workPlaceKey }) => workPlaceKey === key)!.workPlace
/** Those who hold a post, or have held it. */
const holdersOf = ({ deptId, positionName, location }: PostRow) => trainees.filter(trainee =>
  trainee.dept === deptId && trainee.positionName === positionName && placeOf(trainee.workPlace) === location)

/**
 * Department, position name and place come from the trainee's own row, so `holdersOf` matches the
 * new post to him; `remember` relies on this when it searches again. Position type '3' lets
 * `traineeKindIn` recognise an intern's post, while a consultant's is recognised by its position
 * name.
 */
function postFor({ dept: deptId = '', deptName, positionName = '', userType, workPlace }: TraineeRow): PostRow {
  const { userId, fullName } = accounts[0]!
  const post: PostRow = {
    id: newId(), positionName, deptId, deptName, unitId: unitById(deptId)!.parentId,
    unitName: unitAbove(deptId, 1)?.name ?? '集团总部', positionType: userType === '3' ? '3' : '1', recruitmentNum: 0,
    monthlyNum: 1, recruitmentTypeName: userType === '3' ? '校园招聘' : '社会招聘', location: placeOf(workPlace),
    urgencyLevel: '1', publiashedTime: hoursAgo(24 * 150), recruitmentEndTime: '', commencementDate: '',
    recruitingPersonnel: userId, recruitingPersonnelName: fullName, status: '3', lightStatus: 2,
  }
  // Holders can only be counted once the post exists, hence the 0 above. They include those who
  // have left: two holders, one of them gone, give 3 wanted and 1 active, so 2 are waited for if
  // no application is pending.
  return { ...post, recruitmentNum: holdersOf(post).length + 1 }
}

/** Their candidates stand behind all others: these have long arrived. */
function remember(trainee: TraineeRow, at: number) {
  const isSought = (post: PostRow) => holdersOf(post).includes(trainee)
  // Trainees with the same department, position and place share one post. `includes` compares row
  // objects, not ids.
  if (!recruitPosts.some(isSought)) recruitPosts.push(postFor(trainee))
  const { id: jobId } = recruitPosts.find(isSought)!
  const { userName, entryTime = '' } = trainee
  const refId = newId()
  // The row is changed in place, so the table and `holdersOf` keep the same object. The
  // application below reads `applyPostId` from it.
  Object.assign(trainee, arrived(trainee, at, { refId, jobId, applyPostId: newId() }))
  talents.push({
    ...detailsOf(refId), id: refId, refId, userName, isCloseContact: 0, currentSalary: '', expectSalary: '',
    suggestedPosition: '', createByName: accounts[0]!.fullName, updateByName: accounts[0]!.fullName,
    createTime: `${entryTime} 09:00:00`,
  })
  const application: Application = {
    id: newId(), applyPostId: trainee.applyPostId!, talentId: refId, jobId, interviewStatus: '12', currentStage: '6',
    joinedOn: entryTime,
  }
  applications.push(application)
  // Someone who came 46 days ago gives 46 + 10 = 56.
  nodes.push(...interviewsFor(application, dayjs().diff(entryTime, 'day') + 10))
}
// A row with a `refId` already has its candidacy and is passed over.
seeding(() => trainees.forEach((trainee, at) => trainee.refId || remember(trainee, at)))

/** Each department's posts for interns or for consultants: how many it wants, has, and waits for. */
export function recruitmentOf(kind: string): DeptRecruitment[] {
  const posts = recruitPosts.filter(post => traineeKindIn(post) === kind && post.status === '3')
  return [...new Set(posts.map(({ deptId }) => deptId))].map(dept => {
    const own = posts.filter(({ deptId }) => deptId === dept)
    const totals = own.map(post => ({
      location: post.location, position: positions.find(({ value }) => value === post.positionName)?.code ?? '',
      positionName: post.positionName, totalNum: post.recruitmentNum,
      activeNum: trainees.filter(({ jobId, dutyStatus }) => jobId === post.id && dutyStatus === '1').length,
      actualPendingNum: applications
        .filter(({ jobId, interviewStatus }) => jobId === post.id && interviewStatus === '6').length,
    }))
    const sum = (of: (post: (typeof totals)[number]) => number) => totals.reduce((all, post) => all + of(post), 0)
    // Waiting places are floored at 0 for each post before summing, so an overfilled post cannot
    // hide a gap in another.
    return {
      dept, deptName: own[0]!.deptName ?? '', totalNum: sum(({ totalNum }) => totalNum),
      waitNum: sum(({ totalNum, activeNum, actualPendingNum }) => Math.max(0, totalNum - activeNum - actualPendingNum)),
      positionRecruitmentTotals: totals,
    }
  })
}

/**
 * Interns' rows carry no `expirationUnit` and so fall to months, as 6 with '个月'.
 */
export const traineeContracts = (userNo: string): Contract[] => trainees
  .filter(({ middlePlatformNo, dutyStatus }) => middlePlatformNo === userNo && dutyStatus !== '5')
  .map(({ id, entryTime, expirationTime, expirationNum, expirationUnit, userType }) => ({
    id: `${id}-1`, subject: '801', effectiveDate: entryTime, contractEndDate: expirationTime, indefiniteTerm: 0,
    expirationNum, expirationUnit: expirationUnit === 2 ? '年' : '个月',
    contractAttachment: fileRefs('document', userType === '3' ? '实习协议.pdf' : '劳务合同.pdf'),
  }))
