import type { Candidate, EntryKey } from '@/api/service/recruit'
import { codeText } from '@/utils/text'

/** The stages between a résumé and the first day, and who decides at each. */
export const stages = [
  { key: '2', title: '简历初审', label: '部门负责人' }, { key: '3', title: '初试', label: '部门负责人' },
  { key: '4', title: '简历终审', label: '领导班子' }, { key: '5', title: '终试', label: '领导班子' },
  { key: '6', title: '待入职', label: '人力招聘岗' },
]

/** What has to happen before the first day; `passed` is the value of a step that others have followed. */
export const entrySteps: { key: EntryKey; title: string; dictionary: string; passed: string }[] = [
  { key: 'salary', title: '谈薪', dictionary: 'rw_negotiate_salary', passed: '2' },
  { key: 'sign', title: '领导签字', dictionary: 'rw_signature_leader', passed: '1' },
  { key: 'offer', title: '发送offer', dictionary: 'rw_send_offer', passed: '1' },
  { key: 'report', title: '报到跟进', dictionary: 'rw_report_followup', passed: '' },
]

/** Which codes the user may act by on a candidate: whole ones, since "11" is not "1". */
export const allowedCodes = ({ approvalButton }: Pick<Candidate, 'approvalButton'>) =>
  codeText(approvalButton).split(',').map(code => code.trim())

const statusColours: Record<string, string | undefined> = { 2: '#FB9325', 3: '#3AC295', 4: '#7B77D5', 11: '#EA5757' }
/** Of what somebody's way through the pool is called. */
export const statusColour = (status: unknown) => statusColours[codeText(status)]
