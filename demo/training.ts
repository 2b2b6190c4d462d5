import type { ExamRecord } from '../src/api/service/train.ts'
import { type ShopStaff, shopStaff } from './leases.ts'
import { table } from './store.ts'
import { timeText } from './time.ts'

type PhotoKind = 'extingUrl' | 'hoseUrl' | 'blanketUrl' | 'potcoverUrl'

/** How far one of a merchant's staff is with his fire training. */
export interface Training {
  userId: string
  portrait: string
  /** His hours with the equipment; without them he has none reserved. */
  practice?: {
    /** What he has to be seen with, and whether each photo has passed; nobody has looked at it yet without a word. */
    photos: Partial<Record<PhotoKind, '0' | '1' | ''>>
    apptTime: string
    planTime: string
    reviewTime: string
  }
  exams: ExamRecord[]
  /** His pictures lie in the object store. */
  inStore: boolean
}

type Course = [photos: NonNullable<Training['practice']>['photos'] | undefined, scores: number[]]
/** One after the other, in each shop. */
const courses: Course[] = [
  [{ extingUrl: '1', hoseUrl: '1', blanketUrl: '1', potcoverUrl: '1' }, [96]],
  [{ extingUrl: '0', hoseUrl: '1' }, [84, 58]],
  [undefined, []],
  [{ extingUrl: '0', blanketUrl: '0' }, [72]],
  [{ extingUrl: '', potcoverUrl: '' }, [80]],
]
const subjects = ['灭火器与消防软管的使用', '初起火灾处置', '疏散引导', '厨房用火用电安全', '报警与自救']

const exam = (userScore: number, at: number): ExamRecord => ({
  name: subjects[at % subjects.length]!, userScore, qualifiedScore: 80, createTime: timeText(-4 - 9 * at),
  examTime: `${12 + (at * 7) % 18}分钟`,
})

export const trainings = table<Training>(() => shopStaff.map(({ id, merchantId }, at) => {
  const place = Number(id.split('-')[1])
  const [photos, scores] = courses[place % courses.length]!
  // The first of all learns all year.
  const results = at === 0 ? Array.from({ length: 25 }, (_, n) => 80 + (n * 3) % 20) : scores
  return {
    userId: id, portrait: `portrait-${place}-${merchantId}`, inStore: at === 3, exams: results.map(exam),
    practice: photos && { photos, apptTime: timeText(-12), planTime: timeText(-2), reviewTime: timeText(-1) },
  }
}))
export const trainingOf = (userId: string) => trainings.find(training => training.userId === userId)
/** Who works there, with what he has learned. */
export const learnersOf = (holds: (one: ShopStaff) => boolean) => shopStaff.flatMap(one => {
  const training = one.deleted === '0' && holds(one) && trainingOf(one.id)
  return training ? [{ ...one, training }] : []
})

/** 1 passed, 0 not, 2 still to be looked at. */
export function practiceResult({ practice }: Training): 0 | 1 | 2 {
  const marks = Object.values(practice?.photos ?? {})
  if (!marks.length || marks.includes('0')) return 0
  return marks.includes('') ? 2 : 1
}
/** The last exam counts; "2" where there was none. */
export function examResult({ exams: [last] }: Training): '0' | '1' | '2' {
  if (!last) return '2'
  return last.userScore >= last.qualifiedScore ? '1' : '0'
}
