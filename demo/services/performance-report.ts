/*
 * Computes sales reports from contracts and their bills, grouped by area, city, plaza, product or
 * department. Every handler starts with contractsFor, which cuts the contracts down to the user's
 * units and the filter. The grouping helpers then split that selection and hand each part to a row
 * function: figures for units, departmentRow or profitRow for departments and products,
 * contractRow for single contracts. Most results go through paged last, so totals are worked out
 * over the whole selection and not over one page. Ages of bills and contracts are measured against
 * the current day, so the same data gives other figures later.
 */
import dayjs from 'dayjs'
import { businessDictionaries, enterBusiness, products } from '../business.ts'
import { units, unitsBelow, unitsOf } from '../organisation.ts'
import type { Account } from '../people.ts'
import {
  aboutProject, amountOf, type Bill, type Contract, contracts, customerOf, projectOf, receivedOf,
} from '../sales.ts'
import { type Call, service } from '../service.ts'
import { pageOf } from '../store.ts'

/**
 * The filter fields may be missing, the page fields may not. The sources, product types and
 * departments can be comma-separated lists, while area, city and plaza take a single code under
 * either of two names.
 */
type Params = Partial<Record<
  'startDate' | 'endDate' | 'projectSource' | 'prodType' | 'prodTypeSub' | 'area' | 'city' | 'plaza' | 'businessDepart'
  | 'areaCode' | 'cityCode' | 'plazaCode' | 'transTimeStart' | 'transTimeEnd', string
>> & { pageNo: number; pageSize: number }

/** The classes of products and the departments that sell them. */
const classes: Record<string, string[]> = {
  1: ['5', '6', '9', '11', '16', '17'], 2: ['1', '8', '10', '12', '13', '19', '20', '24'],
  3: ['2', '3', '4', '7', '14', '15'],
}
/**
 * Tested in order, with '4' for whatever is left. Departments '1' and '2' share out class 2
 * between them, class 1 goes to '3' and class 3 falls through to '4': product '20' gives '1', '10'
 * gives '2', '9' gives '3' and '14' gives '4'.
 */
const departmentOf = (product: string) =>
  (['1', '12', '19', '20', '24'].includes(product) ? '1' : ['8', '10', '13'].includes(product) ? '2'
    : classes[1]!.includes(product) ? '3' : '4')
const departments = Object.entries(businessDictionaries.businessDepart!)

/**
 * Compares days as text, so both sides need the same year-first format. The bounds are inclusive,
 * and a missing one is open.
 */
const isWithin = (day: string, from?: string, to?: string) => (!from || day >= from) && (!to || day <= to)
/**
 * An empty list lets every value pass. Entries are compared whole, so '1,13' holds '13' but not
 * '3'.
 */
const holds = (list: string | undefined, value: string) => !list || list.split(',').includes(value)

/** The contracts of a user's own units that the period and the filter leave. */
function contractsFor(user: Account, body: Params) {
  enterBusiness(user)
  // Collected once as a set, since it is asked for every contract.
  const own = new Set(unitsOf(user).flatMap(({ id }) => unitsBelow(id)).map(({ id }) => id))
  return contracts.filter(contract => {
    const project = projectOf(contract)
    const product = project.INTENTION_PROJECT_
    const { AREA_: area, CITY_: city, PLAZA_: plaza } = project as unknown as Record<string, string>
    // Turns classes into product codes: '1,3' becomes the twelve products of both. An unknown
    // class adds none, and if the list ends up empty the product filter is off.
    const kinds = body.prodType?.split(',').flatMap(kind => classes[kind] ?? [])
    // The filter numbers its sources the other way round from CUS_TYPE_: customer type '1' is
    // source '0', and any other type is source '1'.
    const side = customerOf(project).CUS_TYPE_ === '1' ? '0' : '1'
    // All conditions must hold. If both names of a place are sent, such as area and areaCode, the
    // contract has to match both.
    return own.has(plaza!) && isWithin(contract.registerDate, body.startDate, body.endDate)
      && holds(body.projectSource, side) && holds(body.prodTypeSub, product)
      && (!kinds?.length || kinds.includes(product)) && holds(body.businessDepart, departmentOf(product))
      && [body.area, body.areaCode].every(code => !code || code === area)
      && [body.city, body.cityCode].every(code => !code || code === city)
      && [body.plaza, body.plazaCode].every(code => !code || code === plaza)
  })
}

