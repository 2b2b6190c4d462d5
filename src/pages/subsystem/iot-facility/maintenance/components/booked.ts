import type { Appointment, BuildingPlan, SiteCheck } from '@/api/service/maintenance'
import { useUnderWay } from '@/hooks/submit'
import { confirm, openSheet } from '@/runtime'
import { toDate } from '@/utils/dates'
import { isEmptyValue } from '@/utils/fields'
import { hasMenuAuth } from '@/utils/permissions'
import { joined } from '@/utils/text'
import ModeNotice from './mode-notice.vue'

/** What can be done about a booked test. */
export type Step = '进入测试' | '退出测试' | '结束'

/** Where its time stands when the list arrives. */
interface Moment {
  /** A start that nobody can read counts as one that has been. */
  started: boolean
  inRange: boolean
}

export interface State {
  label: string
  colour: string
  steps?: Step[]
}
type StateRule<Row> = State & { when: (row: Row & Moment) => boolean }

const [red, green, blue] = ['#FF6650', '#20B899', '#005AC3']

/** The first that holds. */
export const appointmentStates: StateRule<Appointment>[] = [
  { when: ({ maintenanceStart }) => maintenanceStart === 4, label: '审核已结束', colour: blue },
  { when: ({ applicationStatus }) => applicationStatus === 3, label: '审核未通过', colour: red },
  { when: ({ applicationStatus }) => applicationStatus === 4, label: '审核已失效', colour: red },
  { when: ({ applicationStatus }) => !applicationStatus || applicationStatus === 1, label: '待审核', colour: red },
  {
    when: ({ maintenanceStart, started }) => maintenanceStart === 1 && !started,
    label: '审核已通过', colour: green, steps: ['结束'],
  },
  {
    when: ({ maintenanceStart }) => maintenanceStart === 1 || maintenanceStart === 3,
    label: '审核已通过', colour: green, steps: ['结束', '进入测试'],
  },
  {
    when: ({ maintenanceStart }) => maintenanceStart === 2,
    label: '审核已通过', colour: green, steps: ['结束', '退出测试'],
  },
]

const isPassed = ({ started, inRange }: Moment) => started && !inRange
export const siteCheckStates: StateRule<SiteCheck>[] = [
  { when: ({ checkStatus }) => checkStatus === 2, label: '已结束', colour: blue },
  { when: ({ applyStatus }) => applyStatus === 2, label: '审核未通过', colour: red },
  { when: ({ applyStatus, started }) => applyStatus === 0 && !started, label: '待审核', colour: red },
  {
    when: check => (check.applyStatus === 0 || check.applyStatus === 1) && isPassed(check),
    label: '已过期', colour: red, steps: ['结束'],
  },
  {
    when: ({ applyStatus, checkStatus, started }) => applyStatus === 1 && checkStatus === 0 && !started,
    label: '已通过（未到时间）', colour: green, steps: ['结束'],
  },
  {
    when: ({ applyStatus, checkStatus, inRange }) => applyStatus === 1 && checkStatus === 0 && inRange,
    label: '已通过', colour: green, steps: ['结束', '进入测试'],
  },
  {
    when: ({ applyStatus, checkStatus, inRange }) => applyStatus === 0 && checkStatus === 0 && inRange,
    label: '未审批', colour: red,
  },
  {
    when: ({ applyStatus, checkStatus, inRange }) => applyStatus === 1 && checkStatus === 1 && inRange,
    label: '已通过', colour: green, steps: ['结束'],
  },
]

export const stateOf = <Row>(row: Row & Moment, states: StateRule<Row>[]): State | undefined =>
  states.find(({ when }) => when(row))

interface Booked {
  startTime?: string
  endTime?: string
  applicationStatus?: number
  maintenanceStart?: number
  applyStatus?: number
  checkStatus?: number
}
function momentOf({ startTime, endTime }: Booked): Moment {
  const [now, start, end] = [toDate(), toDate(startTime || 'none'), toDate(endTime || 'none')]
  return { started: !now.isBefore(start), inRange: now.isAfter(start) && now.isBefore(end) }
}

