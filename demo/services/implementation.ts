/*
 * Reports how sold projects are being carried out, for three groups of pages that word the same
 * data differently. Each handler calls enterBusiness first, then picks contracts by product, and
 * derives their state, money and steps through the helpers of sales.ts. Overviews group the
 * contracts by region, lists filter before they page, and details resolve one contract or one step
 * from its id. The tables of state labels serve both for output and for matching the filter a page
 * sends back.
 */
import dayjs from 'dayjs'
import { enterBusiness, products, refuseMissing } from '../business.ts'
import { units } from '../organisation.ts'
import { fileRefs } from '../pictures.ts'
import {
  amountOf, type Contract, contractById, contracts, isLate, nodesOf, projectOf, receivedOf, stateOf, type WorkNode,
  type WorkState, worksOf,
} from '../sales.ts'
import { type Call, service } from '../service.ts'
import { pageOf } from '../store.ts'

/**
 * An empty string switches a filter off, but projectName must still be a string, since it is
 * handed to includes.
 */
interface Filters {
  /**
   * Compared with the project's AREA_, which byRegion matches against unit ids, so this is an id
   * and not a name.
   */
  area: string
  city: string
  plaza: string
  projectName: string
  /**
   * First day of registration that still counts; the matching end day counts as well.
   */
  registerDateBegin: string
  registerDateEnd: string
  /**
   * Bounds for the contract's endDate, again with both days included.
   */
  agreedCompletionDateBegin: string
  agreedCompletionDateEnd: string
  pageNumber: number
  pageSize: number
}
/**
 * Compares days as text, which gives the right order as long as they are written year first with
 * leading zeros. Both ends are included, and an empty bound is open.
 */
const lies = (day: string, from: string, to: string) => (!from || day >= from) && (!to || day <= to)
const filtered = (works: Contract[], filters: Filters) => works.filter(work => {
  const { AREA_, CITY_, PLAZA_, PROJECT_NAME_ } = projectOf(work)
  return (!filters.area || AREA_ === filters.area) && (!filters.city || CITY_ === filters.city)
    && (!filters.plaza || PLAZA_ === filters.plaza) && PROJECT_NAME_.includes(filters.projectName)
    && lies(work.registerDate, filters.registerDateBegin, filters.registerDateEnd)
    && lies(work.endDate, filters.agreedCompletionDateBegin, filters.agreedCompletionDateEnd)
})

const count = (works: Contract[], state: WorkState) => works.filter(work => stateOf(work) === state).length
const add = (works: Contract[], amount: (work: Contract) => number) =>
  works.reduce((sum, work) => sum + amount(work), 0)
/**
 * Each level 3 unit gets a row even when it has no contracts, so row functions must cope with an
 * empty list.
 */
const byRegion = <Row>(product: string, row: (works: Contract[]) => Row) =>
  units.filter(({ level }) => level === 3).map(({ id, name }) =>
    ({ name, ...row(worksOf(product).filter(work => projectOf(work).AREA_ === id)) }))
const counts = (works: Contract[]) => ({
  allCount: works.length, finishCount: count(works, 'done'), runningCount: count(works, 'running'),
  unImplCount: count(works, 'waiting'), stopCount: count(works, 'paused'),
})

/**
 * queryFireList compares these labels with the executeStatus it receives, so rewording one also
 * changes which filter value matches.
 */
const fireStates: Record<WorkState, string> = { waiting: '待开始', running: '实施中', paused: '暂停', done: '完成' }

/** A step as the fire systems' pages write it: green when done, red when late, blue while under way. */
function lightOf({ progress, isLate }: WorkNode) {
  // Done is tested before late, so a step at 100 that finished late still shows green. A late step
  // at 40 shows red, not blue, and so does a late one that has not begun.
  if (progress === 100) return { LIGHT_STATUS_: 'Y', PROGRESS_STATUS_: '已完成' }
  if (isLate) return { LIGHT_STATUS_: 'R', PROGRESS_STATUS_: '已超期' }
  return progress ? { LIGHT_STATUS_: 'B', PROGRESS_STATUS_: '进行中' } : { LIGHT_STATUS_: '', PROGRESS_STATUS_: '未开始' }
}
const nodeById = (id: string) => {
  // A step's id starts with its contract's id, up to the first hyphen. Contract ids therefore must
  // not contain a hyphen themselves, or the lookup would use just a part of them.
  const contract = contractById(id.split('-')[0]) ?? refuseMissing()
  return nodesOf(contract).find(node => node.id === id) ?? refuseMissing()
}
/**
 * Files appear once the step has reached 100; until then the field is null.
 */
