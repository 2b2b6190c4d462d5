/*
 * Holds the demo accounts and the sign-in tokens that refer to them. newToken writes the account
 * name and the issue time into the token itself, so accountOfToken can find the person again
 * without a list of issued tokens. The only shared state is the moment before which tokens no
 * longer count; expireTokens moves it forward.
 */
import { cell, table } from './store.ts'

export interface Account {
  userId: string
  account: string
  fullName: string
  password: string
  mobile: string
  sex: 'male' | 'female'
  email: string
  unitId: string
  unitName: string
  deptId: string
  deptName: string
  positionName: string
  /** "true" for people outside the group. */
  isNonKo: 'true' | 'false'
}

const password = 'Norvane123'
const plaza = { unitId: '1601000000000000101', unitName: '云澜广场' }

export const accounts = table<Account>(() => [
  {
    userId: '1600000000000000001',
    account: 'admin',
    fullName: '周明远',
    password,
    mobile: '13800000001',
    sex: 'male',
    email: 'admin@norvane.example',
    unitId: '66166',
    unitName: '集团总部安全监督管理中心',
    deptId: '1602000000000000001',
    deptName: '安全监督管理中心',
    positionName: '总经理',
    isNonKo: 'false',
  },
  {
    userId: '1600000000000000002',
    account: 'manager',
    fullName: '林晓岚',
    password,
    mobile: '13800000002',
    sex: 'female',
    email: 'manager@norvane.example',
    ...plaza,
    deptId: '1602000000000000011',
    deptName: '安全管理部',
    positionName: '安全经理',
    isNonKo: 'false',
  },
  {
    userId: '1600000000000000003',
    account: 'worker',
    fullName: '陈大勇',
    password,
    mobile: '13800000003',
    sex: 'male',
    email: 'worker@norvane.example',
    ...plaza,
    deptId: '1602000000000000012',
    deptName: '工程部',
    positionName: '工程主管',
    isNonKo: 'false',
  },
  {
    userId: '1600000000000000004',
    account: '13900000000',
    fullName: '何敏',
    password,
    mobile: '13900000000',
    sex: 'female',
    email: '',
    unitId: '1601000000000000901',
    unitName: '安捷消防维保有限公司',
    deptId: '',
    deptName: '',
    positionName: '维保工程师',
    isNonKo: 'true',
  },
  {
    userId: '1600000000000000005',
    account: 'trainee',
    fullName: '许佳宁',
    password,
    mobile: '13800000005',
    sex: 'female',
    email: 'trainee@norvane.example',
    ...plaza,
    deptId: '1602000000000000011',
    deptName: '安全管理部',
    positionName: '安全管理实习生',
    isNonKo: 'false',
  },
])

/** Tokens say whose they are, so that a sign-in outlives a restart of the stand-in back end. */
const expiredBefore = cell(() => 0)
/**
 * The parts are split at dots again later, so an account name must not contain one; slice(2) drops
 * the "0." of the random number for the same reason.
 */
export const newToken = ({ account }: Account) => `${account}.${Date.now()}.${Math.random().toString(36).slice(2)}`
/**
 * The extra millisecond makes a token issued in this very millisecond count as expired too.
 */
export const expireTokens = () => void (expiredBefore.value = Date.now() + 1)
/**
 * A token without a time gives NaN, which fails the comparison, so malformed and empty tokens end
 * as undefined, just like expired ones and unknown names.
 */
export function accountOfToken(token: string): Account | undefined {
  const [name, time] = token.split('.')
  return Number(time) >= expiredBefore.value ? accounts.find(({ account }) => account === name) : undefined
}

/**
 * Leaves out the password alone: a field added to Account later goes out with the record.
 */
export const userRecordOf = ({ password: _, ...record }: Account) => record
