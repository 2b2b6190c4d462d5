import { accountOf, dangerSteps } from '../danger-processes.ts'
import { dangerById, statuses } from '../dangers.ts'
import type { Account } from '../people.ts'
import { type Call, refuse, service } from '../service.ts'
import { newId, table } from '../store.ts'
import { moveTo, openTasksOf } from '../workflow.ts'

const app = '/api/api-security-duty-app/securityDuty/app/danger'

/** The danger, if its open task is the user's: a task that is known must be that one. */
function taken(user: Account, id: string, taskId?: string) {
  const danger = dangerById(id)
  const isHis = openTasksOf(user)
    .some(task => task.instId === danger?.instId && (taskId === undefined || task.taskId === taskId))
  if (!danger || !isHis) throw refuse('该隐患已被处理，请返回后刷新')
  return danger
}
const endOf = (time: string) => `${time.slice(0, 10)} 23:59:59`

service(`${app}/riskFill`, {
  'POST rectifyCheck'({ user, body }: Call<{ id: string }>) {
    if (taken(user, body.id).riskStatus !== statuses.rectifying) throw refuse('该隐患不在整改环节')
  },
  'POST afterRectifyDeal'({
    body: { id, actualTime, afterImages, afterFiles },
  }: Call<{ id: string; actualTime: string; afterImages: string; afterFiles: string }>) {
    const danger = dangerById(id)
    if (!danger) throw refuse('该隐患不存在')
    Object.assign(danger, { actualTime, afterImages, afterFiles })
  },
})

interface Appeal {
  id: string
  riskId: string
  appealReason: string
  appealFiles: string
  isJudged: boolean
}
const appeals = table<Appeal>(() => [])
const openAppeal = (riskId: string) => appeals.find(appeal => appeal.riskId === riskId && !appeal.isJudged)

interface Judgement {
  riskId: string
  rectifyUnit: string
  rectifyUnitName: string
  riskLevel: string
  riskLevelName: string
  riskType: string
  riskTypeName: string
  rectifyDeadlineTime: string
  taskId: string
}

service(`${app}/riskTodo`, {
  'POST RiskDelay'({ user, body }: Call<{ riskId: string; delayTime: string; delayReason: string; taskId: string }>) {
    const danger = taken(user, body.riskId, body.taskId)
    danger.rectifyDeadlineTime = endOf(body.delayTime)
    moveTo(danger.instId, user, { jumpTypeName: '延期', remark: body.delayReason })
  },
  'POST RiskTransfer'({
    user,
    body,
  }: Call<{ riskId: string; transferor: string; transferorName: string; reason: string; taskId: string }>) {
    const danger = taken(user, body.riskId, body.taskId)
    const ids = body.transferor.split(',')
    Object.assign(danger, { rectifyUser: ids[0], rectifyUserName: body.transferorName.split(',')[0] })
    moveTo(danger.instId, user, {
      executors: [...new Set(ids.map(accountOf))], jumpTypeName: '转办', remark: body.reason,
    })
  },
  'POST transferMerchant'({
    user,
    body: { id, merchant, merchantName, transferReason },
  }: Call<{ id: string; merchant: string; merchantName: string; transferReason: string }>) {
    const danger = taken(user, id)
    Object.assign(danger, { rectifyMerchant: merchant, merchantName })
    moveTo(danger.instId, user, { jumpTypeName: '转交商户', remark: `${merchantName}：${transferReason}` })
  },

  'POST RiskAppeal'({
    user,
    body: { id: riskId, appealReason, appealFiles, taskId },
  }: Call<{ id: string; appealReason: string; appealFiles: string; taskId: string }>) {
    const danger = taken(user, riskId, taskId)
    appeals.push({ id: newId(), riskId, appealReason, appealFiles, isJudged: false })
    moveTo(danger.instId, user, { nodeKey: dangerSteps.appeal, jumpTypeName: '上诉', remark: appealReason })
  },
  'POST getApprovelDetail': ({ body }: Call<{ riskId: string }>) => openAppeal(body.riskId),
  'POST appealSecondApprovel'({ user, body }: Call<Judgement>) {
    const { rectifyUnit, rectifyUnitName, riskLevel, riskLevelName, riskType, riskTypeName } = body
    const danger = taken(user, body.riskId, body.taskId)
    const appeal = openAppeal(body.riskId)
    if (!appeal) throw refuse('该隐患没有待判定的上诉')
    appeal.isJudged = true
    Object.assign(danger, {
      rectifyUnit, rectifyUnitName, riskLevel, riskLevelName, riskType, riskTypeName,
      rectifyDeadlineTime: endOf(body.rectifyDeadlineTime),
    })
    moveTo(danger.instId, user, { jumpTypeName: '判定', remark: `整改单位：${rectifyUnitName}，级别：${riskLevelName}` })
  },
})
