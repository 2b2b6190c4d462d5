import type { Candidate, CandidateChange } from '@/api/service/recruit'
import { codeText } from '@/utils/text'
import { entrySteps } from './stages'

/** Value, its name and date of every step, by the keys of the record. */
export type Progress = Record<string, string>

const dashed = (date: unknown) => codeText(date).replaceAll('/', '-').slice(0, 10)
export const progressOf = (candidate: Candidate): Progress => Object.fromEntries(entrySteps.flatMap(({ key }) => [
  [`${key}Status`, codeText(candidate[`${key}Status`])], [`${key}StatusName`, codeText(candidate[`${key}StatusName`])],
  [`${key}Time`, dashed(candidate[`${key}Time`])],
]))

/** Whoever is at a step has done those before it; `nameOf` answers the name of a value, if its dictionary knows it. */
export function passedTo(
  progress: Progress, step: number, nameOf: (dictionary: string, value: string) => string | undefined,
) {
  const changed = { ...progress }
  entrySteps.forEach(({ key, dictionary, passed }, at) => {
    if (at < step) changed[`${key}Status`] = passed
    const value = changed[`${key}Status`]
    if (value) changed[`${key}StatusName`] = nameOf(dictionary, value) ?? changed[`${key}StatusName`]!
  })
  return changed
}

/** What the first unfinished step lacks, as the user reads it. */
export function missingIn(progress: Progress, step: number) {
  const open = entrySteps.slice(0, step + 1).find(({ key }) => !progress[`${key}Status`] || !progress[`${key}Time`])
  return open && `请选择${open.title}进度、${open.title}日期`
}

/** Steps that have not been reached are emptied. */
export const changeOf = ({ id, userName }: Candidate, progress: Progress, step: number): CandidateChange => ({
  id, reportUser: userName, pendingEmploymentStage: step, reportContent: '',
  ...Object.fromEntries(entrySteps.flatMap(({ key }, at) => ['Status', 'StatusName', 'Time'].map(end => {
    const value = at <= step ? codeText(progress[`${key}${end}`]) : ''
    return [`${key}${end}`, end === 'Time' ? value.replaceAll('-', '/') : value]
  }))),
})
