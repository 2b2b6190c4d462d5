import { getCurrentInstance, shallowReactive } from 'vue'
import { isSessionLost, isUnanswered, isUntold, noReason, Refusal } from '@/api/http'
import { busy, holdPage, isBeforeHome, onFreshStart, showMessage, toast } from '@/runtime'
import { appConfig } from '@/settings'
import { whenBack } from '@/utils/session'
import { deliveryFromHere, Unanswered } from './delivery'
import { warnBeforeLeaving } from './leaving'
import { uploadsEnded } from './uploadsEnded'

export { isSessionLost, isUnanswered, Refusal }

/** A page's own rule for a reply that is no refusal: false or a text refuses it. */
export type Judge<Reply> = (reply: Reply) => boolean | string

/** The reply of a call, if it also meets a rule of the page. */
export async function send<Reply>(call: () => Promise<Reply>, ok: Judge<Reply> = () => true): Promise<Reply> {
  const reply = await call()
  const verdict = ok(reply)
  if (verdict === true) return reply
  throw new Refusal(verdict || noReason)
}

/** Why something failed, as the user reads it on the page. */
export const whyOf = (reason: unknown) =>
  (reason instanceof Refusal && reason.message) || '加载失败，请检查网络后重试'

/** Whether another try can't change it: something has gone, or the user may not see it. */
export const isLasting = (why: string) => /权限|已(被)?删除|不存在|没有找到/.test(why) && !why.includes('稍后')

/** `submit` follows it up by itself: whoever turns failures into refusals of his own hands it on. */
export const isForSubmit = (reason: unknown) => isSessionLost(reason) || isUnanswered(reason)

/** For an action that can't do without something: why that didn't load. */
export const lackOf = (reason: unknown) => (isSessionLost(reason) ? reason : new Refusal(whyOf(reason)))

/** What failed for want of a session is tried again once the same user is back. */
export const onceBack = (reason: unknown, again: () => unknown) => void (isSessionLost(reason) && whenBack(again))

/** It isn't repeated unseen; but the page that he finds as it was must not pass for a success. */
export const tellOnceBack = (reason: unknown) =>
  onceBack(reason, () => toast('刚才的操作未完成，请重试', { duration: 3000 }))

/**
 * Tells the user why something failed, unless he knows. `failed`: what a page calls it, above the reason; `name`: what
 * stands there where nobody knows whether it did.
 */
export function explain(reason: unknown, failed = '', name = ''): void {
  const isRefusal = reason instanceof Refusal
  if (!isRefusal && reason instanceof Error) console.error(reason)
  const why = isRefusal
    ? reason.message
    : reason instanceof Error || isUntold(reason) ? appConfig.$netWorkErrorTip : ''
  if (!why) return
  const head = reason instanceof Unanswered ? name : failed
  if (head) showMessage({ type: 'error', lines: why === noReason ? [head] : [head, why] }, 3000)
  else if (!isRefusal) toast(why)
  else if (!reason.isTold) toast(why, { duration: 3000 })
}

/**
 * Whether the files chosen for a form, and what was dictated, have arrived: to be asked before it is read or checked.
 * The user reads why not.
 */
export async function filesArrived(): Promise<boolean> {
  try {
    await uploadsEnded()
    return true
  } catch (reason) {
    explain(reason)
    return false
  }
}

/** For a `then` that closes the page: until the user has read what was done nothing on it can be tapped. */
export const toRead = (ms = 1000) => new Promise<void>(resolve => setTimeout(resolve, ms))

interface SubmitOptions<Reply> {
  /** Text shown on success. */
  done?: string | ((reply: Reply | undefined) => string)
  /**
   * What follows a success, also one whose reply is nothing: the page loads anew, closes, opens another or asks a
   * question. Until it has ended no tap gets through, so it awaits neither a sheet, nor another submission, nor a list,
   * which takes `renew()`.
   */
  then?: (reply: Reply | undefined) => unknown
  ok?: Judge<Reply>
  /** What a failure is called, above its reason. */
  failed?: string
  /**
   * Goes on behind the page, without an indicator, for what the user judges or types ahead of the network: it waits for
   * what is under way, but for no files. What comes after waits for it, as does who leaves the page.
   */
  inTurn?: boolean
  /** What is done, for who may have gone on by then: in place of `failed` it heads whatever he reads of a failure. */
  name?: string
}

/** The submission under way on the user's pages, and that of a sign-in (true), below which the former goes on. */
const running = new Map<boolean, { ended: Promise<void>; inTurn: boolean }>()
/** A reload that hangs must not keep the user behind the indicator of what has been done. */
const longestThen = 10_000
onFreshStart(() => running.clear())

