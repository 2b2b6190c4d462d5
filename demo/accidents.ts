import type { AccidentReport, AccidentSurvey, GovernmentSurvey } from '../src/api/service/accident.ts'
import { accountOf } from './danger-processes.ts'
import { nameOf } from './dictionaries.ts'
import { type Member, membersBelow, plazas } from './organisation.ts'
import { accounts } from './people.ts'
import { fileRefs } from './pictures.ts'
import { merchantsOf } from './places.ts'
import { safety } from './processes.ts'
import { startPunishment } from './punishments.ts'
import { newId, seeding, table } from './store.ts'
import { hoursAgo, minutesAfter } from './time.ts'
import { completeTask, defineProcess, type Instance, matters, startProcess, steps, tasks } from './workflow.ts'

/** Work that somebody had not done: behind the accident, or found beside it. */
export interface NonPerformance {
  /** "1" behind the accident, "2" another one. */
  relation: '1' | '2'
  describe: string
  /** A danger level. */
  level: string
  kind: string
  person: Member
  isChief: boolean
  /** Part of the month's pay, in percent; '' for none. */
  wagePunish: string
}

export interface Accident extends Omit<AccidentReport, 'eventTypeDetailName' | 'createByName'> {
  id: string
  eventTypeDetailName: string
  createByName: string
  /** Once it has been investigated. */
  surveyTime: string
  survey: Pick<AccidentSurvey, 'reason' | 'institution' | 'eventLocalImageVideo'>
  nonPerformances: NonPerformance[]
  /** Firms that share the blame. */
  firms: Record<string, string>[]
  government?: GovernmentSurvey
}

export const eventParts = ['人员伤害', '财产损失', '设备故障', '火情', '停业影响'].map((eventElement, index) =>
  ({ id: `part-${index + 1}`, eventElement }))

const sized = (...names: string[]) => JSON.stringify(names.flatMap((name, index) => {
  const subject = name.endsWith('mp4') ? 'film' : name.endsWith('jpg') ? 'danger' : 'document'
  return (JSON.parse(fileRefs(subject, name)) as object[]).map(file => ({ ...file, size: 48_000 + 791_337 * index }))
}))

interface Story {
  summary: string
  type: string
  detail: string
  /** "1" the merchant, "2" the plaza, "3" a customer. */
  loss: string
  parts: string
  overview: string
  reason: string
  lossText: string
  hurt: [deaths: number, badly: number, slightly: number]
  money: string
  days: number
  isPublic?: boolean
  isGovernments?: boolean
  undone: [relation: '1' | '2', level: string, kind: string, text: string, part: string][]
}

