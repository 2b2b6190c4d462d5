/*
 * Lets the desk and the runners deal with fire alarms. The desk moves an alarm from pending either
 * to filling, after which a filing makes it done, or straight to done when things are back to
 * normal. A runner's answer is a second track, guarded by isAnswered and not by the handling
 * state. Both tracks go through change, which checks the whole batch before it touches any alarm
 * and then passes real fires on to followFire.
 */
import type {
  BatchVerification, FalseAlarmFiling, TestFiling, Verification,
} from '../../src/api/service/fire-alarm-test.ts'
import type { FirePhoto } from '../../src/api/service/fire-monitor.ts'
import { type Alarm, alarmsAt, alarmsById, countsOf, recordOf, verification } from '../fire-alarms.ts'
import { runnersOf, teamsOf } from '../fire-teams.ts'
import { memberById, units } from '../organisation.ts'
import type { Account } from '../people.ts'
import { followFire } from '../real-fires.ts'
import { demand } from '../rights.ts'
import { type Call, fireRefusal, fireReply, service } from '../service.ts'
import { pageOf } from '../store.ts'
import { hoursAgo } from '../time.ts'

/** Acts on all of them or on none. */
function change(ids: string, allows: (alarm: Alarm) => boolean, refusal: string, act: (alarm: Alarm) => void) {
  // Ids that are not found make the result shorter than the list asked for, so "a,b" with only a
  // known is refused as a whole.
  const found = alarmsById(ids)
  if (!found.length || found.length < ids.split(',').length || !found.every(allows)) return fireRefusal(refusal)
  // Has to run before the filter below, which reads the fireType and handling that act has just
  // set.
  found.forEach(act)
  // What a runner says is no fire yet.
  followFire(found.filter(({ fireType, handling }) => fireType === '2' && handling !== 'pending'))
  return fireReply(found.length)
}
const executorOf = ({ unitName, fullName }: Account) => unitName + fullName

/**
 * The desk's first decision, possible only while an alarm is pending. The given changes are spread
 * last and so win over the defaults: pendingInfo sets filling and the fire type, backToNormal goes
 * to done at once. A later filing replaces fillInTime.
 */
function handle(user: Account, ids: string, changes: Partial<Alarm>) {
  demand(user, 'fireDealingList', '您没有处理火警的权限，请联系广场安全管理部')
  return change(ids, ({ handling }) => handling === 'pending', '火警已被处理，请刷新列表', alarm =>
    Object.assign(alarm, { executor: executorOf(user), executeTime: hoursAgo(), fillInTime: hoursAgo(), ...changes }))
}

/** A filing may bring photos of its own; those that were there keep what they show. */
const photosAt = (paths: string, former: FirePhoto[] = []): FirePhoto[] =>
  paths.split(',').filter(Boolean)
    .map((path, index) => former.find(photo => photo.path === path) ?? { path, checkType: index })

interface Filing extends Pick<FalseAlarmFiling, 'id' | 'checkTime' | 'paths' | 'checkUser' | 'checkerId'> {
  isWalkingStreet: string
}
/** One that brings the first photos of an alarm is its answer, too: what was found is what the desk had said. */
const file = (user: Account, filing: Partial<Filing> & { id: string }) =>
  change(filing.id, ({ handling }) => handling === 'filling', '该火警已填报，请勿重复提交', alarm => {
    const { checkTime, paths, checkUser, checkerId, isWalkingStreet } = filing
    // A filing that names no checker counts as the user's own check.
    const runner = memberById(checkerId || user.userId)
    // Empty or missing fields spread nothing, so what the alarm already has stays. The
    // verification is added only when photos come and no runner has answered, which keeps a
    // runner's findings from being overwritten; it comes first so that the filing's own fields win
    // over it.
    Object.assign(alarm, {
      ...(paths && !alarm.isAnswered && verification(runner, hoursAgo(), Number(checkTime), alarm.fireType)),
      handling: 'done', reportStatus: '1', fillInTime: hoursAgo(), ...(checkTime && { checkTime }),
      ...(paths && { picList: photosAt(paths, alarm.picList) }), ...(isWalkingStreet && { isWalkingStreet }),
      ...(checkUser && { checkUser, checkerId }),
    })
  })

