/*
 * Answers the pages about an accident, nearly all from its one record: report, survey, duties,
 * penalties, rewards and timeline. `listOf` and `dataOf` turn a function from an accident to its
 * rows into a handler, so the lookup and the refusal of an unknown id stand in one place. The
 * non-performances feed several lists, split by `relation` where the page wants them apart. Only
 * `updateSurveyUser` changes an accident, and it depends on the workflow to say whether the asker
 * may still do so.
 */
import type { SurveyorDecision } from '../../src/api/service/accident.ts'
import {
  type Accident, accidentById, accidentProcess, eventParts, levelText, type NonPerformance,
} from '../accidents.ts'
import { merchantsOf } from '../places.ts'
import { type Call, refuse, service } from '../service.ts'
import { minutesAfter } from '../time.ts'
import { instances, openTasksOf } from '../workflow.ts'

/**
 * A missing id becomes an empty text and is refused like an unknown one, so handlers can pass a
 * query value on unchecked.
 */
const found = (id = '') => {
  const accident = accidentById(id)
  if (!accident) throw refuse('该事故不存在')
  return accident
}
type Listed = Call<{ params: { Q_EVENT_ID__S_EQ: string } }>
/**
 * Looks the accident up at each call, not when the service is set up, so that changes show at
 * once.
 */
const listOf = <Row>(rows: (accident: Accident) => Row) =>
  ({ body }: Listed) => rows(found(body.params.Q_EVENT_ID__S_EQ))
/**
 * For pages that expect the rows under `data`; with the envelope of `answer` around them they
 * arrive as `data.data`.
 */
const dataOf = <Row>(rows: (accident: Accident) => Row[]) => listOf(accident => ({ data: rows(accident) }))

/**
 * '1' marks what is related to the event, as `getUndutyPunishList` words it; '2' is kept for the
 * rest.
 */
const related = ({ nonPerformances }: Accident, wanted: NonPerformance['relation']) =>
  nonPerformances.filter(({ relation }) => relation === wanted)
/**
 * Makes the handlers of two lists that differ only in the relation they want.
 */
const undone = (wanted: NonPerformance['relation']) => dataOf(accident => related(accident, wanted).map(one => ({
  YH_LV__display: levelText(one), THIRD_HD_TAIL_NAME: one.kind, DESCRIBE_: one.describe,
})))
const categoryOf = ({ isChief }: NonPerformance) => (isChief ? '主要责任' : '次要责任')

/** The four things that happen after every accident, in minutes from its begin. */
const course = [[0, '事件发生'], [3, '消控室接报，值班人员到场'], [25, '现场处置完毕，恢复正常'], [90, '填写事件报告并上报城市公司']] as const

