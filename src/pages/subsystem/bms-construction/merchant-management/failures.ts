import { isForSubmit, Refusal } from '@/hooks/submit'

/** Where nobody has said no, this area has words of its own for what went wrong. */
export async function explained<T>(call: Promise<T>): Promise<T> {
  try {
    return await call
  } catch (reason) {
    if (reason instanceof Refusal || isForSubmit(reason)) throw reason
    const { errMsg, statusCode = 200 } = (reason ?? {}) as { errMsg?: string; statusCode?: number }
    // A page in place of an answer is a network's that wants a sign-in.
    throw new Refusal(errMsg || statusCode === 200 ? '网络异常，请检查网络连接' : '服务器异常，请稍后重试')
  }
}
