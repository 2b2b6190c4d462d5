import { get, post, postJson } from '@/api/http'
import type { UserRecord } from '@/utils'

interface Token {
  access_token: string
}

export const userApi = {
  getUserTokenByAccount: post<Token, [account: string, password: string]>(
    '/api/api-uaa/oauth/mobile/token',
    (mobile, password) => ({ mobile, password }),
  ),
  getUserTokenBySMS: post<Token, [mobile: string, captcha: string]>(
    '/api/api-uaa/oauth/user/mobile/token?mobile={mobile}&captcha={captcha}',
  ),
  getUserInfo: get<UserRecord, []>('/api/api-user/user/org/osUser/current'),
  getUserEdit: get<{ user: UserRecord }, [userId: string]>('/api/api-user/user/org/osUser/edit?pkId={userId}'),
  saveUserInfo: postJson<unknown, [user: UserRecord]>('/api/api-user/user/org/osUser/save'),
  getSmsCode: (mobile: string, purpose = 'login') => smsCode(mobile, purpose),
  validateCaptcha: postJson<unknown,
    [mobile: string, captcha: string]>(
    '/api/api-uaa/validata/validateCaptcha', (mobile, captcha) => ({ mobile, captcha }),
  ),
  resetPassword: postJson<unknown,
    [account: string, password: string]>(
    '/api/api-user/user/org/public/resetPassword', (mobile, password) => ({ mobile, password }),
  ),
}

const smsCode = get<unknown, [mobile: string, purpose: string]>('/api/api-uaa/validata/smsCode/{mobile}?type={purpose}')
