import {
  type Danger, dangerById, dangers, type DangerStatus, foundAt, isOpen, type Place, statuses, type Unconfirmed,
  unconfirmed, unconfirmedById,
} from './dangers.ts'
import { memberById, plazas } from './organisation.ts'
import { accounts, type Account } from './people.ts'
import { safety } from './processes.ts'
import { newId, seeding } from './store.ts'
import { endOf, timeText } from './time.ts'
import { defineProcess, historyOf, type Instance, matters, startProcess, tasks } from './workflow.ts'

/** People without an account of their own are played by the worker. */
export const accountOf = (userId = '') => accounts.find(account => account.userId === userId)?.account ?? 'worker'

/** A danger on its way from the report to its rectification; a serious one is inspected after it. */
export const rectification = 'Process_52499104690798'
export const dangerSteps = {
  approve: 'UserTask_1tzbsda', appeal: 'UserTask_0cl103b', rectify: 'UserTask_03maddi', accept: 'UserTask_1accept',
}
const statusOfStep: Record<string, DangerStatus> = {
  [dangerSteps.approve]: statuses.approving, [dangerSteps.appeal]: statuses.rectifying,
  [dangerSteps.rectify]: statuses.rectifying, [dangerSteps.accept]: statuses.accepting,
}
const isSerious = (id: string) => dangerById(id)?.riskLevel !== '1'
/** An appeal that was let through is judged by the manager, before the rectifier goes on. */
const isJudged = ({ instId }: Instance) => historyOf(instId).at(-1)?.nodeId === dangerSteps.appeal

defineProcess({
  code: rectification, name: '隐患填报、整改审批', appId: safety,
  nodes: [
    { key: dangerSteps.approve, name: '隐患填报审批', executors: () => ['manager'], next: () => dangerSteps.rectify },
    { key: dangerSteps.appeal, name: '隐患上诉审批', executors: () => ['manager'], canRefuse: false },
    {
      key: dangerSteps.rectify, name: '隐患整改', canRefuse: false,
      executors: instance => [isJudged(instance) ? 'manager' : accountOf(dangerById(instance.busKey)?.rectifyUser)],
      next: ({ busKey }) => (isSerious(busKey) ? dangerSteps.accept : undefined),
    },
    { key: dangerSteps.accept, name: '整改验收', executors: () => ['manager'], back: () => dangerSteps.rectify },
  ],
  moved({ instId, busKey }, node, isRefusal) {
    const danger = dangerById(busKey)
    if (danger) Object.assign(danger, {
      instId, riskStatus: node ? statusOfStep[node.key] : isRefusal ? statuses.void : statuses.done,
    })
  },
})

/** Each has pages of its own. */
const ownPages = { processType: '1', defaultProcessType: '1' }
matters[rectification] = ownPages

/** The way of a danger that has been filed; a fast one needs no approval. */
export const startRectification = (danger: Danger, { account }: Pick<Account, 'account'>, at: string) =>
  startProcess(rectification, { subject: `隐患整改：${danger.riskDescribe}`, starter: account, busKey: danger.id, at })

type Finding = Pick<
  Danger,
  'riskDescribe' | 'riskResume' | 'images' | 'merchantName' | 'rectifyUser' | 'rectifyUserName' | 'rectifyDeadlineTime'
>
/**
 * What a check has found, with who puts it right until when, is a danger that needs no approval. Found again, it
 * changes that of before. Answers its id.
 */
export function fileFinding(user: Account, place: Place, finding: Finding, before = '') {
  const rectifyUserName = memberById(finding.rectifyUser)?.fullName ?? finding.rectifyUserName
  const said = {
    ...finding, rectifyUserName, curApproveUser: rectifyUserName,
    rectifyDeadlineTime: endOf(finding.rectifyDeadlineTime),
  }
  const known = dangerById(before)
  if (known) return Object.assign(known, said).id
  const danger: Danger = {
    ...foundAt(place, 0, 0), id: newId(), riskStatus: statuses.rectifying, checkPlanName: '', fillUser: user.userId,
    fillUserName: user.fullName, rectifyStartTime: timeText(), actualTime: '', instId: '', files: '[]',
    afterImages: '[]', afterFiles: '[]', ...said,
  }
  dangers.unshift(danger)
  startRectification(danger, user, dangerSteps.rectify)
  return danger.id
}

/** Dangers that somebody has to confirm first. */
const confirmations = {
  商管提交隐患: ['Process_94330615784671', '待确认商管隐患审批'], 商户提交隐患: ['Process_76282608192425', '待确认商户隐患审批'],
} as const
for (const [code, name] of Object.values(confirmations)) {
  defineProcess({
    code, name, appId: safety, nodes: [{ key: 'UserTask_confirm', name: '隐患确认', executors: () => ['manager'] }],
    isEndedByRecord: true,
    moved({ instId, busKey }, node) {
      const danger = unconfirmedById(busKey)
      if (danger && node) danger.instId = instId
    },
  })
  matters[code] = ownPages
}
function startConfirmation(danger: Unconfirmed) {
  const [code] = confirmations[danger.type]
  const instance = startProcess(code, {
    subject: `${danger.type}：${danger.riskDescribe}`, starter: accountOf(danger.fillUser), busKey: danger.id,
  })
  danger.taskId = tasks.at(-1)!.taskId
  return instance
}

/** The first plaza's open dangers have their tasks, as old as they are. */
seeding(() => {
  const [first] = plazas()
  const startedAt = (time: string, instance: Instance) => void (instance.createTime = tasks.at(-1)!.createTime = time)
  for (const danger of dangers.filter(({ belongUnit }) => belongUnit === first!.id).filter(isOpen)) {
    startedAt(
      danger.fillTime,
      startRectification(
        danger,
        { account: accountOf(danger.fillUser) },
        danger.riskStatus === statuses.accepting ? dangerSteps.accept : dangerSteps.rectify,
      ),
    )
  }
  for (const danger of unconfirmed.filter(({ belongUnit }) => belongUnit === first!.id)) startedAt(
    danger.fillTime, startConfirmation(danger),
  )
})
