/*
 * Confirms a handwritten signature by a code and logs it. A code must be requested first;
 * confirming then checks the image, the request and the code in that order, and uses the request
 * up. A refusal leaves the request open, so the user can try again.
 */
import { type Call, refuse, service } from '../service.ts'
import { newId, table } from '../store.ts'
import { hoursAgo } from '../time.ts'
import { storedFiles } from './files.ts'
import { smsCode } from './sign-in.ts'

/** Users who have been sent a code that is not used yet. */
const awaited = table<string>(() => [])
const signLog = table<{ pkId: string; userId: string; system: string; fileId: string; time: string }>(() => [])

interface Check {
  verificationCode: string
  handwriteSignImage: string
  system: string
}

service('/api/api-system/system/handwrite/handwriteSignLog', {
  'POST handwriteSendVerCode'({ user }) {
    awaited.push(user.userId)
    return '验证码已发送'
  },
  'POST confirmVerificationCode'({ user, body }: Call<Check>) {
    // The image arrives as a JSON list of files, of which the first counts. It must have been
    // uploaded by the same user.
    const [{ fileId }] = JSON.parse(body.handwriteSignImage) as [{ fileId: string }]
    if (!storedFiles.some(file => file.fileId === fileId && file.createBy === user.userId)) throw refuse('签字图片不存在')
    if (!awaited.includes(user.userId)) throw refuse('请先获取验证码')
    if (body.verificationCode !== smsCode) throw refuse('验证码错误')
    // Emptied and refilled in place, as awaited is a constant that keeps its identity. The filter
    // drops all entries of the user, so asking twice still leaves nothing over.
    awaited.splice(0, awaited.length, ...awaited.filter(id => id !== user.userId))
    const pkId = newId()
    signLog.push({ pkId, userId: user.userId, system: body.system, fileId, time: hoursAgo() })
    return pkId
  },
})