const codes = ['applicationStatus', 'maintenanceStart', 'applyStatus', 'checkStatus'] as const
/** A test or a check as the pages read it: its states may come as texts. */
export function bookedOf<Row extends Booked>(row: Row): Row & Moment {
  const read = codes.filter(code => !isEmptyValue(row[code])).map(code => [code, Number(row[code])])
  return { ...row, ...Object.fromEntries(read) as Booked, ...momentOf(row) }
}

/** Its two ends, neither of which is broken over two lines. */
export const spanOf = ({ startTime, endTime }: Appointment) =>
  [joined([startTime, endTime && '至'], ' '), endTime].filter(Boolean)

/** What a check on the spot covers. */
export const checkModes = [{ value: '1', text: '检查模式' }, { value: '2', text: '全覆盖模式' }]

/** A building takes a new test when all that it has are over. */
export const canOrderAfter = (appointments: Appointment[]) => appointments.every(
  ({ applicationStatus = 0, maintenanceStart }) => applicationStatus > 2 || maintenanceStart === 4,
)

/** A building with its tests as they stand when the list arrives. */
export function rowOf({ appointmentApplyVoList, ...building }: BuildingPlan) {
  const tests = (appointmentApplyVoList ?? []).map(bookedOf)
  return { ...building, tests, canOrder: canOrderAfter(tests) }
}

/** Where a test stands after a step, as its record says it. */
export const nextStart: Record<Step, number> = { 进入测试: 2, 退出测试: 3, 结束: 4 }

/** Who may not test can still end what was booked. */
export const allowedSteps = (state?: State) =>
  (state?.steps ?? []).filter(step => step === '结束' || hasMenuAuth('maintenanceSceneTest'))

export interface Notice {
  title: string
  text: string
  confirmText: string
  cancelText: string
}
/** `kind`: what is tested, in a word. */
export function noticeOf(step: Step, kind: string): Notice {
  return step === '进入测试'
    ? {
        title: `正在进入${kind}测试模式`, confirmText: '进入测试', cancelText: '取消操作',
        text: `请保持手机电量充足、手机网络情况良好开始维保后需停留在${kind}测试页面，退出页面后系统将退出${kind}模式`,
      }
    : {
        title: `确定退出${kind}测试模式`, confirmText: '确认退出', cancelText: '取消退出',
        text: `退出${kind}测试后，不可再进行设备测试否则将被判定为正常报警`,
      }
}
const maintenanceNotices: Record<Step, Notice> = {
  进入测试: {
    title: '正在进入维保测试模式', text: '30分钟内无测试记录上传,系统将自动退出维保测试模式', confirmText: '开始测试', cancelText: '暂不开始',
  },
  退出测试: {
    title: '确定暂停维保模式？', text: '暂停维保测试后，不可进行测试活动,否则将被判定为,正常报警', confirmText: '确定暂停', cancelText: '取消',
  },
  结束: {
    title: '确定结束维保模式？', text: '结束维保测试后，不可进行测试活动,否则将被判定为,正常报警', confirmText: '确定结束', cancelText: '取消',
  },
}

export const askInDialog = (kind: string) => (step: Step) => {
  const { text, ...options } = noticeOf(step, kind)
  return confirm(text, options)
}
/** The monthly maintenance takes the whole screen to say it. */
export const askOnScreen = async (step: Step) =>
  Boolean(await openSheet(ModeNotice, { notice: maintenanceNotices[step], isUrgent: step === '进入测试' }, { firm: true }))

/** Asks before a test enters, leaves or ends test mode, and tells the server; until it knows, that test is held. */
export function useTestSteps(list: Parameters<typeof useUnderWay>[0], ask: (step: Step) => Promise<boolean>) {
  const underWay = useUnderWay(list)
  return {
    isHeld: underWay.has,
    async take(id: string, step: Step, send: () => Promise<unknown>, change?: () => void) {
      if (await ask(step)) await underWay.submit(id, step, send, { change })
    },
  }
}