const stories: Story[] = [
  {
    summary: '三层扶梯夹伤顾客', type: '电扶梯事件', detail: '扶梯夹人', loss: '3', parts: 'part-1,part-3', days: 2, hurt: [0, 0, 1],
    money: '3200元',
    overview: '顾客携带儿童乘坐三层至四层扶梯时，儿童鞋边卷入梳齿板。值班人员按下急停按钮并拨打急救电话，儿童右脚软组织挫伤，已送医。',
    reason: '梳齿板断齿两处，未及时更换；现场提示不足。', lossText: '医疗费用由广场先行垫付。',
    undone: [
      ['1', '2', '设备设施', '扶梯日检记录中连续三天勾选“梳齿完好”，与现场不符。', '10'], ['2', '1', '履职管理', '电梯机房巡查记录缺签字一次。', ''],
    ],
  },
  {
    summary: '老街火锅后厨排烟管道起火', type: '火灾事件', detail: '餐饮油烟管道火情', loss: '1', parts: 'part-2,part-4,part-5', days: 9,
    hurt: [0, 0, 0], money: '约18万元',
    isPublic: true, isGovernments: true,
    overview: '晚市营业期间，后厨排烟管道内积油被引燃，明火沿管道蔓延约六米。消控室三分钟内到场，启动灭火装置并疏散同层顾客二百余人，二十二分钟后明火扑灭。',
    reason: '排油烟管道超过两个月未清洗，灶台火苗被吸入管道。', lossText: '管道及吊顶局部烧毁，商户停业七天。',
    undone: [
      ['1', '3', '消防安全', '未督促商户按月清洗排油烟管道，台账为事后补录。', '30'], ['1', '3', '燃气安全', '灭火装置年检过期四十天，未上报。', '20'],
      ['1', '2', '消防安全', '商户员工未参加季度灭火演练。', '12.5'], ['2', '1', '用电安全', '后厨插座无防水盖板。', ''],
    ],
  },
  {
    summary: '地下停车场消防主管爆裂', type: '设备事件', detail: '管道爆裂', loss: '2', parts: 'part-2,part-3', days: 20, hurt: [0, 0, 0],
    money: '6.4万元',
    overview: '凌晨四点，B2层消防主管接头脱落，积水深约十五厘米，浸泡车辆三台。工程部关闭阀门后排水，六点恢复供水。',
    reason: '接头锈蚀，低温导致管内压力骤变。', lossText: '车辆维修费用及两台排水泵更换。',
    undone: [
      ['1', '2', '设备设施', '冬季防冻检查未覆盖B2层东区管道。', '10'], ['1', '1', '履职管理', '夜间巡查缺一次，延误发现约四十分钟。', '5'],
    ],
  },
  {
    summary: '中庭吊挂装饰坠落', type: '坠落事件', detail: '装饰物坠落', loss: '2', parts: 'part-2', days: 1, hurt: [0, 0, 0],
    money: '800元',
    overview: '闭店后中庭节日装饰的一处吊点松脱，装饰球坠落至一层地面，无人员受伤。', reason: '吊点未按方案使用双保险绳。', lossText: '装饰物损坏一件。',
    undone: [['1', '2', '施工作业', '吊挂施工验收缺少拉力测试记录。', '10']],
  },
]

const clock = (days: number, minutes = 0) => hoursAgo(24 * days - minutes / 60)

function accidentOf(story: Story, at: number): Accident {
  const [plaza] = plazas()
  const staff = membersBelow(plaza!.id)
  const shops = merchantsOf(plaza!.id)
  const [, surveyor, reporter] = accounts
  const { days, hurt, parts } = story
  return {
    id: newId(), eventSummary: story.summary, createBy: reporter!.userId, createByName: reporter!.fullName,
    createTime: clock(days, 90), piazzaName: plaza!.name, project: `PG_${plaza!.id}`,
    happenTime: clock(days), handleTime: clock(days, 6), eventTypeName: story.type, eventTypeDetailName: story.detail,
    eventPosition: shops[(at * 4) % shops.length]!.id, eventPart: parts,
    eventPartName: eventParts.filter(({ id }) => parts.includes(id)).map(({ eventElement }) => eventElement).join(','),
    eventLossUnit: story.loss, negativeNew: story.isPublic ? '1' : '0', negativeNewName: story.isPublic ? '有舆论' : '不存在',
    eventOverview: story.overview, reason: story.reason, lossSummary: story.lossText,
    deathTool: hurt[0], seriouslyTool: hurt[1], minorTool: hurt[2], economicLoss: story.money,
    images: sized('现场照片1.jpg', '现场照片2.jpg'),
    files: sized('事故经过说明.pdf', ...(at ? [] : ['监控录像.mp4'])),
    surveyUser: '', surveyUserName: '', surveyTime: '',
    survey: {
      reason: `经现场勘查与询问：${story.reason}`, institution: '《商业广场安全履职管理办法》第十二条、第十九条',
      eventLocalImageVideo: {
        localImage: sized('现场平面图.png'), eventImage: sized('事发照片.jpg'),
        localVideo: sized('事发视频.mp4'),
      },
    },
    nonPerformances: story.undone.map(([relation, level, kind, describe, wagePunish], index) => ({
      relation, level, kind, describe, wagePunish, person: index ? staff[(at + index * 3) % staff.length]! : staff
        .find(({ userId }) => userId === surveyor!.userId)!, isChief: !index,
    })),
    firms: at === 3 ? [] : [{
      dutyUnit: '安捷消防维保有限公司', dutyProject: '消防及机电维保', dutyDesc: '未按合同约定频次检查，记录与现场不符', punishBasis: '维保合同第8.2条',
      punishSuggestion: '扣除当月维保费10%', yh_square_unit: plaza!.name,
    }],
    ...(story.isGovernments && {
      government: { surveyUnit: '区消防救援大队', surveyEndTime: clock(days - 4), surveyEnd: 1, files: sized('火灾事故认定书.pdf') },
    }),
  }
}

