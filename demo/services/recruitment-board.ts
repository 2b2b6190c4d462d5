/*
 * Works out the figures of the recruitment dashboard from posts, applications and talents, anew on
 * each request. Most rates follow one path: choose posts, gather the applications for them, count
 * those who joined or are about to, and divide by the target. Monthly figures count from a day set
 * in metrics rather than from the first of the calendar month. Nothing here changes the
 * recruitment data.
 */
import dayjs from 'dayjs'
import type { Completion, PostKind } from '../../src/api/service/recruit-board.ts'
import type { PageQuery } from '../../src/api/types.ts'
import { accounts } from '../people.ts'
import {
  type Application, applications, communications, currentOf, isJoined, recruitPosts, talentOf, talents,
} from '../recruitment.ts'
import { type Call, service } from '../service.ts'
import { pageReply } from './tasks.ts'

/**
 * The first two are days of the month: a period runs from the 26th to the 25th of the next month.
 * The two must stay adjacent, because monthBegan tests one and sets the other.
 */
const metrics = { starDays: 26, endDays: 25, fullTimeNum: 10, internNum: 6, internConversion: 2 }
/** The first day of the month in which recruitment is counted. */
const monthBegan = () => {
  const today = dayjs()
  // On 25 March the period is still the one begun on 26 February; on 26 March a new one begins
  // that same day. Going back a month happens only up to the 25th, a day that every month has.
  const month = today.date() > metrics.endDays ? today : today.subtract(1, 'month')
  return month.date(metrics.starDays).format('YYYY-MM-DD')
}

type Post = (typeof recruitPosts)[number]
/**
 * Without a positionType all posts are taken, whatever their status.
 */
const postsOf = ({ positionType }: PostKind) => recruitPosts.filter(
  post => !positionType || post.positionType === positionType,
)
const applicationsFor = (posts: Post[]) => applications.filter(({ jobId }) => posts.some(({ id }) => id === jobId))
const count = <Row>(rows: Row[], holds: (row: Row) => unknown) => rows.filter(holds).length
const waits = ({ interviewStatus }: Application) => interviewStatus === '6'
/**
 * A target of zero gives 0% instead of a division by zero. Nothing caps the result, so 6 of 4
 * reads 150%.
 */
const percent = (part: number, whole: number) => `${whole ? Math.round((part / whole) * 100) : 0}%`

/**
 * Days are compared as text, which works because both are written as YYYY-MM-DD. isJoined has to
 * come first, since joinedOn is only expected on those who have joined.
 */
const hasJoinedSince = (day: string) => (application: Application) =>
  isJoined(application) && application.joinedOn! >= day
function completion(posts: Post[], totalTarget: number, from = ''): Completion {
  const own = applicationsFor(posts)
  const hired = count(own, hasJoinedSince(from))
  const toBeHired = count(own, waits)
  // With a target of 10, 4 hired and 3 waiting, hiring is 3 and the rate 40%. With 8 hired and 5
  // waiting hiring stays at 0 rather than -3. Those waiting do not raise the rate.
  return {
    totalTarget, hired, toBeHired, hiring: Math.max(0, totalTarget - hired - toBeHired),
    delayedNum: count(own, application => waits(application) && application.delayReportTime),
    completionRate: percent(hired, totalTarget),
  }
}
const sum = (posts: Post[], key: 'recruitmentNum' | 'monthlyNum') => posts.reduce((total, post) => total + post[key], 0)
const withStatus = (status: string) => count(recruitPosts, post => post.status === status)
const isOpen = ({ status }: Post) => status === '3'

