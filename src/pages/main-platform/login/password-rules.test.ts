import { expect, test, vi } from 'vitest'
import { checkPasswordRule, passwordRules, passwordStrengthLevel } from './password-rules'

vi.mock('@/settings', () => ({ passwordKey: 'KEYABC' }))
const { length, account, variety } = passwordRules

test.each([
  ['', length],
  ['abcde12', length],
  ['abcdef12', '校验通过'],
  ['abcdefgh12345678', '校验通过'],
  ['abcdefgh123456789', length],
  ['xworker12', account],
  ['xWorker12', '校验通过'],
  ['abcdefgh', variety],
  ['abcdefg-', variety],
  ['abcdefg"', '校验通过'],
  ['Abcdefgh', '校验通过'],
  ['Abcdef12密', variety],
])('the rules answer "%s" with "%s"', (password, verdict) =>
  expect(checkPasswordRule(password, 'worker')).toBe(verdict),
)

test.each([
  ['a', '不安全'],
  ['ab1!', '弱'],
  ['abcdefgh', '弱'],
  ['abcdefg1', '一般'],
  ['abcdefg-', '一般'],
  ['abcdefG12', '强'],
  ['abcdef1-', '一般'],
  ['abcde12--', '非常安全'],
  ['abcdE12--', '非常安全'],
  ['密码密码密码密码', '弱'],
])('"%s" is "%s"', (password, level) => expect(passwordStrengthLevel(password)).toBe(level))
