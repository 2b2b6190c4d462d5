/*
 * Answers requests about punishment forms: reading one, agreeing to it, appealing against it and
 * settling the appeal. Reading needs only an id that exists, while each change first goes through
 * taken, which checks the form's status and the user's open tasks, and is then passed on to the
 * punishment or workflow code.
 */
import type { Appeal, AppealConfirmation } from '../../src/api/service/punish.ts'
import type { Account } from '../people.ts'
import { adjust, appealAgainst, formOf, type Punishment, punishmentById } from '../punishments.ts'
import { type Call, refuse, service } from '../service.ts'
import { completeTask, openTasksOf } from '../workflow.ts'

const dictionaries: Record<string, object[]> = {
  appeal_reason: [
    { name: '责任人认定有误', value: '1', sn: '1' }, { name: '处罚额度过高', value: '2', sn: '2' },
    { name: '问题已按期整改', value: '3', sn: '3' },
  ],
  appeal_punish_money: ['0%', '10%', '20%', '30%', '50%', '80%'].map(rate => ({ name: rate, value: rate })),
}
// A key without a dictionary gets an empty list, so one unknown name does not fail the whole
// batch.
service('/api/api-security-duty-core/restApi/system', {
  'POST queryBatchDict': ({ body }: Call<{ dictKeys: string[] }>) =>
    Object.fromEntries(body.dictKeys.map(key => [key, dictionaries[key] ?? []])),
})

const found = (id = '') => {
  const form = punishmentById(id)
  if (!form) throw refuse('处罚单不存在')
  return form
}
/** A form, if it is the user's turn. */
function taken(user: Account, id: string, status: string[]): Punishment {
  const form = found(id)
  // Both conditions must hold: the status is among those the action allows, and an open task of
  // this user shares the form's instId. A request that comes after the status has left that list
  // is refused.
  if (!status.includes(formOf(form).status) || !openTasksOf(user).some(({ instId }) => instId === form.instId))
    throw refuse('该处罚单已被处理，请返回后刷新')
  return form
}

service('/api/api-security-duty-core/securityDuty/core/assess/setPunish', {
  'GET queryPunishFormDetail': ({ query }) => formOf(found(query.id)),
  'POST agree'({ user, body }: Call<{ formId: string; signPic: string; taskId: string }>) {
    const form = taken(user, body.formId, ['bePunishedPersonApproval', 'appealResultApproval'])
    form.signPic = body.signPic
    completeTask(user, { taskId: body.taskId, opinion: '同意处罚' })
  },
  'POST appeal': ({ user, body }: Call<Appeal[]>) =>
    appealAgainst(taken(user, body[0]!.punishFormId, ['bePunishedPersonApproval']), body, user),
  'POST appealConfirm': ({ user, body }: Call<AppealConfirmation>) =>
    adjust(taken(user, body.punishFormId, ['appealApproval']), body),
  // The refusal itself is the completion that follows.
  'POST appealRefuse': ({ user, body }: Call<{ id: string }>) => void taken(user, body.id, ['appealApproval']),
})
