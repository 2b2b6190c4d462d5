import { hasByteForm } from '@/utils/BitwiseCrypto'

export const passwordRules = {
  length: '密码长度应为8~16位',
  account: '密码不能包含账号或相同',
  variety: '应包含数字、大小写字母及特殊字符至少两种',
}
const passed = '校验通过'

const special = /[~!@#$%^&*()_+|<>,.?/:;'[\]{}"]/
const count = (text: string, pattern: RegExp) => text.match(pattern)?.length ?? 0

/** The first rule that the password breaks, or "校验通过". */
export function checkPasswordRule(password: string, account: string): string {
  const kinds = [/\d/, /[a-z]/, /[A-Z]/, special].filter(kind => kind.test(password))
  if (password.length < 8 || password.length > 16) return passwordRules.length
  if (password.includes(account)) return passwordRules.account
  // What the scrambler cannot carry would reach the server as another password.
  if (kinds.length < 2 || !hasByteForm(password)) return passwordRules.variety
  return passed
}
export const isAccepted = (verdict: string) => verdict === passed

export type StrengthLevel = '非常安全' | '强' | '一般' | '弱' | '不安全'

export function passwordStrengthLevel(password: string): StrengthLevel {
  const few = (found: number, one: number, more: number) => (found > 1 ? more : found && one)
  const cases = Number(/[a-z]/.test(password)) + Number(/[A-Z]/.test(password))
  const digits = count(password, /\d/g)
  const symbols = count(password, /[!-/:-@[-`{-~]/g)

  const lengthScore = password.length < 5 ? 5 : password.length < 8 ? 10 : 25
  const bonusScore = !cases || !digits ? 0 : !symbols ? 2 : cases === 1 ? 3 : 5
  const score = lengthScore + cases * 10 + few(digits, 10, 20) + few(symbols, 10, 25) + bonusScore
  return score >= 80 ? '非常安全' : score >= 60 ? '强' : score >= 40 ? '一般' : score >= 25 ? '弱' : '不安全'
}
