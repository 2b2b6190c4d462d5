/*
 * Derives quotations, contracts and the progress of work from the business projects. quote gives a
 * project its first quotation, and sign turns a scheme of it into a contract with four bills. The
 * state they share is STATUS_NAME_ on the project: quote and sign write it, and the seeded
 * quotations and contracts follow it. Progress is not stored: nodesOf works it out from the
 * contract's start and the clock, and stateOf sums it up.
 */
import dayjs from 'dayjs'
import {
  type BusinessProject, businessProjectById, businessProjects, customerById, products, wordOf,
} from './business.ts'
import { members } from './organisation.ts'
import { fileRefs } from './pictures.ts'
import { newId, table } from './store.ts'
import { hoursAgo } from './time.ts'

const dayAfter = (day: unknown, days: number) => dayjs(String(day)).add(days, 'day').format('YYYY-MM-DD')
/**
 * A day is over from the next day on, so a bill due today is not late yet.
 */
const isOver = (day: string) => dayjs(day).isBefore(dayjs(), 'day')

// ---- quotations ------------------------------------------------------------------------------------

export interface Scheme {
  id: string
  /**
   * The scheme's number within its quotation, from 1.
   */
  priceCount: number
  priceTitle: string
  priceDescription: string
  totolIncome: number
  totolCost: number
  customerAttach: string | null
  initAttach: string | null
}
export interface Quotation {
  id: string
  projectId: string
  createTime: string
  /**
   * In the order of priceCount. The last one is the current offer, on which sign falls back.
   */
  schemes: Scheme[]
  /** What the customer said of it. */
  feedBack?: { recordId: string; feedBack: string; feedBackReason: string; feedContent: string; time: string }
  isDeveloped: boolean
}

export const accepted = '接受报价'
export const feedbackTypes = [
  { name: accepted, value: '1', reasons: [] },
  { name: '价格偏高', value: '2', reasons: ['超出预算', '高于同行报价'] },
  { name: '方案需调整', value: '3', reasons: ['点位数量不符', '工期过长', '设备品牌不符'] },
]

/** What a project is worth, in yuan: its last quotation, and its contract once it is signed. */
const worth = (project: BusinessProject) => (Number(project.PREDICT_AMOUNT_) || 30) * 10_000

/**
 * Earlier schemes cost 12 percent more than the last. A project without a predicted amount counts
 * as 30 times 10,000: its last scheme has an income of 300,000 and a cost of 210,000, an earlier
 * one an income of 336,000. number may be 3 at most, as the title takes its numeral from a string
 * of three.
 */
function schemeOf(project: BusinessProject, number: number, last: number): Scheme {
  const totolIncome = worth(project) * (number === last ? 1 : 1.12)
  const title = `${products[project.INTENTION_PROJECT_]}方案${'一二三'[number - 1]}`
  // Of three schemes, the middle one has no files.
  const hasFiles = number === last || number === 1
  return {
    id: newId(), priceCount: number, priceTitle: title, totolIncome, totolCost: Math.round(totolIncome * 0.7),
    priceDescription: number === 1 ? '标准配置' : '按客户意见调整点位数量',
    customerAttach: hasFiles ? fileRefs('place', `${title}（客户版）.pdf`) : null,
    initAttach: number === 1 ? fileRefs('place', `${title}测算.xlsx`) : null,
  }
}

/** The newest first. */
export const quotations = table<Quotation>(() =>
  businessProjects.filter(({ EXAMINE_STATUS_ }) => EXAMINE_STATUS_ === '2').map((project, index) => {
    const last = 1 + (index % 3)
    // A signed project gets feedback that accepts the last scheme. The income of that scheme is
    // worth(project), the same total its seeded contract is made from.
    const isSigned = project.STATUS_NAME_ === '已签约'
    const schemes = Array.from({ length: last }, (_, at) => schemeOf(project, at + 1, last))
    return {
      id: `2400000000000000${String(index + 1).padStart(3, '0')}`, projectId: project.ID_, schemes, isDeveloped: isSigned,
      createTime: `${dayAfter(project.CONTACT_DATE_, 6)} 10:20:00`,
      ...(isSigned && {
        feedBack: {
          recordId: schemes.at(-1)!.id, feedBack: accepted, feedBackReason: '', feedContent: '价格在预算之内。',
          time: `${dayAfter(project.CONTACT_DATE_, 9)} 15:40:00`,
        },
      }),
    }
  }))