service('/api/jpaas-task/task/core', {
  'POST dashboard/totalRate'({ body }: Call<PostKind>) {
    const posts = postsOf(body)
    return completion(posts, sum(posts, 'recruitmentNum'))
  },
  'POST dashboard/monthlyRate'({ body }: Call<PostKind>) {
    const posts = postsOf(body)
    return completion(posts, sum(posts, 'monthlyNum'), monthBegan())
  },
  'POST dashboard/recruiterCompletionRate': () => accounts.slice(0, 3).map(({ fullName: userName }) => {
    // The field holds several names joined by commas. Splitting it matches whole names only, and a
    // post shared by two recruiters counts in full for both.
    const own = recruitPosts.filter(
      ({ recruitingPersonnelName }) => recruitingPersonnelName!.split(',').includes(userName),
    )
    // Splits the recruiter's posts by positionType 3 and the rest, so the two results add up to
    // all who joined this period without counting anyone twice.
    const hired = (interns: boolean) => {
      const posts = own.filter(({ positionType }) => (positionType === '3') === interns)
      return count(applicationsFor(posts), hasJoinedSince(monthBegan()))
    }
    return {
      userName, internNum: hired(true), fullTimeNum: hired(false),
      completionRate: percent(hired(true) + hired(false), sum(own, 'monthlyNum')),
    }
  }),
  'POST dashboard/statusDistribution': () => ({
    publishedApprovalPending: withStatus('1'), recruiting: withStatus('3'), terminationApprovalPending: withStatus('4'),
    completed: withStatus('5'), terminated: withStatus('6'), freezeApprovalPending: withStatus('7'),
    frozen: withStatus('8'),
  }),
  'POST dashboard/urgencyStats'() {
    // Urgency is counted over open posts only, whereas the completion rate by urgency below takes
    // posts of every status.
    const level = (urgency: string) => count(recruitPosts, post => isOpen(post) && post.urgencyLevel === urgency)
    return { urgentCount: level('5'), generalCount: level('3'), reserveCount: level('1') }
  },
  'POST dashboard/urgencyCompletionRate': () => ['5', '3', '1'].map(urgencyLevel => {
    const posts = recruitPosts.filter(post => post.urgencyLevel === urgencyLevel)
    const { hired, totalTarget: total, completionRate } = completion(posts, sum(posts, 'recruitmentNum'))
    return { urgencyLevel, hired, total, completionRate }
  }),
  /** How many have come as far. */
  'POST dashboard/interviewPassRate'() {
    // The counts are cumulative: someone at stage 3 is counted at 1, 2 and 3. The comparison is
    // between texts, which gives the right order only while stages are single digits.
    const reached = (stage: string) => count(applications, ({ currentStage }) => currentStage >= stage)
    return {
      resumeScreeningCount: reached('1'), resumeInitialReviewCount: reached('2'), firstInterviewCount: reached('3'),
      resumeFinalReviewCount: reached('4'), finalInterviewCount: reached('5'),
      onboardedCount: count(applications, isJoined),
    }
  },
  'POST dashboard/pendingOnboardingStats'({ body }: Call<PostKind>) {
    const own = applicationsFor(postsOf(body)).filter(waits)
    // String lets a step stored as a number match as well. An application without a step falls
    // into none of the five groups.
    const step = (key: string) => count(own, ({ pendingEmploymentStage }) => String(pendingEmploymentStage) === key)
    return {
      negotiatingSalary: step('0'), approvalPending: step('1'), documentPreparation: step('2'), followUp: step('3'),
      delayedReporting: step('4'),
    }
  },
  'POST dashboard/externalTalentPoolStats'() {
    // Talents at status 12 are left out before anything is counted, so they are missing from the
    // total too.
    const pool = talents.map(talentOf).filter(({ interviewStatus }) => interviewStatus !== '12')
    const at = (status: string) => count(pool, ({ interviewStatus }) => interviewStatus === status)
    return {
      keyReservedTalent: at('11'), reservedTalent: at('7'), closelyCommunicated: close().length, total: pool.length,
    }
  },
  'POST recruitmentMetrics/allList': () => [metrics],
  'POST closeCommunication/allListPage': ({ body }: Call<PageQuery<object>>) => pageReply(close(), body),
})
/**
 * Feeds both the count on the board and the paged list, so the two agree. It may stand below the
 * handlers because they call it only when a request arrives. Each close contact needs a current
 * application, as isJoined is given it unchecked; a talent without communications is kept, with no
 * time.
 */
const close = () => talents.filter(
  ({ id, isCloseContact }) => isCloseContact && !isJoined(currentOf(id)!),
).map(talent => ({
  ...talentOf(talent), communicationTime: communications.find(({ refId }) => refId === talent.id)?.communicationTime,
}))
