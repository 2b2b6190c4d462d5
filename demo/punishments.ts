/*
 * Keeps punishments and runs the process in which the punished person signs or appeals.
 * startPunishment stores a form and opens the signing step; appealAgainst moves it to an approver,
 * adjust notes the new values, and the result goes back to the person. A form stores no status:
 * formOf derives it from the open task. Form and process point at each other through busKey and
 * instId.
 */
import type { AppealConfirmation, AppealRecord, PunishedItem, PunishForm } from '../src/api/service/punish.ts'
import { accountOf } from './danger-processes.ts'
import { type Member, memberById } from './organisation.ts'
import { accounts, type Account } from './people.ts'
import { fileRefs } from './pictures.ts'
import { safety } from './processes.ts'
import { refuse } from './service.ts'
import { newId, seeding, table } from './store.ts'
import { completeTask, defineProcess, matters, moveTo, startProcess, tasks } from './workflow.ts'

/** A punishment as it is kept; its state is that of its process. */
export interface Punishment extends Omit<PunishForm, 'status'> {
  /**
   * Empty only between storing the form and starting its process.
   */
  instId: string
  /** Who is punished; an appeal may name another. */
  person: string
  mergeList: PunishedItem[]
  /**
   * Each record's mergeId names the item in mergeList that it is about.
   */
  appealRecordList: AppealRecord[]
}
export const punishments = table<Punishment>(() => [])
export const punishmentById = (id: string) => punishments.find(form => form.id === id)

const code = 'Process_49117044873464'
const steps = { sign: 'UserTask_punished', appeal: 'UserTask_appeal', result: 'UserTask_result' }
/**
 * Steps missing here would be shown as finished, so a new step needs an entry.
 */
const statusOfStep: Record<string, PunishForm['status']> = {
  [steps.sign]: 'bePunishedPersonApproval', [steps.appeal]: 'appealApproval', [steps.result]: 'appealResultApproval',
}
/**
 * Looks the person up afresh through the form, which therefore has to be in the table already.
 */
const punished = ({ busKey }: { busKey: string }) => [accountOf(punishmentById(busKey)?.person)]

// Signing has no next step, so the appeal is reached only by the jump in appealAgainst. Appeals go
// to the manager, or to the admin if the manager is the one punished, so nobody decides on his
// own.
defineProcess({
  code, name: '处罚确认与申诉', appId: safety,
  nodes: [
    { key: steps.sign, name: '被处罚人确认', executors: punished, next: () => undefined, canRefuse: false },
    {
      key: steps.appeal, name: '申诉审批', executors: instance =>
        (punished(instance)[0] === 'manager' ? ['admin'] : ['manager']),
      // A refusal also leads to the result step, where the person learns of it.
      back: () => steps.result,
    },
    { key: steps.result, name: '申诉结果确认', executors: punished, canRefuse: false },
  ],
  // What its approver has adjusted holds only once he agrees.
  moved({ busKey }, _node, isRefusal) {
    const form = isRefusal && punishmentById(busKey)
    if (form) for (const item of form.mergeList) {
      // These are the three fields that adjust writes; a further one there has to be added here,
      // or it would outlast a refusal.
      for (const key of ['actualMoney', 'actualDutyPersonName', 'actualDutyPersonNo'] as const) delete item[key]
    }
  },
})
matters[code] = { processType: '1', defaultProcessType: '1' }

/** Amounts are parts of the month's bonus, in percent. */
const sum = (items: PunishedItem[], amountOf: (item: PunishedItem) => string) =>
  `${items.reduce((total, item) => total + Number.parseFloat(amountOf(item)), 0)}%`

/**
 * The process id and the person's id stay behind; the rest goes out with state and totals worked
 * out anew.
 */
export function formOf(form: Punishment): PunishForm {
  const { instId, person: _, ...rest } = form
  // Without an open task the step is '', which has no status and so falls through to 'finished'.
  const step = tasks.find(task => task.instId === instId && task.isOpen)?.nodeKey ?? ''
  // One adjusted item is enough to show a second total, in which the others count at their old
  // amount: 20% and 10% with the first lowered to 5% gives 30% and 15%.
  const isAdjusted = form.mergeList.some(({ actualMoney }) => actualMoney)
  return {
    ...rest, status: statusOfStep[step] ?? 'finished',
    punishMoney: sum(form.mergeList, ({ punishMoney }) => punishMoney),
    actualMoney: isAdjusted ? sum(form.mergeList, ({ actualMoney, punishMoney }) => actualMoney ?? punishMoney) : '',
    afterDeduction: '',
  }
}

