/*
 * Runs random checks of shops: it shows the tasks of a group, lists shops by how long ago they
 * were last checked, and adds a shop to a group by signing in. Signing in writes both to the
 * shared tasks and to spotChecks, from which the list of shops takes its times and names. Each
 * handler that is given a group gets it through ownGroup with the user.
 */
import type { RandomSignIn, RecentMerchant } from '../../src/api/service/store-close-check.ts'
import { plazas } from '../organisation.ts'
import { merchantById, merchantsOf } from '../places.ts'
import { type Call, refuse, service } from '../service.ts'
import { groupState, lightOf, newTask, remarkOf, rowOf, summaryOf, tasks, tasksOf } from '../store-closing.ts'
import { pageOf, table } from '../store.ts'
import { hoursAgo, millisecondsOf } from '../time.ts'
import { finish, ownGroup } from './store-closing.ts'

/** When a shop was last checked at random. */
const often = () => merchantsOf(plazas()[0]!.id).filter((_, index) => index % 3 === 0)
/**
 * The index counts the chosen shops, not all shops of the plaza. The first was checked 2 days ago,
 * the second 11 and the third 20, so only the first starts out within the week.
 */
const spotChecks = table(() => often().map(({ id }, index) => ({
  merchantId: id, time: hoursAgo(24 * (2 + index * 9)), name: index % 2 ? '陈大勇' : '林晓岚',
})))
/**
 * Taking the last match relies on new checks being appended at the end, as signing in does.
 */
const lastCheckOf = (id: string) => spotChecks.findLast(({ merchantId }) => merchantId === id)
const aWeek = 7 * 86_400_000

interface Query {
  piazza: string
  pageNumber: number
  pageSize: number
  lightStatus: string
  floorName: string
  merchantName: string
}

service('/api/api-security-duty-app/securityDuty/app/sgys/randomTask', {
  'POST queryRandomTaskListByGroup'({ body, user }: Call<{ groupId: string }>) {
    const group = ownGroup(body.groupId, user)
    const { groupName, finishedPoint } = summaryOf(group)
    return {
      detailList: tasksOf(group.groupId).map(rowOf), taskGroupStatus: groupState(group), groupName, finishedPoint,
      piazza: group.plazaId,
    }
  },
  'POST queryRecentTask'({ body }: Call<Query>) {
    const all = merchantsOf(body.piazza)
    // The search text is looked for in name and shop number joined together, so either will do.
    // The light and floor conditions count only when given.
    const found = all.filter(merchant =>
      (!body.lightStatus || lightOf(merchant) === body.lightStatus)
        && (!body.floorName || merchant.floor === body.floorName)
      && `${merchant.merchantName}${merchant.shopNo}`.includes(body.merchantName))
      .map((merchant): RecentMerchant => {
        const last = lastCheckOf(merchant.id)
        return {
          id: merchant.id, merchantId: merchant.id, merchantName: merchant.merchantName,
          merchantDesc: remarkOf(merchant),
          lightStatus: lightOf(merchant), floorName: merchant.floor, taskClaimTime: last?.time ?? '',
          taskClaimUserName: last?.name ?? '',
        }
      })
      .sort((one, other) => one.taskClaimTime.localeCompare(other.taskClaimTime))
    // Floors are gathered from all shops of the plaza, not from those found, so choosing one floor
    // does not remove the others from the choice.
    return {
      list: pageOf(found, body.pageNumber, body.pageSize), total: found.length,
      floorNameList: [...new Set(all.map(({ floor }) => floor))],
    }
  },
  'POST randomSignInTask'({ body, user }: Call<RandomSignIn>) {
    const group = ownGroup(body.groupId, user)
    const merchant = merchantById(body.merchantId)!
    // Both refusals come before anything is written, so a refused sign-in leaves no task or check
    // behind.
    if (tasksOf(group.groupId).some(({ merchantId }) => merchantId === merchant.id)) throw refuse('该商户已在本次抽查中')
    if (body.type === '2' && body.code !== merchant.code) throw refuse('二维码与商户不符，请扫描该商户的二维码')
    // This must be read before the new check is pushed below. Otherwise the shop would find the
    // check just made, and each scan would count as a repeat within the week.
    const last = lastCheckOf(merchant.id)
    const task = newTask(group.groupId, merchant)
    tasks.push(task)
    spotChecks.push({ merchantId: merchant.id, time: hoursAgo(), name: user.fullName })
    const isRecent = last && Date.now() - millisecondsOf(last.time) < aWeek
    // The task has been added in either case; only the reply differs. A scan (type 2) of a shop
    // checked 2 days ago gets the message with the taskId, one checked 11 days ago gets the bare
    // taskId.
    return body.type === '2' && isRecent ? { msg: '该商户一周内已抽查过，任务已添加，是否现在检查？', taskId: task.taskId } : task.taskId
  },
  'POST submitRandomTask': ({ body, user }: Call<{ groupId: string }>) => finish(ownGroup(body.groupId, user)),
})
