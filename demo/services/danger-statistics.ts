import type { CategoryCount, FakeDangerCounts, UnitStatistics } from '../../src/api/service/hidden-danger.ts'
import {
  cityOf, type Danger, dangers, dangersBelow, isFake, isMajor, isOpen, isSuspected, recordOf, regionOf,
} from '../dangers.ts'
import { type Unit, unitById, units } from '../organisation.ts'
import { type Call, service } from '../service.ts'
import { pageOf } from '../store.ts'

/** Everything here is counted from the filed dangers. Those of the red line count as grade B. */
const grades = { A: ['3'], B: ['4', '6'], special: ['5'] }
const countOf = (some: Danger[], levels: string[]) => some.filter(({ riskLevel }) => levels.includes(riskLevel)).length

function statisticsOf({ id, name }: Unit): UnitStatistics {
  const major = dangersBelow(id).filter(isMajor)
  const open = major.filter(isOpen)
  return {
    areaId: id, areaName: name, count: major.length,
    specialMajorNum: countOf(major, grades.special), majorANum: countOf(major, grades.A),
    majorBNum: countOf(major, grades.B),
    waitSpecialMajorNum: countOf(open, grades.special), waitMajorANum: countOf(open, grades.A),
    waitMajorBNum: countOf(open, grades.B),
  }
}
const unitsOf = (level: Unit['level'], parentId?: string) =>
  units.filter(unit => unit.level === level && (!parentId || unit.parentId === parentId))

const monthNames = ['一月', '二月', '三月', '四月', '五月', '六月', '七月', '八月', '九月', '十月', '十一月', '十二月']
/** The months of a year that have begun. */
const monthsOf = (year: number) =>
  monthNames.slice(0, year === new Date().getFullYear() ? new Date().getMonth() + 1 : 12)
const monthly = (some: Danger[], year: number): CategoryCount[] =>
  monthsOf(year).map((month, index) => ({
    month,
    allNum: some.filter(({ fillTime }) => fillTime.startsWith(`${year}-${String(index + 1).padStart(2, '0')}`)).length,
  }))

const accumulated = (counts: CategoryCount[]) => {
  let sum = 0
  return counts.map(({ month, allNum }) => ({ month, allNum: (sum += allNum) }))
}
const byUnit =
  (level: Unit['level'], unitOf: (danger: Danger) => Unit | undefined) =>
    (some: Danger[], year: number): CategoryCount[] => {
      const filed = some.filter(({ fillTime }) => fillTime.startsWith(String(year)))
      return unitsOf(level).map(({ id, name }) => ({
        month: name,
        allNum: filed.filter(danger => unitOf(danger)?.id === id).length,
      }))
    }
const fakes =
  (count: (some: Danger[], year: number) => CategoryCount[]) =>
    ({ body }: Call<{ year: string | number }>): FakeDangerCounts => ({
      likeList: count(dangers.filter(isSuspected), Number(body.year)),
      fakerList: count(dangers.filter(isFake), Number(body.year)),
    })

service('/api/api-security-duty-app/securityDuty/app/danger/riskFill', {
  'POST getRiskLevelData'() {
    const open = dangers.filter(isOpen)
    return {
      majorRiskANumber: countOf(dangers, grades.A), majorRiskBNumber: countOf(dangers, grades.B),
      unchangedMajorRiskANumber: countOf(open, grades.A), unchangedMajorRiskBNumber: countOf(open, grades.B),
    }
  },
  'POST getRiskTrend': () => monthly(dangers.filter(isMajor), new Date().getFullYear()),

  'POST getAppRegionRiskStatisticsList': () => unitsOf(3).map(statisticsOf),
  'POST getAppCityRiskStatisticsList': ({ body }: Call<{ belongRegionId?: string }>) =>
    unitsOf(2, body.belongRegionId).map(statisticsOf),
  'POST getAppPiazzaRiskStatisticsList': ({ body }: Call<{ belongCityId?: string }>) =>
    unitsOf(1, body.belongCityId).map(statisticsOf),
  'POST getAppRiskList'({
    body: { pageNo, pageSize, params },
  }: Call<{ pageNo: number; pageSize: number; params: Record<string, string> }>) {
    const unit = unitById(params.belongRegionId ?? params.belongCityId ?? params.belongPiazzaId ?? '')
    const major = dangersBelow(unit?.id).filter(isMajor)
    return { data: pageOf(major, pageNo, pageSize).map(recordOf), count: major.length }
  },

  'POST getRepeatRiskEveryMonth': fakes(monthly),
  'POST getRepeatRiskForWholeYear': fakes((some, year) => accumulated(monthly(some, year))),
  'POST getRepeatRiskByRegion': fakes(byUnit(3, regionOf)),
  'POST getRepeatRiskByCity': fakes(byUnit(2, cityOf)),
})
