/*
 * Keeps an in-memory list of improvement suggestions, with the collections that call for them and
 * the publicity notices that announce rewards. Seeded rows and newly saved ones both pass through
 * entryOf, so they have the same shape. Rows hold status codes, and recordOf adds the readable
 * names when a row is sent out. A suggestion is tied to a publicity through publicityId, which
 * queryPublicitySuggestionPage filters on.
 */
import type {
  RewardCollection, Suggestion, SuggestionBody, SuggestionFilter,
} from '../../src/api/service/suggestion.ts'
import type { PageQuery } from '../../src/api/types.ts'
import { nameOf } from '../dictionaries.ts'
import { type Member, memberById, members } from '../organisation.ts'
import { accounts } from '../people.ts'
import { fileRefs } from '../pictures.ts'
import { type Call, refuse, service } from '../service.ts'
import { newId, table } from '../store.ts'
import { departmentName } from '../tasks.ts'
import { hoursAgo, timeText } from '../time.ts'
import { pageReply } from './tasks.ts'

interface Row extends Suggestion, Pick<SuggestionBody, 'type' | 'targrtSystem' | 'rewardCollectionId'> {
  fillUser: string
  /** The publicity that names it. */
  publicityId?: string
}

const states: Record<string, string> = { 1: '待接收', 2: '审核中', 3: '处理中', 4: '已完成', 5: '逾期完成' }
/**
 * A suggestion not yet judged has an empty code, which matches no entry here; recordOf then
 * answers an empty name.
 */
const verdicts: Record<string, string> = { 1: '待研讨', 2: '已采纳', 3: '不采纳' }
const recordOf = (row: Row): Suggestion => ({
  ...row, dealStatusName: states[row.dealStatus ?? ''],
  adoptionSituationName: verdicts[row.adoptionSituation ?? ''] ?? '',
})

const collection = (name: string, at: number, more: Partial<RewardCollection> = {}): RewardCollection => {
  // A larger index gives a larger negative offset: 0 gives -20, 1 gives -51 and 2 gives -82. Year
  // and month are cut from the resulting text, and Number drops the leading zero, so 07 becomes 7.
  const time = timeText(-20 - at * 31)
  return {
    id: newId(), name, year: time.slice(0, 4), month: String(Number(time.slice(5, 7))), launchUserName: '周明远',
    launchTime: time, ...more,
  }
}
const collections = table(() => ['冬季用电安全金点子', '商户油烟治理办法征集', '夜间巡查提效建议'].map((name, at) => collection(name, at, {
  content: `围绕“${name}”提出可落地的做法，说明现状、办法和预期效果。采纳后按等级给予奖励。`, statusName: at ? '已结束' : '征集中',
  file: at === 1 ? '' : fileRefs('document', '征集说明.pdf'),
})))
/**
 * The indexes become 1 and 4, which puts the two notices at offsets -51 and -144.
 */
const publicities = table(() => ['第三季度建言奖励公示', '第二季度建言奖励公示'].map((name, at) => collection(name, at * 3 + 1)))

const seeds: [title: string, content: string, type: string, category: string, state: string, verdict: string][] = [
  ['巡查路线按客流时段调整', '周末餐饮区客流是平日三倍，建议把该区巡查由两次增加到四次。', '2', '1', '4', '2'],
  ['配电室加装门磁提醒', '配电室门偶有未锁，建议加装门磁并推送提醒。', '2', '2', '3', '2'],
  ['任务列表增加逾期提醒', '逾期任务混在列表里不易发现，建议置顶显示。', '1', '4', '2', '1'],
  ['维保单位进场统一着装', '便于商户识别，减少询问。', '2', '6', '5', '2'],
  ['车库照明改为感应控制', '夜间22点后车库照明可降至三成，预计每月节电4000度。', '2', '4', '1', ''],
  ['新店长入职安排消防实操', '现有培训以讲课为主，建议每人实操灭火器和消火栓各一次。', '2', '5', '4', '3'],
]
/**
 * Six seeds repeated over 18 rows, so each text appears three times with different authors and
 * times.
 */
