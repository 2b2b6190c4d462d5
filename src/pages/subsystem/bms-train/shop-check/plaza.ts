import type { EmployeeQuery, MerchantQuery } from '@/api/service/train'
import { toast } from '@/runtime'

/** The plaza, and the shop in it in which the user stands, as his security check names them. */
export type Given = Partial<EmployeeQuery & MerchantQuery>

/** Nothing is found without a plaza. */
export function hasPlaza({ projectId }: Given) {
  if (!projectId) toast('请选择广场后再查询', { position: 'bottom' })
  return Boolean(projectId)
}