const fileFor = ({ nodeName, progress }: WorkNode, kind: string) =>
  (progress === 100 ? fileRefs('place', `${nodeName}${kind}.pdf`) : null)

service('/api/api-project-app/project/app/fireControl', {
  'POST getAppProjectView'({ user }) {
    enterBusiness(user)
    // The unpaid sum is the contract amount less what has been received: 500 agreed and 200
    // received leave 300. The unit's name is then renamed to area, the key this page reads.
    return byRegion('1', works => ({
      ...counts(works), allTotalMoney: add(works, amountOf), payTotalMoney: add(works, receivedOf),
      noPayTotalMoney: add(works, amountOf) - add(works, receivedOf),
    })).map(({ name, ...row }) => ({ area: name, ...row }))
  },
  'POST getFireAppView'({ user }) {
    enterBusiness(user)
    const { allCount, finishCount, runningCount, unImplCount, stopCount } = counts(worksOf('1'))
    return { allCount, inProgressCount: runningCount, toBeImplementedCount: unImplCount, stopCount, finishCount }
  },
  'POST queryFireList'({ user, body }: Call<Filters & { executeStatus: string }>) {
    enterBusiness(user)
    // Kept apart from the page cut out of it, because total has to count all matches.
    const found = filtered(worksOf('1'), body)
      .filter(work => !body.executeStatus || fireStates[stateOf(work)] === body.executeStatus)
    // The first step's person stands for the whole project, which presumes that a contract has at
    // least one step.
    const list = pageOf(found, body.pageNumber, body.pageSize).map(work => ({
      id: work.customId, projectName: projectOf(work).PROJECT_NAME_, registerDate: work.registerDate,
      agreedCompletionDate: work.endDate, ksaName: nodesOf(work)[0]!.person,
    }))
    return { list, total: found.length }
  },
  'POST getAppFireDetail'({ user, body }: Call<{ pkId: string }>) {
    enterBusiness(user)
    const work = contractById(body.pkId) ?? refuseMissing()
    const project = projectOf(work)
    const nodes = nodesOf(work)
    return {
      data: {
        PROJECT_NAME_: project.PROJECT_NAME_, INTENTION_PROJECT_: products[project.INTENTION_PROJECT_],
        AREA_: project.AREA_NAME_, CITY_: project.CITY_NAME_, REGISTER_DATE_: work.registerDate,
        AGREE_COMPLETION_DATE_: work.endDate, KBA_: project.CONTACTS_, KSA_: nodes[0]!.person,
        detailList: nodes.map(node => ({
          ID_: node.id, NODE_NAME_: node.nodeName, NODE_PERSON_NAME_: node.person, ...lightOf(node),
        })),
      },
    }
  },
  'POST getAppNodeDetail'({ user, body }: Call<{ pkId: string }>) {
    enterBusiness(user)
    const node = nodeById(body.pkId)
    // The new planned date exists just for a late step and lies 20 days after its finish. The
    // writer and the note appear as soon as progress is above 0, while the file waits for 100.
    return {
      nodeName: node.nodeName, title: `${node.nodeName}填报`, planBeginDate: node.begin, planFinishDate: node.finish,
      writePersonName: node.progress ? node.person : '', postponeStatus: node.isLate ? '已延期' : '未延期',
      postponePlanDate: node.isLate ? dayjs(node.finish).add(20, 'day').format('YYYY-MM-DD') : null,
      uploadFile: fileFor(node, '记录'), fillInstruction: node.progress ? '已按计划完成。\n现场情况见附件。' : null,
    }
  },
})

/**
 * The same four states as above in this page's own words; getProjectInfo matches implementStatus
 * against them.
 */
const machineStates: Record<WorkState, string> = { waiting: '待实施', running: '实施中', paused: '暂停', done: '竣工验收' }
const isBehind = (work: Contract) => nodesOf(work).some(node => node.isLate)
/**
 * Lateness is tested first, so a contract that is still waiting but has a late step reads 滞后 and
 * not 待开始.
 */
const projectState = (work: Contract) =>
  (isBehind(work) ? '滞后' : stateOf(work) === 'waiting' ? '待开始' : '实施中')
/**
 * Counts contracts, not bills: two received bills of the same name in one contract add one. A bill
 * without a receivedDate does not count.
 */
