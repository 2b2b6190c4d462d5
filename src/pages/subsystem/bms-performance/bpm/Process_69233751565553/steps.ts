/** Whoever approves this step names the surveyor. */
export const assigning = 'UserTask_04ogbrx'

interface StepGroup {
  title: string
  content: 'report' | 'dossier' | 'punishment'
  /** What the accident waits for. */
  status: string
}

const report = (status: string): StepGroup => ({ title: '事故填报审批', content: 'report', status })
const investigation: StepGroup = { title: '事故调查报告审批', content: 'dossier', status: '' }

const groups: Record<string, StepGroup> = {
  UserTask_0e0t0ql: report('事件填报'), UserTask_18mkrjd: report('事件填报'), [assigning]: report('指派调查人'),
  UserTask_08yjg5n: report('指派调查人'),
  UserTask_0lgnl7i: investigation, UserTask_1hlnh4e: investigation,
  UserTask_1v9r8bd: { title: '事故处罚清单审批', content: 'punishment', status: '' },
}
export const groupOf = (key: string): StepGroup =>
  groups[key] ?? { title: '事故处罚清单审批', content: 'dossier', status: '' }
