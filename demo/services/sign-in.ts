/*
 * Signs users in by password or by code and lets them set a new password. All of it runs on open
 * services, as the caller may have no token yet. A reset needs a step before it: either the code
 * was checked, or the user signed in with a password equal to the number typed. That step puts the
 * account into a shared set, and the reset takes it out again.
 */
import { type Account, accounts, expireTokens, newToken } from '../people.ts'
import { type Call, openService, refuse } from '../service.ts'

export const smsCode = '123456'

/**
 * Account name and mobile number both work, whichever the form sends.
 */
const find = (name: string) => accounts.find(({ account, mobile }) => account === name || mobile === name)
const tokenFor = (account: Account) => ({ access_token: newToken(account), token_type: 'bearer', expires_in: 43199 })

/** Accounts that may be given a new password: the number was proved, or its owner has none of their own yet. */
const resettable = new Set<Account>()
const passwordKey = import.meta.env.VITE_PASSWORD_KEY as string
/**
 * Decodes base64, then applies XOR with the key, repeated over the length of the text. XOR undoes
 * itself, so the sender must have used the same key.
 */
const unscramble = (text: string) =>
  [...atob(text)]
    .map((sign, at) => String.fromCharCode(sign.charCodeAt(0) ^ passwordKey.charCodeAt(at % passwordKey.length)))
    .join('')

openService('/api/api-uaa', {
  'POST oauth/mobile/token'({ body }: Call<{ mobile: string; password: string }>) {
    const account = find(body.mobile)
    if (!account || account.password !== body.password) throw refuse('用户名或密码错误')
    // A password equal to the number typed counts as not yet chosen, so signing in with it already
    // permits a reset.
    if (account.password === body.mobile) resettable.add(account)
    return tokenFor(account)
  },
  'POST oauth/user/mobile/token'({ query }) {
    const account = find(query.mobile!)
    if (!account) throw refuse('该手机号尚未注册')
    if (query.captcha !== smsCode) throw refuse('验证码错误')
    return tokenFor(account)
  },
  'GET validata/smsCode/:mobile'({ params }) {
    if (!find(params.mobile!)) throw refuse('该手机号尚未注册')
    return '验证码已发送'
  },
  'POST validata/validateCaptcha'({ body }: Call<{ mobile: string; captcha: string }>) {
    const account = find(body.mobile)
    if (!account || body.captcha !== smsCode) throw refuse('验证码错误')
    resettable.add(account)
    return true
  },
})

openService('/api/api-user/user/org/public', {
  'POST resetPassword'({ body }: Call<{ mobile: string; password: string }>) {
    const account = find(body.mobile)
    // delete answers true only if the account was in the set, so one call both checks the
    // permission and uses it up. A second reset needs a new proof.
    if (!account || !resettable.delete(account)) throw refuse('请先验证手机号码')
    account.password = unscramble(body.password)
  },
})

/** Lets a tester see what the app does when its token has run out. */
openService('/api/stand-in', { 'POST expire-tokens': expireTokens })
