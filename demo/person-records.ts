/*
 * Makes up the personnel records of every member: weekly and monthly appraisals, rewards and
 * punishments, and clock records. The first two are tables built by running over the members, with
 * figures that depend on the person and a running number. Clock records are not kept here but
 * derived from the attendances at each call.
 */
import dayjs from 'dayjs'
import type { Appraisal, ClockRecord, RewardRecord } from '../src/api/service/org-profile.ts'
import { chance, seedOf } from './chance.ts'
import { attendances } from './duty.ts'
import { type Member, members } from './organisation.ts'
import { newId, table } from './store.ts'
import { timeText } from './time.ts'

/** What is kept about each person besides his work: appraisals, rewards and punishments, clock records. */
type Of<Row> = Row & { userId: string }

/**
 * Stretches the chance for this person and turn over the range: 0.5 between 78 and 97 gives 87.5,
 * rounded to 88. Callers pass different turns for figures that should not move together.
 */
const from = (person: Member, turn: number, least: number, most: number) =>
  Math.round(least + chance(seedOf(person.userId), turn) * (most - least))

/**
 * Type 1 covers a week and type 2 a month, lying back that many units from today.
 */
function appraisal(person: Member, type: 1 | 2, back: number): Of<Appraisal> {
  const day = dayjs().subtract(back, type === 1 ? 'week' : 'month')
  // Sunday is day 0, so it goes back six days to its Monday, while a Monday stays where it is.
  const monday = day.subtract((day.day() + 6) % 7, 'day')
  const [centerScore, rewardPunishmentScore] = [from(person, back, 78, 97), [0, 3, -2, 0, 1][(back + type) % 5]!]
  // A week that spans two months is named after the month of its Monday, and numbered by that date
  // too: the 7th gives week 1, the 8th week 2.
  const month = (type === 1 ? monday : day).format('YYYY年MM月')
  // A week shows this sum as a number, a month as a text in parts of 90: 93 becomes "1.03".
  const total = centerScore + rewardPunishmentScore
  return {
    id: newId(), userId: person.userId, type, centerScore, rewardPunishmentScore,
    totalScore: type === 1 ? total : (total / 90).toFixed(2),
    assessmentName: type === 1 ? `${month}第${Math.ceil(monday.date() / 7)}周考核` : `${month}月度考核`,
    cycle: type === 1
      ? `${monday.format('YYYY-MM-DD')} ~ ${monday.add(6, 'day').format('YYYY-MM-DD')}`
      : `${day.format('YYYY-MM')}-01 ~ ${day.endOf('month').format('YYYY-MM-DD')}`,
    instStatus: '2', groupRank: from(person, back + 50, 1, 12), companyRank: from(person, back + 90, 1, 260),
  }
}
/**
 * Counting starts at 1, so the current week and month have no appraisal yet.
 */
export const appraisals = table(() => members.flatMap(person => [
  ...Array.from({ length: 12 }, (_, at) => appraisal(person, 1, at + 1)),
  ...Array.from({ length: 6 }, (_, at) => appraisal(person, 2, at + 1)),
]))

const causes: [type: 1 | 2, itemName: string, reason: string, score: number][] = [
  [1, '发现重大隐患', '巡检时发现变压器接头过热并及时上报，避免停电。', 5], [1, '技能比武获奖', '集团消防设施操作比武第三名。', 3],
  [2, '日志逾期未填', '一周内两次未在规定时间填报工作日志。', -2], [1, '合理化建议采纳', '冷却塔阀门改造建议被采纳。', 2],
]
/**
 * The number of causes goes round with the member's place: the first gets all four, the second
 * one, the third two.
 */
export const rewards = table(() => members.flatMap((person, at) => causes.slice(0, 1 + (at + 3) % 4)
  .map(([rewardType, itemName, reason, penaltyDefinition], turn): Of<RewardRecord> => ({
    id: newId(), userId: person.userId, itemName, rewardType, reason, penaltyDefinition, penaltyDefinitionUnit: '分',
    performanceCoefficient: penaltyDefinition / 100, effectiveDate: timeText(-9 * (turn + 1)).slice(0, 10),
  }))))

/** The clock records of the phone, as the personnel department reads them. */
export const clockRecordsOf = ({ userId }: Member): ClockRecord[] =>
  attendances.filter(record => record.userId === userId)
    .map(({ day, clockOnTime, clockOffTime }) => ({
      id: `${userId}_${day}`, clockDate: day, className: '行政班（08:30-18:00）', clockOnTime: clockOnTime?.slice(0, 5),
      clockOffTime: clockOffTime?.slice(0, 5), clockStatus: clockOnTime && clockOffTime ? '正常' : '缺卡',
      clockAddress: clockOnTime && '云澜广场',
    }))
    .sort((one, other) => other.clockDate.localeCompare(one.clockDate))