const add = <T>(rows: T[], amount: (row: T) => number) => rows.reduce((sum, row) => sum + amount(row), 0)
const billsOf = (some: Contract[]) => some.flatMap(({ bills }) => bills)
/** What has come in is claimed for its contract some days later. */
const isClaimed = ({ receivedDate }: Bill) => Boolean(receivedDate) && dayjs().diff(dayjs(receivedDate), 'day') > 20
/**
 * Counts a bill from its 21st full day after receipt; one received 20 days ago is still left out.
 */
const claimed = (some: Contract[]) => add(billsOf(some).filter(isClaimed), ({ amount }) => amount)
/**
 * A fraction, not a percentage: 30 of 120 gives 0.25. A whole of zero gives null, which keeps NaN
 * and Infinity out of the rows.
 */
const ratio = (part: number, whole: number) => (whole ? part / whole : null)
/**
 * Sums contracts whose age in full days is at least `to` and below `from`. The default covers days
 * 0 to 6, and since(some, 14, 7) covers days 7 to 13, so the two weeks meet without overlapping.
 */
const since = (some: Contract[], from: number, to = 0) => add(some.filter(({ registerDate }) => {
  const age = dayjs().diff(dayjs(registerDate), 'day')
  return age < from && age >= to
}), amountOf)
/** Targets alone are given. */
const target = 3_400_000

/**
 * Paused contracts count in the total but not in the effective amount. The target is measured
 * against the effective amount, receipts against the total. With 3,000,000 running and 1,000,000
 * paused in one plaza, the total is 4,000,000 and targetRatio is 3,000,000 / 3,400,000, about
 * 0.88.
 */
function figures(some: Contract[], plazaCount: number) {
  const total = add(some, amountOf)
  const effective = add(some.filter(({ isPaused }) => !isPaused), amountOf)
  const received = add(some, receivedOf)
  const share = (amount: number) => (plazaCount ? amount / plazaCount : null)
  return {
    contAmtTotal: total, contAmtEffect: effective, contAmtEffectExpect: total, targetAmt: target * plazaCount,
    targetRatio: ratio(effective, target * plazaCount), receivedAmt: received, receivedRatio: ratio(received, total),
    registerAmt: claimed(some), registerAmtAvg: share(claimed(some)), receivedAmtAvg: share(received),
    contAmtEffectAvg: share(effective), lastWeekContAmt: since(some, 7),
    contCntEffect: some.filter(one => !one.isPaused).length,
    profitAmt: effective * 0.25, profitRatio: effective ? 0.25 : null,
  }
}

const codeOf = { 3: 'AREA_', 2: 'CITY_', 1: 'PLAZA_' } as const
/** A row for each unit of a level that has contracts, with the codes and names down to it. */
function byUnit(some: Contract[], level: 1 | 2 | 3) {
  const key = codeOf[level]
  return units.filter(unit => unit.level === level).flatMap(({ id }) => {
    const own = some.filter(contract => projectOf(contract)[key] === id)
    // Units without contracts get no row, which also guarantees the own[0] read next.
    if (!own.length) return []
    const { AREA_, AREA_NAME_, CITY_, CITY_NAME_, PLAZA_, PLAZA_NAME_ } = projectOf(own[0]!)
    // Counts the plazas that occur in the selected contracts, not all that the unit has. Ten
    // contracts spread over three plazas give a target of 10,200,000.
    const plazaCount = new Set(own.map(contract => projectOf(contract).PLAZA_)).size
    // The level 1 average has to follow figures to replace its value. With a plazaCount of 1, the
    // average per plaza would merely repeat registerAmt.
    return [{
      areaCode: AREA_, areaName: AREA_NAME_, ...(level < 3 && { cityCode: CITY_, cityName: CITY_NAME_ }),
      ...(level === 1 && { plazaCode: PLAZA_, plazaName: PLAZA_NAME_ }), ...figures(own, plazaCount),
      // A plaza is compared by its contracts.
      ...(level === 1 && { registerAmtAvg: claimed(own) / own.length }),
    }]
  })
}
const paged = (rows: object[], { pageNo, pageSize }: Params) =>
  ({ list: pageOf(rows, pageNo, pageSize), total: rows.length })
/**
 * Works from the contracts again because the ratios and averages of the unit rows cannot be added
 * up.
 */
const wholeRow = (some: Contract[]) => figures(some, new Set(some.map(contract => projectOf(contract).PLAZA_)).size)

/**
 * Costs are fixed shares of the amount. For 1,000,000 they are 600,000 in costs and 150,000 in
 * overhead, which leaves a profit of 250,000. That is the same 0.25 that figures uses, so a change
 * to one share needs a change there too.
 */
