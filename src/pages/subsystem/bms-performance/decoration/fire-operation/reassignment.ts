import { fireOperationApi, type FireOperationRecord, type Role } from '@/api/service/fire-operation'
import { Refusal } from '@/hooks/submit'
import { sheetForm } from '@/hooks/usePageForms'
import { withChanges } from '@/utils/changes'
import type { FieldOf, Model } from '@/utils/fields'
import { fromGroup, fromPlaza, peopleOf, roleFields, roleNames } from './people'
import { mobileProblem } from './permit-types'
import { loadPermit } from './usePermit'

/** Whom each kind of reassignment replaces. */
const replaced: Record<string, Role[]> = { 1: ['leader', 'fireWatch'], 2: ['cityCheck'] }

/** The form in which a permit's people are replaced, if the server lets the user. */
export async function reassignment(permit: FireOperationRecord) {
  const { id, piazza } = permit
  const [users, permission] = await Promise.all([
    fireOperationApi.getPlazaUsers({ piazzaId: piazza }), fireOperationApi.getTransferPermission(id),
  ])
  const roles = permission?.isPermission && replaced[String(permission.type)]
  if (!roles) throw new Refusal('您暂时没有转派权限')
  const choose = roles.includes('leader') ? fromPlaza(() => Promise.resolve(users)) : fromGroup
  /** Numbers are looked at once everybody is chosen. */
  const areChosen = (form: Model) => roles.every(role => form[role])
  const fields = roles.flatMap(role => roleFields(role, choose, {
    person: { required: `请选择${roleNames[role]}` },
    phone: {
      required: form => areChosen(form) && `请填写${roleNames[role]}员手机号`,
      check: (number, form) => areChosen(form) && mobileProblem(number),
    },
  }))
  const start = { id, ...peopleOf({ ...permit }, roles) }
  return sheetForm('转派', start, fields as FieldOf<typeof start>[], async form => {
    const now = { id, ...peopleOf({ ...await loadPermit(id) }, roles) }
    const ofRole = (role: Role) => Object.keys(peopleOf({}, [role])) as (keyof typeof start)[]
    return fireOperationApi.updateFireOperation(withChanges(now, start, form, roles.map(ofRole)))
  }, { done: '保存', told: '保存成功' })
}