const paid = (works: Contract[], name: string) =>
  works.filter(({ bills }) => bills.some(bill => bill.name === name && bill.receivedDate)).length
/**
 * The order matters: in getAppProjectNode the position decides the verified rate, the remark and
 * whether there is a file.
 */
const systems = ['空调系统', '照明系统', '电梯系统']

service('/api/api-project-app/project/app/electricControl', {
  'POST getAppProjectView'({ user }) {
    enterBusiness(user)
    // postPonePayCount counts a contract once however many of its bills are late.
    return byRegion('8', works => ({
      ...counts(works), firstPaymentCount: paid(works, '首付款'), progressPaymentCount: paid(works, '进度款'),
      finalPaymentCount: paid(works, '尾款'), qualityGuaranteeCount: paid(works, '质保金'),
      postPonePayCount: works.filter(({ bills }) => bills.some(isLate)).length,
    })).map(({ name, ...row }) => ({ area: name, ...row }))
  },
  'POST getProjectInfo'({ user, body }: Call<Filters & { implementStatus: string; projectStatus: string }>) {
    enterBusiness(user)
    // The two status filters are independent: one looks at the contract's state, the other also at
    // whether a step is late, so both can apply at once.
    const found = filtered(worksOf('8'), body).filter(work =>
      (!body.implementStatus || machineStates[stateOf(work)] === body.implementStatus)
      && (!body.projectStatus || projectState(work) === body.projectStatus))
    const list = pageOf(found, body.pageNumber, body.pageSize).map(work => {
      // The actual dates follow from the state: no start while waiting, and no finish until done,
      // when the agreed end date is given.
      const state = stateOf(work)
      return {
        id: work.customId, projectName: projectOf(work).PROJECT_NAME_, registerDate: work.registerDate,
        agreedCompletionDate: work.endDate, actualBeginDate: state === 'waiting' ? null : work.startDate,
        actualFinishDate: state === 'done' ? work.endDate : null, personName: nodesOf(work)[0]!.person,
        implementStatus: machineStates[state],
      }
    })
    return { list, total: found.length }
  },
  'POST getAppProjectDetail'({ user, body }: Call<{ ID_: string }>) {
    enterBusiness(user)
    const work = contractById(body.ID_) ?? refuseMissing()
    const project = projectOf(work)
    const nodes = nodesOf(work)
    // In the steps, progressStatus is a number unless the step is paused, when it becomes the word
    // 暂停; a helper left empty becomes null.
    return {
      projectName: project.PROJECT_NAME_, intentionProject: products[project.INTENTION_PROJECT_],
      areaName: project.AREA_NAME_, cityName: project.CITY_NAME_, registerDate: work.registerDate,
      agreeCompletionDate: work.endDate, kbaName: project.CONTACTS_, ksaName: nodes[0]!.person,
      detailList: nodes.map(({ id, masterNodeName, nodeName, progress, isPaused, person, helper }) => ({
        id, masterNodeName, nodeName, progressStatus: isPaused ? '暂停' : progress, nodePersonAName: person,
        nodePersonBName: helper || null,
      })),
    }
  },
  'POST getAppProjectNode'({ user, body }: Call<{ detailId: string }>) {
    enterBusiness(user)
    const node = nodeById(body.detailId)
    // nodeById has already looked up the same prefix, so the contract is known to exist here.
    const work = contractById(body.detailId.split('-')[0])!
    // The planning step lists the contract's whole schedule; other steps list one row for each
    // entry of systems.
    const isPlan = node.nodeName === '编制计划'
    // Verified rates trail the step's progress by 5 points per row: 60 gives 60%, 55% and 50%.
    // Math.max keeps them from going below zero, so 5 gives 5%, 0% and 0%. The third row has no
    // file, and the remark stands on the first row alone.
    return {
      nodeName: node.nodeName, title: `${node.nodeName}填报`, planBeginDate: node.begin, planFinishDate: node.finish,
      actualBeginDate: node.progress ? node.begin : null, actualFinishDate: node.progress === 100 ? node.finish : null,
      writePersonName: node.progress ? node.person : null, sign: node.progress === 100 ? node.person : null,
      fillInstruction: node.progress ? '按计划推进。\n详见附件。' : null, uploadFile: fileFor(node, '记录'),
      otherFile: fileFor(node, '资料'),
      detailList: isPlan
        ? nodesOf(work).map(({ masterNodeName, nodeName, begin, finish, person, helper }) => ({
            masterNodeName, nodeName, planBeginDate: begin, planFinishDate: finish, nodePersonAName: person,
            nodePersonBName: helper,
          }))
        : systems.map((systemName, index) => ({
            systemName, collectRate: `${node.progress}%`, verifyRate: `${Math.max(0, node.progress - index * 5)}%`,
            implementRate: `${node.progress}%`, remark: index ? null : '已核对',
            rateFile: index === 2 ? null : fileRefs('place', `${systemName}${node.nodeName}进度表.xlsx`),
          })),
    }
  },
})