/**
 * For every write that a tap starts: one at a time. From the tap until `then` has ended an indicator ('' for a bare
 * wheel) keeps the user from anything else, the back key included; what comes all the same is a second tap, and
 * dropped.
 * A form asks `filesArrived` before. Where a file is on its way all the same, what was about to go out may lack it: it
 * is held back, and once the file has arrived the user reads that he has to submit again.
 * After a failure the page stays as it is, and where no answer came the user reads that it may have been done. Answers
 * whether it succeeded.
 * A `Refusal` that the call throws stops it, and its text is told. A question to the server is no write: `busyWhile`
 * asks it, and `explain` says why it failed.
 */
export const submit = <Reply>(text: string, call: () => Promise<Reply>, options: SubmitOptions<Reply> = {}) =>
  holdPage(carryOut(text, call, options))

async function carryOut<Reply>(
  text: string, call: () => Promise<Reply>, options: SubmitOptions<Reply>,
): Promise<boolean> {
  const { inTurn = false, then, name } = options
  const deliver = deliveryFromHere()
  const isSignIn = isBeforeHome()
  const endBusy: ReturnType<typeof busy> = inTurn ? () => {} : busy(text, () => {})
  let end = () => {}
  const mine = { ended: new Promise<void>(resolve => (end = resolve)), inTurn }
  try {
    if (!inTurn && (await uploadsEnded())) throw new Refusal('刚添加的内容已就绪，请再次提交')
    for (let former; (former = running.get(isSignIn));) {
      if (!inTurn && !former.inTurn) return false
      await former.ended
    }
    running.set(isSignIn, mine)
    endBusy(text)
    const reply = await deliver(() => send(call, options.ok))
    // Beside the word of success its text would read odd.
    endBusy('')
    const done = typeof options.done === 'function' ? options.done(reply) : options.done
    if (done) toast(done)
    if (then) {
      // Who has to sign in meanwhile finds his page as it was, and what follows happens before his eyes.
      if (!isSignIn) await new Promise<void>(whenBack)
      await Promise.race([then(reply), new Promise(resolve => setTimeout(resolve, longestThen))])
    }
    return true
  } catch (reason) {
    explain(reason, options.failed ?? (name && `${name}失败`), name)
    if (!isSignIn) tellOnceBack(reason)
    return false
  } finally {
    endBusy()
    if (running.get(isSignIn) === mine) running.delete(isSignIn)
    end()
  }
}

/**
 * For an action on one item of a list, sent behind the page: until its own has ended the page offers an item for no
 * other (`:inert="underWay.has(id)"`), while the rest stay free. `name` is that of the step, as on its button, and
 * heads what fails. The list then loads anew; after a success only where the phone can't `change` what it shows.
 */
export function useUnderWay(list: { isLoading: boolean; renew: () => unknown }) {
  const ids = shallowReactive(new Set<string>())
  return {
    has: (id: string) => ids.has(id),
    async submit<Reply>(
      id: string, name: string, call: () => Promise<Reply>,
      { done, change }: Pick<SubmitOptions<Reply>, 'done'> & { change?: () => void } = {},
    ) {
      if (ids.has(id)) return
      ids.add(id)
      const isDone = await submit('', call, { done, name, then: change, inTurn: true })
      ids.delete(id)
      // A step that failed may have been taken all the same, and rows that are on their way may be of before it.
      if (!isDone || !change || list.isLoading) list.renew()
    },
  }
}

interface StepOptions {
  /** What goes out: the step is taken again when it has changed since. */
  sends?: unknown
  /** It can't be taken again: let the page lock the fields that have gone out, as `has` tells. */
  once?: boolean
}

/**
 * For several requests that must all succeed: a step that has succeeded is not sent again when the
 * user tries once more, so nothing is saved twice, unless he has corrected what it sends. Who leaves the page half way
 * is asked.
 */
export function useSteps() {
  const finished = shallowReactive(new Map<string, { reply: unknown; sent: string }>())
  // A form that is made later tells of it by its `loses`.
  if (getCurrentInstance())
    warnBeforeLeaving(() => finished.size > 0 && '提交只完成了一部分，离开后可能无法继续，确定离开吗？')
  return {
    async step<Reply>(name: string, call: () => Promise<Reply>, { sends, once }: StepOptions = {}): Promise<Reply> {
      const sent = JSON.stringify(sends ?? '')
      const former = finished.get(name)
      if (former && (once || former.sent === sent)) return former.reply as Reply
      const reply = await call()
      finished.set(name, { reply, sent })
      return reply
    },
    /** Whether a step has succeeded: leaving now would leave the rest undone. */
    has: (name: string) => finished.has(name),
    /** The next submission is a new one. */
    reset: () => finished.clear(),
  }
}
