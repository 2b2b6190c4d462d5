import { equipmentApi } from '@/api/service/ledger'
import { Refusal } from '@/hooks/submit'
import { ledgerProject } from '../common/project'
import type { Ledger } from './ledger'

/** Those that can be changed, deleted and sent off; one that runs or has succeeded can only be read. */
const editable = ['todoStarted', 'refuse', 'cancel']
export const isEditable = (status?: string) => editable.includes(status || 'todoStarted')

export type ApplyType = 'add' | 'update' | 'delete'

/** A ledger has one at a time that waits for its start or its approval. */
export async function refusePending({ kind }: Ledger) {
  if (await equipmentApi.getProcessAdjustment(ledgerProject().projectId, kind)) {
    throw new Refusal('当前有待审核和未开始的调改')
  }
}
export async function newAdjustment({ kind }: Ledger, applyType: ApplyType) {
  const made = await equipmentApi.generateRecord({
    projectId: ledgerProject().projectId, applyPointType: kind, applyType, operateType: '0',
  })
  if (!made?.id) throw new Refusal('未能新建调改，请稍后重试')
  return made.id
}