/**
 * The key order is also the order of executeStateList in the reply. The codes are strings to match
 * executeState from the request, and are turned into numbers on the way out.
 */
const renovation: Record<WorkState, string> = { running: '1', waiting: '0', paused: '2', done: '3' }
/** The step under way ends within a week. */
const isPressing = (work: Contract) => stateOf(work) === 'running' && !isBehind(work) && nodesOf(work)
  .some(({ progress, finish }) => progress > 0 && progress < 100 && dayjs(finish).diff(dayjs(), 'day') < 7)

service('/api/api-project/jpaas-project/fireexecute', {
  'GET projectOverview'({ user, query }) {
    enterBusiness(user)
    // Unlike the two services above, this overview takes the product from the query.
    return byRegion(query.intentionProject!, works => {
      const { allCount, finishCount, runningCount, unImplCount, stopCount } = counts(works)
      const total = add(works, amountOf)
      // A contract is never counted both yellow and red, as isPressing leaves out those that are
      // behind. Its day difference drops fractions: at 9:00, a finish seven calendar days ahead is
      // 6 days and 15 hours away, gives 6 and counts as pressing. Money is given in units of ten
      // thousand, so 500,000 agreed with 125,000 received reads 50, 12.5 and a ratio of 0.25. With
      // nothing agreed the ratio is null, which avoids dividing by zero.
      return {
        totalNum: allCount, completeNum: finishCount, progressNum: runningCount, waitBeginNum: unImplCount,
        stopNum: stopCount, yellowLightNum: works.filter(isPressing).length, redLightNum: works.filter(isBehind).length,
        totalMoney: total / 10_000, totalReceiveMoney: add(works, receivedOf) / 10_000,
        receivedRatio: total ? add(works, receivedOf) / total : null,
      }
    }).map(({ name, ...row }) => ({ areaName: name, ...row }))
  },
  'POST list'({ user, body }: Call<{
    projectName: string; executeState: string; pageNo: number; pageSize: number
  }>) {
    enterBusiness(user)
    // Filtered by name before state, so that the number beside each state stays the same whichever
    // state is selected; total and the page come from the narrower list.
    const named = worksOf('20').filter(work => projectOf(work).PROJECT_NAME_.includes(body.projectName))
    const found = named.filter(work => !body.executeState || renovation[stateOf(work)] === body.executeState)
    return {
      total: found.length,
      executeStateList: Object.entries(renovation).map(([state, code]) =>
        ({ state: Number(code), num: count(named, state as WorkState) })),
      list: pageOf(found, body.pageNo, body.pageSize).map(work => ({
        executeId: work.customId, projectName: projectOf(work).PROJECT_NAME_, startDate: work.startDate,
        endDate: work.endDate, businessLeaderName: projectOf(work).SEARCH_MAN_NAME_ ?? null,
        skillLeaderName: nodesOf(work)[0]!.person,
      })),
    }
  },
  'POST info'({ user, body }: Call<{ id: string }>) {
    enterBusiness(user)
    const work = contracts.find(({ customId }) => customId === body.id) ?? refuseMissing()
    const project = projectOf(work)
    const nodes = nodesOf(work)
    // Of what lightOf returns, only the wording is used here, so a late step reads 已超期 by the same
    // order of tests as on the fire pages.
    return {
      projectName: project.PROJECT_NAME_, intentionProjectName: products[project.INTENTION_PROJECT_],
      areaName: project.AREA_NAME_, cityName: project.CITY_NAME_, plazaName: project.PLAZA_NAME_,
      startDate: work.startDate, endDate: work.endDate, businessLeaderName: project.SEARCH_MAN_NAME_ ?? null,
      skillLeaderName: nodes[0]!.person,
      nodeList: nodes.map(node => ({ name: node.nodeName, progressName: lightOf(node).PROGRESS_STATUS_ })),
    }
  },
})