/** A project has been approved: it gets its first quotation. */
export function quote(project: BusinessProject) {
  // number and last are both 1, so the single scheme carries the full worth without the 12
  // percent.
  quotations.unshift({
    id: newId(), projectId: project.ID_, createTime: hoursAgo(), schemes: [schemeOf(project, 1, 1)], isDeveloped: false,
  })
  project.STATUS_NAME_ = '已报价'
}
export const quotationById = (id: unknown) => quotations.find(one => one.id === id)
export const projectOf = ({ projectId }: { projectId: string }) => businessProjectById(projectId)!

/** The subjects of a scheme add up to its total. */
export const subjectsOf = ({ totolIncome, totolCost }: Scheme) =>
  [['设备费', 0.6], ['施工费', 0.3], ['技术服务费', 0.1]].map(([priceSubject, share]) => ({
    priceSubject, income: Math.round(totolIncome * Number(share)), cost: Math.round(totolCost * Number(share)),
  }))

// ---- contracts ---------------------------------------------------------------------------------------

export interface Bill {
  billId: string
  name: string
  amount: number
  /** When it is due, and when it was paid. */
  dueDate: string
  /**
   * Empty while unpaid, which is what receivedOf and isLate go by.
   */
  receivedDate: string
}
export interface Contract {
  customId: string
  projectId: string
  registerDate: string
  startDate: string
  endDate: string
  bills: Bill[]
  /** The work rests. */
  isPaused: boolean
}

/**
 * Name, percentage, and days from registration to the due date. The percentages must add up to
 * 100, because amountOf takes the contract's worth from its bills: 300,000 becomes 90,000,
 * 150,000, 45,000 and 15,000.
 */
const instalments = [['首付款', 30, 7], ['进度款', 50, 60], ['尾款', 15, 130], ['质保金', 5, 240]] as const

function contractOf({ ID_: projectId }: BusinessProject, index: number, registerDate: string, total: number): Contract {
  // The 150 days from here to endDate are the span that nodesOf divides among the steps, so the
  // two figures belong together.
  const startDate = dayAfter(registerDate, 10)
  return {
    customId: `2500000000000000${String(index + 1).padStart(3, '0')}`, projectId, registerDate, startDate,
    endDate: dayAfter(startDate, 150), isPaused: index % 11 === 6,
    bills: instalments.map(([name, percent, days], at) => {
      // A bill past this day counts as paid on it, unless (index + at) % 7 is 5: for index 3 the
      // third bill stays open and becomes late.
      const dueDate = dayAfter(registerDate, days)
      return {
        billId: `ZD${String(index + 1).padStart(4, '0')}${at + 1}`, name, dueDate, amount: (total * percent) / 100,
        // Some customers pay late.
        receivedDate: isOver(dueDate) && (index + at) % 7 !== 5 ? dueDate : '',
      }
    }),
  }
}
/** The newest first. */
export const contracts = table<Contract>(() =>
  businessProjects.filter(({ STATUS_NAME_ }) => STATUS_NAME_ === '已签约')
    .map((project, index) => contractOf(project, index, dayAfter(project.CONTACT_DATE_, 15), worth(project))))
/** The customer has accepted a scheme: at its price the contract is signed, and some days later its work begins. */
export function sign(quotation: Quotation, schemeId: unknown) {
  const project = projectOf(quotation)
  // Accepting again changes nothing, so no second contract arises.
  if (project.STATUS_NAME_ === '已签约') return
  // An unknown schemeId falls back on the last scheme.
  const { totolIncome } = quotation.schemes.find(({ id }) => id === schemeId) ?? quotation.schemes.at(-1)!
  // The present length serves as the next index, which gives a fresh number as long as no contract
  // is removed. isPaused is reset because contractOf would pause by index, for instance at 6 or
  // 17.
  contracts.unshift({
    ...contractOf(project, contracts.length, dayjs().format('YYYY-MM-DD'), totolIncome), isPaused: false,
  })
  project.STATUS_NAME_ = '已签约'
  quotation.isDeveloped = true
}
export const contractById = (id: unknown) => contracts.find(({ customId }) => customId === id)
const sum = (bills: Bill[]) => bills.reduce((total, { amount }) => total + amount, 0)
/** A contract is worth what its bills add up to. */
export const amountOf = ({ bills }: Contract) => sum(bills)
export const receivedOf = ({ bills }: Contract) => sum(bills.filter(({ receivedDate }) => receivedDate))
export const isLate = ({ dueDate, receivedDate }: Bill) => !receivedDate && isOver(dueDate)

// ---- what is carried out -----------------------------------------------------------------------------