export const accidents = table<Accident>(() => stories.map(accidentOf))
export const accidentById = (id: string) => accidents.find(accident => accident.id === id)
export const levelText = ({ level }: NonPerformance) => nameOf('yh_risk_level', level)

// ---- the process ------------------------------------------------------------------------------------------

export const accidentProcess = 'Process_69233751565553'
const nodes: [key: string, name: string][] = [
  ['UserTask_0e0t0ql', '事件填报审批'], ['UserTask_18mkrjd', '事件填报复核'], ['UserTask_04ogbrx', '指派调查人'],
  ['UserTask_08yjg5n', '调查人确认'],
  ['UserTask_0lgnl7i', '调查报告审批'], ['UserTask_1hlnh4e', '调查报告复核'], ['UserTask_1v9r8bd', '处罚清单审批'],
]
const [, , , confirming, investigated] = nodes.map(([key]) => key)

/** Without an investigation there is nothing more to approve. */
const isInvestigated = ({ form }: Instance) =>
  (form.find(({ boAlias }) => boAlias === 'sg_event_fill')?.data as { CHECK_SURVEY_ONE_?: string } | undefined)
    ?.CHECK_SURVEY_ONE_ !== '0'

/** Whoever has been named confirms that he investigates. */
const surveyorOf = ({ busKey }: Instance) => {
  const surveyor = accidentById(busKey)?.surveyUser
  return [surveyor ? accountOf(surveyor) : 'manager']
}

/** Whoever loses pay by the list that has been approved confirms it, or appeals. */
function punish({ nonPerformances }: Accident) {
  for (const { person, describe, wagePunish } of nonPerformances) {
    if (wagePunish) startPunishment(person, [{ punishEvent: describe, punishMoney: `${wagePunish}%` }])
  }
}

defineProcess({
  code: accidentProcess, name: '事件填报/调查/处理流程', appId: safety,
  nodes: nodes.map(([key, name]) => ({
    key, name, executors: key === confirming ? surveyorOf : () => ['manager'],
    ...(key === confirming && { next: instance => (isInvestigated(instance) ? investigated : undefined) }),
  })),
  moved(instance, node, isRefusal) {
    const accident = accidentById(instance.busKey)
    if (accident && node?.key === investigated) accident.surveyTime ||= hoursAgo()
    if (accident && !node && !isRefusal && isInvestigated(instance)) punish(accident)
  },
})
matters[accidentProcess] = { processType: '1', defaultProcessType: '1' }

/** Each stands at another step. */
seeding(() => {
  const [, , worker] = accounts
  const passed = [2, 4, 6, 0]
  accidents.forEach((accident, index) => {
    const instance = startProcess(accidentProcess, {
      subject: `事件填报/调查/处理流程-${accident.eventSummary}`, starter: worker!.account, busKey: accident.id,
      form: [{ boAlias: 'sg_event_fill', data: { ID_: accident.id, EVENT_SUMMARY_: accident.eventSummary } }],
    })
    if (passed[index]! > 2) Object.assign(accident, { surveyUser: worker!.userId, surveyUserName: worker!.fullName })
    for (let step = 0; step < passed[index]!; step++) {
      const { taskId, executors } = tasks.find(task => task.isOpen && task.instId === instance.instId)!
      completeTask(accounts.find(({ account }) => account === executors[0])!, { taskId, opinion: '情况属实，同意' })
    }
    // They have taken a few hours each.
    const times = (at: number) => minutesAfter(accident.createTime, at * 190)
    const passedSteps = steps.filter(({ instId }) => instId === instance.instId)
    passedSteps.forEach((step, at) => step.completeTime && (step.completeTime = times(at)))
    instance.createTime = accident.createTime
    tasks.at(-1)!.createTime = times(passedSteps.length - 2)
    if (accident.surveyTime) accident.surveyTime = times(4)
  })
})
