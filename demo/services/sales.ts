/*
 * Serves quotations, the customer's answers to them, and contracts with their bills. Requests for
 * business records call enterBusiness before reading, and the choices for the feedback form are
 * served without it. The price list and the feedback list share one search, and both detail
 * requests share one record. Saving an accepted answer signs the quotation, which links the two
 * halves. Much of a contract's detail is worked out from its amount and number at each request
 * rather than stored.
 */
import { type BusinessProject, enterBusiness, products, refuseMissing, wordOf } from '../business.ts'
import { fileRefs } from '../pictures.ts'
import {
  aboutProject, accepted, amountOf, contractById, contracts, feedbackTypes, projectOf, type Quotation, quotationById,
  quotations, sign, subjectsOf,
} from '../sales.ts'
import { type Call, service } from '../service.ts'
import { pageOf } from '../store.ts'
import { hoursAgo } from '../time.ts'

interface Search {
  pageNo: number
  pageSize: number
  params?: { keyword?: string }
}
/**
 * The name is looked up on the project, as the search does not read one from the quotation. The
 * count is taken before paging, so it covers all matches.
 */
const found = ({ params, pageNo, pageSize }: Search) => {
  const rows = quotations.filter(one => projectOf(one).PROJECT_NAME_.includes(params?.keyword ?? ''))
  return { rows: pageOf(rows, pageNo, pageSize), totalCount: rows.length }
}
/**
 * Read from the project at each request, so a quotation shows as 已成交 as soon as its project is
 * 已签约, with no second state to keep in step.
 */
const statusOf = (quotation: Quotation) => (projectOf(quotation).STATUS_NAME_ === '已签约' ? '已成交' : '报价中')
/**
 * The last scheme is the current price. A quotation must have at least one scheme, or this throws.
 */
const lastPrice = ({ schemes }: Quotation) => schemes.at(-1)!.totolIncome

/** The same record for whoever reads it and whoever notes the answer to it. */
function quotationRecord({ user, query }: Call) {
  // Entry is checked before the lookup, so a user who may not enter does not learn whether an id
  // exists.
  enterBusiness(user)
  const one = quotationById(query.id) ?? refuseMissing()
  return { id: one.id, ...aboutProject(projectOf(one)), prciceRecordList: one.schemes }
}

service('/api/api-project-app/project/app/quotation/price', {
  'POST priceQuery'({ user, body }: Call<Search>) {
    enterBusiness(user)
    const { rows, totalCount } = found(body)
    return {
      totalCount,
      data: rows.map(one => ({
        id: one.id, projectName: projectOf(one).PROJECT_NAME_, priceMoney: lastPrice(one), priceStatus: statusOf(one),
        createTime: one.createTime, developmentEvaluate: one.isDeveloped ? '已评估' : '待评估',
        integrityEvaluate: one.schemes.length > 1 ? '资料完整' : '待补充',
      })),
    }
  },
  'GET priceDetail': quotationRecord,
  'GET priceRecordDetail'({ user, query }) {
    enterBusiness(user)
    // The id here is that of a scheme, not of a quotation, so the quotation is found through the
    // schemes it holds. Its own id goes back as priceId.
    const one = quotations.find(({ schemes }) => schemes.some(({ id }) => id === query.id)) ?? refuseMissing()
    // This cannot miss, as the quotation was chosen for holding this very scheme.
    const scheme = one.schemes.find(({ id }) => id === query.id)!
    const profit = scheme.totolIncome - scheme.totolCost
    // Expenses are put at 5% of income. With an income of 1,000,000 and a cost of 700,000, the
    // profit is 300,000, expenses are 50,000 and 250,000 is left.
    const expenses = Math.round(scheme.totolIncome * 0.05)
    // Multiplying by 1000 and dividing by 10 after rounding keeps one decimal: 123,456 of
    // 1,000,000 gives 12.3.
    const percent = (part: number) => Math.round((part / scheme.totolIncome) * 1000) / 10
    return {
      ...aboutProject(projectOf(one)), ...scheme, priceId: one.id, createByName: '林晓岚',
      priceSubjectList: subjectsOf(scheme),
      grossProfit: expenses, grossProfitrate: percent(expenses), netProfit: profit - expenses,
      netProfitrate: percent(profit - expenses),
    }
  },
  'POST priceFeedbackQuery'({ user, body }: Call<Search>) {
    enterBusiness(user)
    // The same search as for prices, but the rows tell whether an answer was noted and when; the
    // time is null until then.
    const { rows, totalCount } = found(body)
    return {
      totalCount,
      data: rows.map(one => ({
        id: one.id, projectName: projectOf(one).PROJECT_NAME_, priceMoney: lastPrice(one), priceStatus: statusOf(one),
        feeCreateTime: one.feedBack?.time ?? null, priceFeedBack: one.feedBack ? 1 : 0,
        developFeedBack: one.isDeveloped ? 1 : 0,
      })),
    }
  },
  'GET priceFeedbackDetail': quotationRecord,
  'GET getFeedBackType': () => feedbackTypes.map(({ name, value }) => ({ name, value })),
  'GET getFeedBackReason': ({ query }) =>
    feedbackTypes.find(({ value }) => value === query.value)?.reasons.map(name => ({ name, value: name })) ?? [],
  'POST priceFeedbackSave'({ user, body }: Call<Record<string, string>>) {
    enterBusiness(user)
    // The lines after this rely on refuseMissing not returning.
    const one = quotationById(body.priceId) ?? refuseMissing()
    // Fields left out are kept as empty text, so the stored answer has the same shape whatever the
    // form sent.
    const { recordId = '', feedBack = '', feedBackReason = '', feedContent = '' } = body
    // A quotation holds one answer, so saving again replaces the earlier one and its time.
    one.feedBack = { recordId, feedBack, feedBackReason, feedContent, time: hoursAgo() }
    // Acceptance is the one answer with a further effect. recordId tells sign which scheme was
    // agreed on.
    if (feedBack === accepted) sign(one, recordId)
    return null
  },
})