/**
 * Hands changesOf the id together with its place in the list as sent. commitList depends on this
 * place, because its check times and photos run parallel to the ids: for "12,34", alarm 34 takes
 * the second time and the second set of photos.
 */
const answer = (user: Account, ids: string, changesOf: (id: string, index: number) => Partial<Alarm>) => {
  demand(user, 'fireRunDealingList', '您没有反馈火警的权限，请联系广场安全管理部')
  return change(ids, ({ isAnswered }) => !isAnswered, '该火警已反馈，请刷新列表', alarm => {
    // The place is looked up in the ids sent, since alarmsById need not return the alarms in that
    // order.
    const changes = changesOf(alarm.id, ids.split(',').indexOf(alarm.id))
    // What was found counts until the desk has its say.
    Object.assign(alarm, changes, alarm.handling === 'pending' && { fireType: changes.checkFireType })
  })
}

service('/api/api-xf-fire/fireAlarmApp', {
  'GET getFireTreatmentWindow'({ query: { buildingId = '', fireStatus = '', pageIndex = '1', pageRows } }) {
    const rows = alarmsAt(buildingId, fireStatus)
    // Only the rows of the page are converted, while totalRows counts all that match.
    return fireReply({
      tableData: pageOf(rows, pageIndex, pageRows).map(recordOf), pageParam: { totalRows: rows.length },
    })
  },
  'GET pendingInfo': ({ user, query: { id = '', fireType = '' } }) =>
    handle(user, id, { handling: 'filling', fireType }),
  'GET backToNormal': ({ user, query: { id = '' } }) => handle(user, id, { handling: 'done', reportStatus: '1' }),
  'GET numbersOfAlarm': ({ query: { buildingId = '', svOrElv } }) => fireReply(countsOf(buildingId, Number(svOrElv))),

  'POST commitAttentionManually': ({ user, body }: Call<FalseAlarmFiling>) => file(user, body),
  'POST submitTestFireInfo': ({ user, body }: Call<TestFiling>) => file(user, body),

  'POST commitPics': ({ user, body }: Call<Verification>) => answer(user, body.id, () => ({
    ...verification(memberById(user.userId), body.uploadTime, Number(body.checkTime), body.fireType),
    picList: body.picPaths.map(({ mark, path }) => ({ path, checkType: Number(mark) })),
  })),
  'POST commitList': ({ user, body }: Call<BatchVerification>) => answer(user, body.id, (id, index) => ({
    ...verification(
      memberById(user.userId), body.uploadTime, Math.round(Number(body.checkTime.split(',')[index])), body.fireType,
    ),
    picList: body.picPaths[index]![id]!.map(({ mark, picPath }) => ({ path: picPath, checkType: Number(mark) })),
  })),
})

/**
 * The ids are made from the positions, starting at '1', so a cause inserted in the middle would
 * renumber all that follow it.
 */
const causes = ['灰尘积聚', '水汽、蒸汽干扰', '施工扬尘', '吸烟或油烟', '设备老化误报', '线路干扰', '']

// Units of levels 1 to 3 are offered under userId and fullName, the same shape as the runners, and
// no more than the first eight. The causes and the teams are sent bare, without the fireReply
// wrapper of the other two.
service('/api/api-xf-fire', {
  'GET base-event-statistics/queryCause/wbyysz_1_jkt': () =>
    causes.map((configStrVal, index) => ({ id: String(index + 1), configStrVal })),
  'GET monitor-window/getPaoDianName': ({ query }) =>
    fireReply(runnersOf(query.buildingId!).map(({ userId, fullName }) => ({ userId, fullName }))),
  'GET monitor-window/getTestUnitName': () => fireReply(
    units.filter(({ level }) => level > 0 && level < 4)
      .slice(0, 8).map(({ id, name }) => ({ userId: id, fullName: name })),
  ),
  'GET sys-sg-team/findSgTeamInfoById': ({ query }) => teamsOf(query.buildingId!),
})
