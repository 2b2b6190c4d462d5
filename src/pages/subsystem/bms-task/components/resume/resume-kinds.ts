import { recruitApi } from '@/api/service/recruit'
import { taskOrgApi } from '@/api/service/task-organisation'
import type { CardMark } from '@/components/row-card/row-card.vue'
import { useLoad } from '@/hooks/useLoad'
import { codeText, joined } from '@/utils/text'

/** One school, employer, relative or remark, as it is written. */
export interface ResumeEntry {
  id: string
  title?: string
  marks?: CardMark[]
  lines: (string | undefined)[]
}
interface Kind<Row extends { id: string }> {
  ask: (query: { params: { refId: string } }) => Promise<Row[] | undefined>
  entry: (row: Row) => Omit<ResumeEntry, 'id'>
}
// The list hands rows from the one function to the other, and reads none.
// eslint-disable-next-line @typescript-eslint/no-explicit-any
const define = <Row extends { id: string }>(kind: Kind<Row>): Kind<any> => kind

/** The names of a dictionary, as functions of its codes; a code stays only where it has none. */
export function useNames(key: string) {
  const entries = useLoad(() => taskOrgApi.getDic(key), [], { retry: true })
  const find = (code: unknown) => entries.value.find(({ value }) => codeText(value) === codeText(code))?.name
  return { entries, find, nameOf: (code: unknown) => find(code) ?? (entries.isLoading ? '' : codeText(code)) }
}

/** What hangs on somebody's résumé; each is made where it is shown. */
export const resumeKinds = {
  educations({ periods }: { periods: boolean }) {
    const { nameOf } = useNames('rw_education')
    return define({
      ask: recruitApi.listEducations,
      entry: ({ schoolName, qualification, professionalName, enrollmentTime, graduationDate }) => ({
        title: schoolName, marks: [[nameOf(qualification), '#3AC295'], [professionalName]],
        lines: periods ? [`${enrollmentTime ?? ''} - ${graduationDate || '至今'}`] : [],
      }),
    })
  },
  works: () => define({
    ask: recruitApi.listWorkHistories,
    entry: ({ unitName, jobName, entryTime, resignationTime }) => ({
      title: unitName, lines: [jobName, `${entryTime ?? ''} — ${resignationTime || '至今'}`],
    }),
  }),
  projects: () => define({
    ask: recruitApi.queryProjectList,
    entry: ({ projectName, startTime, endTime, role, performance }) => ({
      title: projectName, lines: [`${startTime ?? ''} - ${endTime || '至今'}`, `担任角色：${role ?? ''}`, performance],
    }),
  }),
  families: () => define({
    ask: recruitApi.listFamilies,
    entry: ({ relation, name, unit, jobName }) => ({
      title: name, marks: [[relation]], lines: [joined([unit || '无', jobName], '　')],
    }),
  }),
  tags: () => define({
    ask: recruitApi.listEvaluationTags,
    entry: ({ label, createByName, updateTime }) => ({
      title: label, lines: [joined([createByName, `记录于${(updateTime ?? '').split(' ')[0]}`], '　')],
    }),
  }),
}

/** What can be decided on a candidate, by the codes that go over the wire. */
export const decisionNames: Record<string, string | undefined> = {
  1: '通过', 2: '回退', 7: '储备', 11: '重点储备', 8: '淘汰',
}