const projectFile = (name: string) => fileRefs('place', `${name}合同（双章版）.pdf`)
/**
 * The part that is the same for all bills of a contract; the caller spreads it into each row and
 * adds the bill's own figures.
 */
const billNames = (project: BusinessProject) => ({
  customerNo: aboutProject(project).cusName, projectName: project.PROJECT_NAME_, projectId: project.ID_,
  intentionProjectName: products[project.INTENTION_PROJECT_], feeTypeName: '合同款',
})
/**
 * Takes 6% tax out of an amount that includes it: 106,000 gives 100,000. Rounding is to whole
 * units, so the tax is taken as the difference, which makes both parts add up to the total again.
 */
const untaxed = (amount: number) => Math.round(amount / 1.06)

service('/api/api-project-app/project/app/custom', {
  'POST list'({ user, body }: Call<{ pageNo: number; pageSize: number; projectName?: string }>) {
    enterBusiness(user)
    // Without a name the search matches all contracts.
    const rows = contracts.filter(one => projectOf(one).PROJECT_NAME_.includes(body.projectName ?? ''))
    return {
      total: rows.length,
      list: pageOf(rows, body.pageNo, body.pageSize).map(one => {
        const { projectName, cusName, intentionProject } = aboutProject(projectOf(one))
        // A pause outranks the dates: a paused contract shows 暂停 even after its end. The end is
        // compared with the present time as text.
        return {
          customId: one.customId, projectName, cusName, intentionProjectName: intentionProject,
          registerDate: one.registerDate, totalMoney: amountOf(one), contStatusName: '已生效',
          exeStatusName: one.isPaused ? '暂停' : one.endDate < hoursAgo() ? '已完成' : '执行中',
        }
      }),
    }
  },
  'POST detail'({ user, body }: Call<{ customId: string }>) {
    enterBusiness(user)
    const one = contractById(body.customId) ?? refuseMissing()
    const project = projectOf(one)
    const about = aboutProject(project)
    const totalMoney = amountOf(one)
    // The last three digits of the number, less one, vary the sample details: a number ending in
    // 005 gives 4, hence a rent, as 4 divides by 4, and a device contract, as it does not divide
    // by 5. The same contract shows the same details each time.
    const index = Number(one.customId.slice(-3)) - 1
    // Bills appear twice, as amounts due with their tax and as collections. A collection's share
    // is in percent, so 300,000 of 1,000,000 gives 30. 质保金 has no period.
    return {
      areaValue: project.AREA_NAME_, cityValue: project.CITY_NAME_, plazaValue: project.PLAZA_NAME_,
      projectName: about.projectName, cusName: about.cusName, cusLevelName: about.cusLevel,
      buildSquare: Number(about.buildSquare) / 10_000, industryTypeName: about.industryType, startNode: '合同签订',
      startDate: one.startDate, endDate: one.endDate, intentionProjectName: about.intentionProject,
      projectSourceName: wordOf('project_source', project.PROJECT_SOURCE_), continuedDays: 150, guaranteedMonth: 24,
      standardYn: index % 3 ? '1' : '0', secondPartyName: 'Norvane科技有限公司', rentAmt: index % 4 ? null : 12_000,
      rentLimit: index % 4 ? null : 3, preparedYnName: '否', reFeeYnName: '否', totalMoney,
      totalMoneyWithoutTax: untaxed(totalMoney), tax: totalMoney - untaxed(totalMoney), description: '按合同约定分期付款。',
      registerDate: one.registerDate, contAttach: projectFile(about.projectName), otherAttach: null,
      billList: one.bills.map(bill => ({
        subjectName: bill.name, billAmt: bill.amount, billAmtWithoutTax: untaxed(bill.amount), taxRatio: 0.06,
        transTypeName: '否', period: bill.name === '质保金' ? null : [one.registerDate, bill.dueDate],
      })),
      collectList: one.bills.map(bill => ({
        collSubjectName: bill.name, collRatio: (bill.amount / totalMoney) * 100, collExpectAmt: bill.amount,
        collExpectDate: bill.dueDate, collReceivedAmt: bill.receivedDate ? bill.amount : 0,
        collReceivedDate: bill.receivedDate,
      })),
      deviceList: index % 5 ? [{
        deviceName: '前端设备采购合同', supName: '海岳智能设备有限公司', frameYn: '是', signDate: one.startDate,
        deviceAmt: totalMoney * 0.3, payedAmt: totalMoney * 0.2,
      }] : null,
      constList: [{
        constName: '安装施工分包合同', supName: '安捷消防维保有限公司', standard: '是', signDate: one.startDate,
        cond: '按进度付款', startDate: one.startDate, endDate: one.endDate, totalAmt: totalMoney * 0.2,
        payedAmt: totalMoney * 0.1,
      }],
    }
  },
  'POST bill/detail'({ user, body }: Call<{ customId: string }>) {
    // A bill counts as paid in full or not at all: with a received date the whole amount is
    // received, without one 0.
    enterBusiness(user)
    const one = contractById(body.customId) ?? refuseMissing()
    // The table heads the bill's name by "cusName" and the customer by "customerNo".
    return {
      list: one.bills.map(({ name, billId, amount, receivedDate }) => ({
        ...billNames(projectOf(one)), cusName: name, billId, billAmt: amount, receivedAmt: receivedDate ? amount : 0,
        receivedTime: receivedDate,
      })),
    }
  },
})