function contractRow(contract: Contract) {
  const about = aboutProject(projectOf(contract))
  const amount = amountOf(contract)
  // With fewer than three bills the remaining amounts stay undefined; a fourth bill has no column.
  const [first, second, third] = contract.bills.map(bill => bill.amount)
  const costs = { constAmt: amount * 0.2, deviceAmt: amount * 0.35, softCostAmt: amount * 0.05 }
  const overhead = { saleAmt: amount * 0.05, mngAmt: amount * 0.04, tax: amount * 0.06 }
  const totalCostAmt = add(Object.values({ ...costs, ...overhead }), cost => cost)
  return {
    projectName: about.projectName, cusName: about.cusName, intentionProjectName: about.intentionProject,
    registerDate: contract.registerDate, contAmt: amount, firstAmt: first, secondAmt: second, thirdAmt: third,
    recvAmt: receivedOf(contract), receivedAmt: receivedOf(contract), recvRatio: ratio(receivedOf(contract), amount),
    unPayedAmt: amount - receivedOf(contract), stock: null, totalCostAmt, ...costs, ...overhead,
    profitAmt: amount - totalCostAmt, profitRatio: ratio(amount - totalCostAmt, amount),
  }
}

/**
 * targetRatioOffset is the share of the target reached minus the share of the year gone by. With
 * 0.5 reached after 73 days it is 0.5 - 0.2 = 0.3, and a negative value means behind schedule.
 */
function departmentRow(some: Contract[], yearTarget: number) {
  const effective = add(some.filter(({ isPaused }) => !isPaused), amountOf)
  const received = add(some, receivedOf)
  const reached = ratio(effective, yearTarget)
  return {
    registerAmt: claimed(some), targetAmt: yearTarget, effectContAmt: effective, receivedAmt: received,
    targetRatio: reached, receivedRatio: ratio(received, add(some, amountOf)),
    targetRatioOffset: reached === null ? null : reached - dayjs().diff(dayjs().startOf('year'), 'day') / 365,
  }
}
function profitRow(some: Contract[], yearTarget: number) {
  const income = claimed(some)
  const real = [income, income * 0.6, income * 0.15, income * 0.25]
  const wanted = [yearTarget, yearTarget * 0.6, yearTarget * 0.12, yearTarget * 0.28]
  // Pairs both lists by position, so they must keep the same order. Each result is the deviation
  // relative to the target: an income of 10,000,000 against 20,000,000 gives -0.5 for register,
  // and 1,500,000 against 2,400,000 gives -0.375 for manage.
  const [register, project, manage, profit] = wanted.map((amount, at) => ratio(real[at]! - amount, amount))
  return {
    realRegisterAmt: real[0], realProjectCostAmt: real[1], realManageCostAmt: real[2], realProfitAmt: real[3],
    realProfitRatio: ratio(real[3]!, income), targetRegisterAmtYear: wanted[0], targetProjectCostAmtYear: wanted[1],
    targetManageCostAmtYear: wanted[2], targetProfitAmtYear: wanted[3], targetProfitRatioYear: 0.28,
    offsetRegisterAmt: register, offsetProjectCostAmt: project, offsetManageCostAmt: manage, offsetProfitAmt: profit,
    offsetProfitRatio: income ? -0.03 : null,
  }
}
/**
 * The shape shared by departmentRow and profitRow, which lets both groupings below serve either
 * report.
 */
type RowOf = (some: Contract[], yearTarget: number) => object
const departmentTarget = 20_000_000
const ofDepartment = (some: Contract[], code: string) =>
  some.filter(contract => departmentOf(projectOf(contract).INTENTION_PROJECT_) === code)
/**
 * Each department gets a row even without contracts. The closing row is computed from all
 * contracts against the sum of the targets, not added up from the rows above it.
 */
const byDepartment = (some: Contract[], row: RowOf) => [
  ...departments.map(([code, name]) =>
    ({ businessDepart: code, businessDepartName: name, ...row(ofDepartment(some, code), departmentTarget) })),
  { businessDepart: 'T', businessDepartName: '合计', ...row(some, departmentTarget * departments.length) },
]
const productsIn = (some: Contract[]) => [...new Set(some.map(contract => projectOf(contract).INTENTION_PROJECT_))]
/**
 * Only products that occur in the contracts get a row, and there is no total. Each is measured
 * against a third of a department's target, however many products there are.
 */
const byProduct = (some: Contract[], row: RowOf) => productsIn(some).map(code => ({
  intentionProjectName: products[code],
  ...row(some.filter(contract => projectOf(contract).INTENTION_PROJECT_ === code), departmentTarget / 3),
}))

