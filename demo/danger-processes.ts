import { type Danger, dangerById, dangers, type DangerStatus, isOpen, statuses, type Unconfirmed, unconfirmed, unconfirmedById } from './dangers.ts'
import { plazas } from './organisation.ts'
import { accounts, type Account } from './people.ts'
import { matters, safety } from './processes.ts'
import { seeding } from './store.ts'
import { defineProcess, type Instance, startProcess, tasks } from './workflow.ts'

/** People without an account of their own are played by the worker. */
const accountOf = (userId = '') => accounts.find(account => account.userId === userId)?.account ?? 'worker'

/** A danger on its way from the report to the accepted rectification. */
export const rectification = 'Process_52499104690798'
export const dangerSteps = { approve: 'UserTask_1tzbsda', rectify: 'UserTask_03maddi', accept: 'UserTask_1accept' }
const statusOfStep: Record<string, DangerStatus> = { [dangerSteps.approve]: statuses.approving, [dangerSteps.rectify]: statuses.rectifying, [dangerSteps.accept]: statuses.accepting }

defineProcess({
  code: rectification, name: '隐患填报、整改审批', appId: safety,
  nodes: [
    { key: dangerSteps.approve, name: '隐患填报审批', executors: () => ['manager'] },
    { key: dangerSteps.rectify, name: '隐患整改', executors: ({ busKey }) => [accountOf(dangerById(busKey)?.rectifyUser)] },
    { key: dangerSteps.accept, name: '整改验收', executors: () => ['manager'] },
  ],
  moved({ instId, busKey }, node) {
    const danger = dangerById(busKey)
    if (danger) Object.assign(danger, { instId, riskStatus: node ? statusOfStep[node.key] : statuses.done })
  },
})

/** Each has pages of its own. */
const ownPages = { processType: '1', defaultProcessType: '1' }
matters[rectification] = ownPages

/** The way of a danger that has been filed; a fast one needs no approval. */
export const startRectification = (danger: Danger, { account }: Pick<Account, 'account'>, at: string) =>
  startProcess(rectification, { subject: `隐患整改：${danger.riskDescribe}`, starter: account, busKey: danger.id, at })

/** Dangers that somebody has to confirm first. */
const confirmations = { 商管提交隐患: ['Process_94330615784671', '待确认商管隐患审批'], 商户提交隐患: ['Process_76282608192425', '待确认商户隐患审批'] } as const
for (const [code, name] of Object.values(confirmations)) {
  defineProcess({
    code, name, appId: safety, nodes: [{ key: 'UserTask_confirm', name: '隐患确认', executors: () => ['manager'] }],
    moved({ instId, busKey }, node) {
      const danger = unconfirmedById(busKey)
      if (danger && node) danger.instId = instId
    },
  })
  matters[code] = ownPages
}
function startConfirmation(danger: Unconfirmed) {
  const [code] = confirmations[danger.type]
  const instance = startProcess(code, { subject: `${danger.type}：${danger.riskDescribe}`, starter: accountOf(danger.fillUser), busKey: danger.id })
  danger.taskId = tasks.at(-1)!.taskId
  return instance
}

/** The first plaza's open dangers have their tasks, as old as they are. */
seeding(() => {
  const [first] = plazas()
  const startedAt = (time: string, instance: Instance) => void (instance.createTime = tasks.at(-1)!.createTime = time)
  for (const danger of dangers.filter(({ belongUnit }) => belongUnit === first!.id).filter(isOpen)) {
    startedAt(danger.fillTime, startRectification(danger, { account: accountOf(danger.fillUser) }, danger.riskStatus === statuses.accepting ? dangerSteps.accept : dangerSteps.rectify))
  }
  for (const danger of unconfirmed.filter(({ belongUnit }) => belongUnit === first!.id)) startedAt(danger.fillTime, startConfirmation(danger))
})
