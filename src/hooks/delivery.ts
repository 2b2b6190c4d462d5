import { isUnanswered, Refusal } from '@/api/http'
import { busy, doubtsOfPage } from '@/runtime'

/** Nobody knows whether it was done: the user has to look before he tries again. */
export class Unanswered extends Refusal {
  constructor() {
    super('没有收到答复，可能已经提交，请先查看再重试')
  }
}

/**
 * For what is sent from the page on top. Where no answer comes the user reads that it may have been done, also when he
 * leaves the form, and the page below loads anew.
 */
export function deliveryFromHere() {
  const doubt = doubtsOfPage()
  return async <Reply>(call: () => Promise<Reply>): Promise<Reply> => {
    try {
      const reply = await call()
      doubt(false)
      return reply
    } catch (reason) {
      if (!isUnanswered(reason)) throw reason
      doubt(true)
      throw new Unanswered()
    }
  }
}

/** For a write beside `submit`, which explains its failure itself: with an indicator that the back key leaves alone. */
export async function deliver<Reply>(call: () => Promise<Reply>, text?: string): Promise<Reply> {
  const endBusy = busy(text)
  try {
    return await deliveryFromHere()(call)
  } finally {
    endBusy()
  }
}
