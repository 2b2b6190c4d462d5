import { type Account, accounts, expireTokens, newToken, userRecordOf } from '../people.ts'
import { type Call, openService, refuse, service } from '../service.ts'

const smsCode = '123456'

const find = (name: string) => accounts.find(({ account, mobile }) => account === name || mobile === name)
const tokenFor = (account: Account) => ({ access_token: newToken(account), token_type: 'bearer', expires_in: 43199 })

openService('/api/api-uaa', {
  'POST oauth/mobile/token'({ body }: Call<{ mobile: string; password: string }>) {
    const account = find(body.mobile)
    if (!account || account.password !== body.password) throw refuse('用户名或密码错误')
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
    if (body.captcha !== smsCode) throw refuse('验证码错误')
    return true
  },
})

service('/api/api-user/user/org', {
  'GET osUser/current': ({ user }) => userRecordOf(user),
  'GET osUser/edit': ({ user, query }) => ({ user: userRecordOf(accounts.find(({ userId }) => userId === query.pkId) ?? user) }),
  'POST osUser/save': ({ user, body }: Call<Partial<Account>>) => userRecordOf(Object.assign(user, body)),
})

/** Lets a tester see what the app does when its token has run out. */
openService('/api/stand-in', { 'POST expire-tokens': expireTokens })