/** Brings a punishment before the person; the events say what for. */
export function startPunishment(
  person: Pick<Member, 'userId' | 'fullName'>, events: Pick<PunishedItem, 'punishEvent' | 'punishMoney'>[],
) {
  // Made up front because the items carry it as formId and the process as busKey.
  const id = newId()
  const form: Punishment = {
    id, instId: '', person: person.userId, signPic: '[]', appealRecordList: [],
    mergeList: events.map(event => ({ ...event, id: newId(), formId: id, punishTypeName: '扣减月度绩效' })),
  }
  // Has to precede startProcess, whose executors are found through this table. The newest form
  // comes first.
  punishments.unshift(form)
  // Names the first event only, so there must be at least one.
  const subject = `处罚确认：${person.fullName}，${events[0]!.punishEvent}`
  form.instId = startProcess(code, { subject, starter: 'admin', busKey: id }).instId
  return form
}

export function appealAgainst(form: Punishment, appeals: Omit<AppealRecord, 'id' | 'appealStatus'>[], user: Account) {
  // Replaces the records of an earlier appeal instead of adding to them. Status '0' lasts until
  // adjust sets '1'.
  form.appealRecordList = appeals.map(appeal => ({ ...appeal, id: newId(), appealStatus: '0' }))
  moveTo(form.instId, user, { nodeKey: steps.appeal, jumpTypeName: '申诉', remark: appeals[0]?.reason })
}

/** Its approver may have confirmed the record before, with another value. */
export function adjust(form: Punishment, to: Omit<AppealConfirmation, 'appealOpinion'>) {
  const { id, changedRate, changedPerson } = to
  const record = form.appealRecordList.find(appeal => appeal.id === id)
  const item = form.mergeList.find(one => one.id === record?.mergeId)
  // Checked before the first write, so a refused call changes nothing.
  if (!record || !item) throw refuse('申诉记录不存在')
  const person = memberById(changedPerson ?? '')
  // Calling again overwrites the earlier value, but a call without a rate leaves it standing.
  if (changedRate) item.actualMoney = changedRate
  if (person) Object.assign(item, { actualDutyPersonName: person.fullName, actualDutyPersonNo: person.userNo })
  record.appealStatus = '1'
}

/** One to sign, one whose appeal waits for its approver, one whose appeal has been agreed to. */
seeding(() => {
  // Taken by position, so the manager and the worker must remain second and third among the
  // accounts.
  const [, manager, worker] = accounts as [Account, Account, Account]
  const appealed = (punishEvent: string, reason: string) => {
    const form = startPunishment(worker, [{ punishEvent, punishMoney: '50%' }])
    const { id: mergeId, punishMoney, punishTypeName } = form.mergeList[0]!
    appealAgainst(form, [{
      mergeId, punishFormId: form.id, punishEvent, punishMoney, punishTypeName, appealReason: '2',
      appealReasonName: '处罚额度过高', reason, changedRate: '20%', file: fileRefs('document', '检查记录.jpg'),
      adjustContent: `<view>建议调整处罚额度为：20%</view><view style="word-break: break-word">申诉理由：${reason}</view>`,
    }], worker)
    return form
  }
  const agreed = appealed('夜间巡查记录缺失两次', '其中一次为系统故障，纸质记录已补录。')
  // Comes before the approver's consent, as in real use: the item then holds 20% beside the
  // original 50%.
  adjust(agreed, { ...agreed.appealRecordList[0]!, changedRate: '20%' })
  const { taskId } = tasks.find(({ instId, isOpen }) => instId === agreed.instId && isOpen)!
  completeTask(manager, { taskId, opinion: '情况属实，同意调整' })
  appealed('防火卷帘下方堆物，未按期整改', '堆放物属装修商户，已于次日清理完毕，现场照片见附件。')
  // Two events in one form: the total reads 30%, while the subject mentions just the first.
  startPunishment(worker, [
    { punishEvent: '消防泵房月度检查记录缺失', punishMoney: '20%' }, { punishEvent: '配电箱未上锁，连续两次检查均未整改', punishMoney: '10%' },
  ])
})