const suggestions = table<Row>(() => Array.from({ length: 18 }, (_, n) => {
  const [title, content, type, category, dealStatus, adoptionSituation] = seeds[n % seeds.length]!
  // Every third row belongs to a demo account, so those users find suggestions of their own: rows
  // 0, 3 and 6 take accounts 2, 1 and 0, then the cycle repeats. Other rows take members 22 up to
  // 54, so the member list must be at least 55 long.
  const author: Member = n % 3 ? members[20 + n * 2]! : memberById(accounts[[2, 1, 0][(n / 3) % 3]!]!.userId)!
  const time = timeText(-n * 4 - 3)
  const isReceived = dealStatus !== '1'
  // Only the first seed is both completed and adopted, so rows 0, 6 and 12 carry a reward.
  const isRewarded = dealStatus === '4' && adoptionSituation === '2'
  // entryOf starts each row as new and unjudged, so the seeded status and verdict must come after
  // its spread. Spreading false adds nothing, which leaves the reply and reward fields off rows
  // that have not got that far.
  return {
    ...entryOf(author, {
      title, content, type, targrtSystem: category, file: n % 4 ? '' : fileRefs('place', '现场.jpg'),
    }, time),
    dealStatus, adoptionSituation, isDelayName: dealStatus === '5' ? '是' : '否',
    delayTime: dealStatus === '5' ? timeText(-n * 4 + 12) : '',
    ...(isReceived && {
      receiveTime: timeText(-n * 4 - 2), responseUserName: '周明远', responseDepartmentName: '安全监督管理中心',
      innovationSuggestionsFeedbackList: [
        { userName: '周明远', createTime: timeText(-n * 4 - 2), content: '已收到，安排专人评估，一周内答复。' },
      ],
    }),
    ...(isRewarded && {
      publicityId: publicities[n % 2]!.id, rewardMoney: '500元', rewardTypeName: '现金奖励',
      rewardConfiguration: {
        suggestionTypeName: nameOf('suggestion_type', type), categoryName: '管理改进', levelName: '二等',
        rewardTypeName: '现金奖励', rewardContent: '300至800元',
      },
    }),
  }
}))

/**
 * Fields written after the body override what it carries, so id, author, time and status are set
 * here for every entry. rewardCollectionId stands before it and is only a default for suggestions
 * made outside a collection.
 */
function entryOf(
  { userId, fullName, deptId }: Pick<Member, 'userId' | 'fullName' | 'deptId'>,
  body: Pick<SuggestionBody, 'title' | 'content' | 'type' | 'targrtSystem' | 'file'> & Partial<SuggestionBody>,
  time = hoursAgo(),
): Row {
  // The type decides which dictionary names the category: type 1 uses system_item, any other type
  // manage_item_type. The same category code can therefore have two names.
  return {
    rewardCollectionId: '', ...body, id: newId(), typeName: nameOf('suggestion_type', body.type),
    targrtSystemName: nameOf(body.type === '1' ? 'system_item' : 'manage_item_type', body.targrtSystem),
    fillUser: userId, fillUserName: fullName, fillDepartmentName: departmentName(deptId), fillTime: time,
    createTime: time, dealStatus: '1', adoptionSituation: '',
  }
}

const notice = `<h3>建言献策须知</h3><p>欢迎就安全、工程、商户服务和节能降耗提出改进建议。</p>
<ol><li>一条建议说清一件事：现状、办法、预期效果。</li><li>提交后三个工作日内由责任部门接收。</li><li>采纳并落地的建议按季度公示奖励。</li></ol>`
/**
 * Passes a row through or refuses when there is none. The inner function is needed because throw
 * is a statement and cannot stand directly after the operator.
 */
const found = <Found>(row: Found | undefined): Found => row ?? (() => {
  throw refuse('记录不存在或已删除')
})()

service('/api/jpaas-task-app/task/app/suggestion', {
  'POST queryMySuggestionPage': ({ user, body }: Call<PageQuery>) =>
    pageReply(suggestions.filter(({ fillUser }) => fillUser === user.userId).map(recordOf), body),
  'POST queryRewardCollectionPage': ({ body }: Call<PageQuery>) => pageReply(collections, body),
  'POST queryRewardPublicityPage': ({ body }: Call<PageQuery>) => pageReply(publicities, body),
  'POST getSuggestionNotice': () => notice,
  'POST saveSuggestion': ({ user, body }: Call<SuggestionBody>) => void suggestions.unshift(entryOf(user, body)),
  'POST querySuggestionPage'({ body }: Call<PageQuery<SuggestionFilter>>) {
    const { adoptionSituation, title, fillUser, type, targrtSystem } = body.params
    // An empty filter lets every row through, and an empty title is contained in any title.
    // fillUser may hold several user ids separated by commas; the row's author has to be one of
    // them.
    const rows = suggestions.filter(row =>
      (!adoptionSituation || row.adoptionSituation === adoptionSituation) && row.title.includes(title)
        && (!fillUser || fillUser.split(',').includes(row.fillUser)) && (!type || row.type === type)
        && (!targrtSystem || row.targrtSystem === targrtSystem))
    return pageReply(rows.map(recordOf), body)
  },
  'POST getSuggestionDetail': ({ body }) => recordOf(found(suggestions.find(({ id }) => id === body.id))),
  'POST getRewardCollectionDetail': ({ body }) => found(collections.find(({ id }) => id === body.id)),
  'POST queryPublicitySuggestionPage'({ body }: Call<PageQuery<{ rewardPublicityId: string }>>) {
    const named = suggestions.filter(({ publicityId }) => publicityId === body.params.rewardPublicityId)
    return pageReply(named.map(recordOf), body)
  },
})