const receivers = [
  { accountsName: 'Norvane科技有限公司', accounts: '6222 **** **** 1038' },
  { accountsName: 'Norvane工程有限公司', accounts: '6217 **** **** 5521' },
]

type Request = Call<Params>
service('/api/api-project-app/project/app/report', {
  'POST getSummaryList'({ user, body }: Request) {
    const some = contractsFor(user, body)
    const received = add(some, receivedOf)
    // The two amounts cover all areas, whichever page is asked for. What is not registered is the
    // money received but not yet counted by claimed.
    return {
      ...paged(byUnit(some, 3), body), totalAmount: received, notRegisterAmount: received - claimed(some),
    }
  },
  'POST getCityCompanyList': ({ user, body }: Request) => paged(byUnit(contractsFor(user, body), 2), body),
  'POST getSinglePlazaList': ({ user, body }: Request) => paged(byUnit(contractsFor(user, body), 1), body),
  'POST getPlazaContractList': ({ user, body }: Request) => paged(contractsFor(user, body).map(contractRow), body),
  'POST getProductSummaryList'({ user, body }: Request) {
    const some = contractsFor(user, body)
    return paged(productsIn(some).map(code => {
      const own = some.filter(contract => projectOf(contract).INTENTION_PROJECT_ === code)
      const rows = own.map(contractRow)
      const amount = add(own, amountOf)
      return {
        intentionProjectName: products[code], totalMoney: amount, contAmtTW: since(own, 7),
        contAmtLW: since(own, 14, 7), contAmtDiff: since(own, 7) - since(own, 14, 7), recvAmt: add(own, receivedOf),
        recvRatio: ratio(add(own, receivedOf), amount), unPayedAmt: amount - add(own, receivedOf),
        totalCostAmt: add(rows, row => row.totalCostAmt), profitRatio: ratio(add(rows, row => row.profitAmt), amount),
      }
    }), body)
  },
  'POST getCollectionList'({ user, body }: Request) {
    const { transTimeStart, transTimeEnd, pageNo, pageSize } = body
    // Passes on only the page fields, so no contract is dropped by its registration day or other
    // filters. The period applies to the day of receipt instead; the limit to the user's units
    // remains.
    const bills = billsOf(contractsFor(user, { pageNo, pageSize }))
      .filter(({ receivedDate }) => receivedDate && isWithin(receivedDate, transTimeStart, transTimeEnd))
    return paged(receivers.map((receiver, at) => {
      // Deals the bills out in turn, so each belongs to exactly one receiver: of three, the first
      // and third go to the first receiver. The 2 has to match the length of receivers.
      const own = bills.filter((_, index) => index % 2 === at)
      const amount = add(own, bill => bill.amount)
      const registerAmt = add(own.filter(isClaimed), bill => bill.amount)
      return { ...receiver, amount, registerAmt, notRegisterAmt: amount - registerAmt }
    }), body)
  },
  'POST getMonthlySummaryList'({ user, body }: Request) {
    const some = contractsFor(user, body)
    return some.length ? [...byUnit(some, 3), { areaName: '合计', ...wholeRow(some) }] : []
  },
  'POST getMonthlyCityList'({ user, body }: Request) {
    const some = contractsFor(user, body)
    // The total row is added before paging, so it counts in `total` and appears on the last page
    // only. An empty selection gets no total row.
    return paged(some.length ? [...byUnit(some, 2), { cityName: '', ...wholeRow(some) }] : [], body)
  },
  'POST getMonthlyPlazaList'({ user, body }: Request) {
    const some = contractsFor(user, body)
    return paged(some.length ? [...byUnit(some, 1), { plazaName: null, ...wholeRow(some) }] : [], body)
  },
  'POST getMonthlyContractList': ({ user, body }: Request) => paged(contractsFor(user, body).map(contractRow), body),
  'POST getBusinessPartList'({ user, body }: Request) {
    const some = contractsFor(user, body)
    const received = add(some, receivedOf)
    return {
      list: byDepartment(some, departmentRow), totalRegisterAmt: received, totalUnRegisterAmt: received - claimed(some),
    }
  },
  'POST getBusinessIntentionProjectList': ({ user, body }: Request) =>
    byProduct(contractsFor(user, body), departmentRow),
  'POST getProfitList': ({ user, body }: Request) => byDepartment(contractsFor(user, body), profitRow),
  'POST getProfitIntentionProjectList': ({ user, body }: Request) => byProduct(contractsFor(user, body), profitRow),
})
