import type { Candidate, NodeFeedback } from '@/api/service/recruit'
import type { CardFact, CardMark } from '@/components/row-card/row-card.vue'
import { toDate } from '@/utils/dates'
import { parseJsonList } from '@/utils/json'
import { codeText, joined } from '@/utils/text'
import { entrySteps } from './stages'

/** What the card of a candidate says at each stage. */

const places: Record<string, string | undefined> = { 1: '线上', 2: '现场(珠海)' }
const typeMark = (type: unknown): CardMark => {
  const place = places[codeText(type)] ?? '现场(北京)'
  return [place, place === '线上' ? undefined : '#7B77D5']
}
/** Half an hour is set aside for each. */
const periodOf = (start?: string) => {
  const end = start && toDate(start).add(30, 'minute')
  return end && end.isValid() ? `${start}-${end.format('HH:mm')}` : start
}

/** The written opinions of the first interview, or what stands there in plain words. */
function opinionsOf(text = ''): string[] {
  const isList = /^\s*\[\s*[{\]]/.test(text)
  const list = isList ? parseJsonList<NodeFeedback>(text) : []
  const written = list.filter(one => codeText(one?.feedbackType) === '1')
  if (written.length) {
    return written.map(({ interviewUserName = '', feedbackContent = '' }) => `${interviewUserName}：${feedbackContent}`)
  }
  return text && !isList ? [text] : []
}

interface Look {
  mark: (candidate: Candidate) => CardMark
  facts: (candidate: Candidate) => CardFact[]
  /** In a box below. */
  opinions: (candidate: Candidate) => string[]
}
const sentBack = ({ revertedEvaluation }: Candidate) => (revertedEvaluation ? [revertedEvaluation] : [])
const formerInterviewers = ({ firstInterviewEval, firstInterviewUserName }: Candidate): CardFact[] =>
  (firstInterviewEval ? [['初试面试官', firstInterviewUserName]] : [])

const entryMarks: [name: string, colour?: string][] = [
  ['谈薪'], ['领导签字', '#FB9325'], ['发送offer', '#3AC295'], ['报到跟进', '#EA5757'], ['延期', '#EA5757'],
]
const looks: Record<string, Look> = {
  2: {
    mark: () => ['初审'], opinions: sentBack, facts: ({ firstTrialUserName }) => [['审核人', firstTrialUserName]],
  },
  3: {
    mark: ({ firstInterviewType }) => typeMark(firstInterviewType), opinions: sentBack,
    facts: ({ firstInterviewUserName, firstInterviewTime }) => [
      ['面试官', firstInterviewUserName], ['初试时间', periodOf(firstInterviewTime)],
    ],
  },
  4: {
    mark: () => ['终审'], facts: formerInterviewers, opinions: ({ firstInterviewEval }) => opinionsOf(firstInterviewEval),
  },
  5: {
    mark: ({ finalInterviewType }) => typeMark(finalInterviewType),
    facts: candidate => [...formerInterviewers(candidate), ['终试时间', periodOf(candidate.finalInterviewTime)]],
    opinions: ({ firstInterviewEval }) => opinionsOf(firstInterviewEval),
  },
  6: {
    mark: ({ pendingEmploymentStage }) => entryMarks[Number(pendingEmploymentStage ?? 0)] ?? [undefined],
    facts(candidate) {
      const {
        probationarySalary = 0, regularSalary = 0, housingSubsidies = 0, delayReportTime, plannedRegistrationDate,
      } = candidate
      const { key } = entrySteps[Number(candidate.pendingEmploymentStage ?? 0)] ?? {}
      return [
        ['定薪', `${probationarySalary}-${regularSalary}K+房补${housingSubsidies}K`, { colour: '#3AC295' }],
        ...(delayReportTime ? [['延期到岗时间', delayReportTime, true] as CardFact]
          : plannedRegistrationDate ? [['计划报到时间', plannedRegistrationDate] as CardFact] : []),
        ['当前节点', key && joined([candidate[`${key}StatusName`], candidate[`${key}Time`]], ' ')],
      ]
    },
    opinions: () => [],
  },
}

/** All that the card of a candidate shows at the stage whose list he is in. */
export function candidateCard(candidate: Candidate, stage: string) {
  const look = looks[stage] ?? looks[2]!
  const { age, highestEducationLevelName, specialities, school } = candidate
  const person: CardFact[] = stage === '6' ? [] : [
    ['基本情况', joined([age && `${age}岁`, highestEducationLevelName], '　')], ['专业', specialities], ['学校', school],
  ]
  return {
    marks: [look.mark(candidate)], opinions: look.opinions(candidate),
    facts: [
      ['应聘岗位', candidate.interviewPositionName], ['工作地点', candidate.workPlace], ...person,
      ['当前薪资', candidate.currentSalary], ['期望薪资', candidate.expectSalary], ['所属部门', candidate.deptName],
      ['推荐人', candidate.createByName], ...look.facts(candidate),
    ] as CardFact[],
  }
}
