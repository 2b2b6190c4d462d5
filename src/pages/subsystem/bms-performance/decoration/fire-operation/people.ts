import { fireOperationApi, type Role, type RoleFields } from '@/api/service/fire-operation'
import type { Person } from '@/api/service/organisation'
import type { RecordRow } from '@/components/record-rows/record-rows.vue'
import { choosePeople, type PickerItem } from '@/hooks/choosePeople'
import { pickOption } from '@/hooks/pick'
import { explain } from '@/hooks/submit'
import { busyWhile, dialogs } from '@/runtime'
import type { Field, Model } from '@/utils/fields'
import { bracketed } from '@/utils/text'

export const roleNames: Record<Role, string> = {
  leader: '负责人', fireWatch: '监火人', cityCheck: '城市公司复核人', rehgionCheck: '大区复核人',
}
export const roles = Object.keys(roleNames) as Role[]

/** The four fields of a role. */
const filled = (role: Role, { id = '', name = '', phone = '', duty = '' } = {}) =>
  ({ [role]: id, [`${role}Name`]: name, [`${role}PhoneNumber`]: phone, [`${role}Duty`]: duty }) as RoleFields

/** Those of some roles, as a permit has them. */
export const peopleOf = (permit: Model, some = roles) =>
  Object.assign({}, ...some.map(role => filled(role, {
    id: permit[role] as string ?? '', name: permit[`${role}Name`] as string ?? '',
    phone: permit[`${role}PhoneNumber`] as string ?? '', duty: permit[`${role}Duty`] as string ?? '',
  }))) as RoleFields

// ---- choosing ---------------------------------------------------------------------------------------------

type Choose = (role: Role, model: Model) => Promise<Model | undefined>

/** Whoever works at the plaza. */
export const fromPlaza = (users: () => Promise<Person[] | null>): Choose => async (role, model) => {
  const { page } = dialogs
  const found = await users()
  // Who has gone on meanwhile sees no sheet above another page.
  if (page !== dialogs.page) return
  const options = (found ?? []).map(record => ({
    value: record.userId, text: record.fullName + bracketed(record.userNo, '()'), hint: record.positionName, record,
  }))
  const chosen = await pickOption(options, model[role] as string, { title: roleNames[role] })
  const { userId: id, mobile: phone, positionName: duty } = chosen?.record ?? {}
  return chosen && filled(role, { id, name: chosen.text, phone, duty })
}

/** A lookup that fails leaves a field to be typed. */
const lookedUp = (look: () => Promise<string | undefined>) =>
  busyWhile(look, '...').catch(reason => void explain(reason))

/** Anybody of the group, as those who work above the plaza. */
export const fromGroup: Choose = async (role, model) => {
  const selected = model[role] ? [{ id: model[role] as string }] : []
  const chosen = await choosePeople({ title: roleNames[role], selected })
  const [person] = chosen?.items ?? []
  if (!person) return chosen && filled(role)
  const phone = await lookedUp(async () => (await fireOperationApi.getUserMobiles([person.id]))?.[0]?.mobile)
  return filled(role, { id: person.id, name: person.fullName, phone, duty: person.positionName })
}

/** The names beside their ids, as a stored record keeps them; '' for nobody. */
export function pairsOf(ids: string, names: string): Partial<PickerItem>[] | '' {
  const titles = names.split(',')
  return ids && ids.split(',').map((id, at) => ({ id, title: titles[at] }))
}

/** Several people under one key, with what the picker has answered beside them. */
export async function chooseSeveral(key: string, title: string, model: Model) {
  const selected = (model[`${key}User`] || []) as PickerItem[]
  const chosen = await choosePeople({ title, multiple: true, selected })
  return chosen && {
    [key]: chosen.ids.join(','), [`${key}Name`]: chosen.names.join(','),
    [`${key}User`]: chosen.items.length ? chosen.items : '',
  }
}

/** The same with a role: the position is that of the first. The number is typed, and stays with its owner. */
export const severalFromGroup: Choose = async (role, model) => {
  const chosen = await chooseSeveral(role, roleNames[role], model)
  const [first] = String(chosen?.[role] ?? '').split(',')
  if (!chosen || !first) return chosen && { ...chosen, ...filled(role) }
  const duty = await lookedUp(async () => (await fireOperationApi.getUserOrgs(first))?.[0]?.positionName)
  const [former] = String(model[role] ?? '').split(',')
  return {
    ...chosen, [`${role}Duty`]: duty ?? '', ...(former && former !== first ? { [`${role}PhoneNumber`]: '' } : {}),
  }
}

// ---- on the screen ----------------------------------------------------------------------------------------

type FieldMore = Partial<Pick<Field, 'required' | 'check' | 'note'>>
/** What each field asks for. */
type RoleMore = Partial<Record<'person' | 'duty' | 'phone', FieldMore>>

/** A person to choose, his position and his number. */
export const roleFields = (role: Role, choose: Choose, more: RoleMore = {}): Field[] => [
  {
    key: role, textKey: `${role}Name`, label: roleNames[role], kind: 'ask', ask: model => choose(role, model),
    ...more.person,
  },
  { key: `${role}Duty`, label: `${roleNames[role]}职务`, max: 50, ...more.duty },
  { key: `${role}PhoneNumber`, label: `${roleNames[role]}手机号`, inputmode: 'tel', max: 11, ...more.phone },
]
/** The same to read. */
export const roleRow = (role: Role): RecordRow => ({
  label: roleNames[role],
  value: permit =>
    ['Name', 'Duty', 'PhoneNumber'].map(end => permit[`${role}${end}`]).filter(Boolean).join('\n'),
})