/** The steps of each product under their headings; each takes its share of the time. */
const plans: Record<string, [master: string, nodes: string[]][]> = {
  1: [['实施', ['合同交底', '现场勘察', '设备采购', '设备安装', '系统调试', '竣工验收', '复盘总结']]],
  8: [
    ['前期准备', ['编制计划', '信息收集及验证', '服务器安装配置']],
    ['系统实施', ['子系统联调', 'IT部署调试', '实施平台录入', '系统前端配置']],
    ['验收移交', ['点位功能自查', '互查互验', '竣工验收', '复盘总结']],
  ],
  20: [['改造', ['设计深化', '材料进场', '改造施工', '联动调试', '消防验收']]],
}

export interface WorkNode {
  id: string
  masterNodeName: string
  nodeName: string
  begin: string
  finish: string
  /** In percent. */
  progress: number
  isLate: boolean
  isPaused: boolean
  person: string
  helper: string
}

/**
 * Passes over the first four members and repeats after thirty, so members needs at least 34
 * entries.
 */
const personOf = (index: number) => members[4 + (index % 30)]!.fullName

/** How far each step is, by the clock. */
export function nodesOf(contract: Contract): WorkNode[] {
  // A product without an entry in plans yields no steps.
  const plan = plans[projectOf(contract).INTENTION_PROJECT_] ?? []
  const names = plan.flatMap(([master, nodes]) => nodes.map(node => [master, node] as const))
  // Seven steps get 21 days each, five get 30 and eleven get 14. Through the rounding, eleven
  // steps take 154 days and run slightly past endDate.
  const length = Math.round(150 / names.length)
  // The contract's number, from the three digits contractOf puts at the end. It decides who does
  // the work and whether a step lags.
  const number = Number(contract.customId.slice(-3))
  return names.map(([masterNodeName, nodeName], index) => {
    const begin = dayAfter(contract.startDate, index * length)
    const finish = dayAfter(begin, length - 1)
    // The share of the step's days gone by, in percent: 10 days into a step of 21 give 48. It is
    // negative before the step begins and 100 or more once it is over.
    const passed = Math.round((dayjs().diff(dayjs(begin), 'day') / length) * 100)
    // Now and then the step before the present one is not done yet.
    const isBehind = isOver(finish) && passed < 200 && number % 4 === 1
    // Below 200 percent, only the step that ended last can lag; it shows 80 in contracts numbered
    // 1, 5, 9 and so on. Other steps stay at 95 or less until finish is past, so 100 means the
    // step is over.
    return {
      id: `${contract.customId}-${index + 1}`, masterNodeName, nodeName, begin, finish, isLate: isBehind,
      progress: isBehind ? 80 : Math.max(0, Math.min(isOver(finish) ? 100 : 95, passed)),
      isPaused: contract.isPaused && passed > 0 && passed < 100,
      person: personOf(number + index), helper: index % 4 === 3 ? '' : personOf(number + index + 7),
    }
  })
}

export type WorkState = 'waiting' | 'running' | 'paused' | 'done'
export function stateOf(contract: Contract): WorkState {
  // The order matters: a contract still waits on its start day, and one whose steps are all at 100
  // is done even if it was paused. A lagging step at 80 keeps it from being done.
  if (!isOver(contract.startDate)) return 'waiting'
  if (nodesOf(contract).every(({ progress }) => progress === 100)) return 'done'
  return contract.isPaused ? 'paused' : 'running'
}
/** Those whose implementation is followed for a product. */
export const worksOf = (product: string) =>
  contracts.filter(contract => projectOf(contract).INTENTION_PROJECT_ === product)

/**
 * The customer has to exist, as aboutProject reads its fields without a check.
 */
export const customerOf = (project: BusinessProject) => customerById(project.CUSTOMER_ID_)!
/** What quotations and contracts say of a project alike. */
export const aboutProject = (project: BusinessProject) => {
  const customer = customerOf(project)
  return {
    projectName: project.PROJECT_NAME_, cusName: customer.CUS_NAME_,
    cusLevel: wordOf('M_CusLevel', customer.CUS_LEVEL_),
    industryType: wordOf('M_IndustryType', customer.INDUSTRY_TYPE_), contacts: project.CONTACTS_, phone: project.PHONE_,
    intentionProject: products[project.INTENTION_PROJECT_],
    intentionType: wordOf('M_IntentionType', project.INTENTION_TYPE_), buildCount: project.BUILD_COUNT_,
    buildSquare: project.BUILD_SQUARE_,
  }
}