service('/api/api-security-duty-app/securityDuty/app/accidentEvent', {
  'POST queryEventDict': ({ body }: Call<{ dictKeys: string[] }>) =>
    (body.dictKeys.includes('eventPart') ? { eventPart: eventParts } : {}),
  'GET getEventFill'({ query }) {
    // Names the parts that do not belong to the report, some of which have requests of their own.
    // A field added to `Accident` goes out with the report unless it is taken off here.
    const { survey: _, surveyTime: _time, nonPerformances: _n, firms: _f, government: _g, ...report } =
      found(query.eventId)
    return report
  },
  'GET getEventSurvey'({ query }) {
    const accident = found(query.eventId)
    const { surveyTime, surveyUserName, eventOverview, lossSummary, survey } = accident
    // Without a `surveyTime` the empty value itself is returned, so the page gets no survey before
    // there is one. `survey` is spread first, so the fields after it win where names are equal.
    return surveyTime && {
      ...survey, surveyUserName, handleTime: surveyTime, eventOverview, lossSummary,
      reviewImprove: {
        improveInstitution: '修订巡查表，增加拍照项', trainBullentin: '向城市公司各广场通报并组织培训', specialRemedition: '七天内完成同类部位排查',
        other: '',
      },
      judgeSteer: {
        lvJudgeName: '', lvJudgeSteerName: accident.government ? '较大事件' : '一般事件',
        eventUnduty: related(accident, '1').length, otherUnduty: related(accident, '2').length,
      },
    }
  },
  'GET getGovSurvey': ({ query }) => found(query.eventId).government,
  'GET getEventSupplement'({ query }) {
    const { images } = found(query.eventId)
    // The fields for files hold lists as JSON text, hence '[]' and not an empty array.
    return { offlineFiles: '[]', otherImages: images, otherFiles: '[]' }
  },
  'POST getProjectShops': ({ body }: Call<{ projectId: string }>) =>
    merchantsOf(body.projectId.replace('PG_', '')).map(({ id, shopNo }) =>
      ({ infos: JSON.stringify({ snapId: id, code: shopNo }) })),

  'POST getExternalDutyUnits': listOf(({ firms }) => firms),
  'POST getInternalDutyUnits': listOf(({ piazzaName, nonPerformances }) => [{
    dutyUnitName: piazzaName, dutyCategoryName: '主要责任', deductedIf: '1', deductedScore: 2 * nonPerformances.length,
    punishIf: '0', punishBasis: '绩效考核办法', punishSuggestion: '扣减年度安全考核分，并在城市公司通报',
  }]),
  'POST getEventUndutyList': undone('1'),
  'POST getOtherUndutyList': undone('2'),
  'POST getInternalDutyUsers': dataOf(accident => accident.nonPerformances.map(one => ({
    DUTY_BELONG__NAME: accident.piazzaName, DUTY_USER__NAME: one.person.fullName,
    DUTY_POSITION__NAME: one.person.positionName, DUTY_CATEGORY__NAME: categoryOf(one), DESCRIBE_: one.describe,
    YH_LV__NAME: levelText(one), PUNISH_BASIS_: '履职管理办法', WAGE_PUNISH_: one.wagePunish || '批评教育',
    PUNISH_TYPE__NAME: one.wagePunish ? '扣减工资' : '通报',
  }))),
  'POST getEmergencyRewards': dataOf(({ createByName }) => [{
    EVENT_JUDGE__NAME: '三分钟内到场并控制事态', SUFFICE_CONDITION_: 'true', REWARDS_USER__NAME: createByName,
    REWARDS_MEASURE__NAME: '奖励500元',
  }, { EVENT_JUDGE__NAME: '提前发现并避免人员伤亡', SUFFICE_CONDITION_: 'false' }]),

  'POST getEventTimeline': ({ body }: Call<{ params: { eventId: string } }>) => {
    const { happenTime } = found(body.params.eventId)
    // Counts from the begin of the accident: one at 10:00 gets entries for 10:00, 10:03, 10:25 and
    // 11:30.
    return course.map(([minutes, summary]) => ({ bjTime: minutesAfter(happenTime, minutes), summary }))
  },
  'GET getUndutyByRelation'({ query }) {
    const rows = (wanted: NonPerformance['relation']) =>
      related(found(query.eventId), wanted).map(({ describe, level }) => ({ describe, yhLv: level }))
    // Both keys are present even if one has no rows, so the page can read either without a test.
    return { 1: rows('1'), 2: rows('2') }
  },
  'GET getUndutyPunishList'({ query }) {
    // Takes both relations in one list and tells them apart by a text in each row.
    const { nonPerformances, piazzaName } = found(query.eventId)
    return nonPerformances.map(one => ({
      eventRelationTypeName: one.relation === '1' ? '与事件相关' : '其他', describe: one.describe, yhLvName: levelText(one),
      dutyBelongName: piazzaName, dutyCategoryName: categoryOf(one), dutyPositionName: one.person.positionName,
      dutyUserName: one.person.fullName, wagePunish: one.wagePunish,
    }))
  },

  'POST updateSurveyUser'({ user, body }: Call<SurveyorDecision>) {
    const accident = found(body.id)
    // Each accident needs an instance of its process with its id as `busKey`; without one this
    // throws and the request ends as a server error.
    const { instId } = instances.find(({ code, busKey }) => code === accidentProcess && busKey === accident.id)!
    // Checked before anything is written: once the asker has no open task in this instance, the
    // surveyor stays as he is.
    if (!openTasksOf(user).some(task => task.instId === instId)) throw refuse('该任务已处理，不能再指派调查人')
    // Any answer other than '1' clears both fields, so a surveyor chosen earlier does not remain.
    const { surveyUser, surveyUserName } = body.checkSurveyOne === '1' ? body : { surveyUser: '', surveyUserName: '' }
    Object.assign(accident, { surveyUser, surveyUserName })
  },
})
