import { shallowReactive } from 'vue'
import { isSessionLost, isUntold, noReason, Refusal } from '@/api/http'
import { busy, onFreshStart, showMessage, toast } from '@/runtime'
import { appConfig } from '@/settings'
import { whenSignedIn } from '@/utils/session'
import { uploadsEnded } from './uploadsEnded'

export { isSessionLost, Refusal }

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

/** What failed for want of a session is tried again once the user is back. */
export const onceBack = (reason: unknown, again: () => unknown) => void (isSessionLost(reason) && whenSignedIn(again))

/** Tells the user why something failed, unless he knows. `failed`: what a page calls it, above the reason. */
export function explain(reason: unknown, failed = ''): void {
  const isRefusal = reason instanceof Refusal
  if (!isRefusal && reason instanceof Error) console.error(reason)
  const why = isRefusal
    ? reason.message
    : reason instanceof Error || isUntold(reason) ? appConfig.$netWorkErrorTip : ''
  if (!why) return
  if (failed) showMessage({ type: 'error', lines: why === noReason ? [failed] : [failed, why] }, 3000)
  else if (!isRefusal) toast(why)
  else if (!reason.isTold) toast(why, { duration: 3000 })
}

/** Whether the files chosen for a form have arrived, to be asked before it is checked; the user reads why not. */
export async function filesArrived(): Promise<boolean> {
  try {
    await uploadsEnded()
    return true
  } catch (reason) {
    explain(reason)
    return false
  }
}

interface SubmitOptions<Reply> {
  /** Text shown on success. */
  done?: string | ((reply: Reply) => string)
  /** What follows a success; further taps wait for its end. */
  then?: (reply: Reply) => unknown
  ok?: Judge<Reply>
  /** What a failure is called, above its reason. */
  failed?: string
  /**
   * Goes out after the submission under way. For what the user has confirmed and nothing on the screen keeps him from
   * doing meanwhile; anything else that comes then is a second tap, and dropped.
   */
  inTurn?: boolean
}

/** The submission under way, done when it has ended; one that everything has started anew for holds up nobody. */
let running: Promise<void> | undefined
let freshStarts = 0
onFreshStart(() => {
  running = undefined
  freshStarts++
})

/**
 * For every write that a tap starts: one at a time, with an indicator ('' for none), and only when the
 * files chosen for it have arrived.
 * After a failure the page stays as it is. Answers whether it succeeded.
 */
export async function submit<Reply>(
  text: string, call: () => Promise<Reply>, options: SubmitOptions<Reply> = {},
): Promise<boolean> {
  const start = freshStarts
  while (running) {
    if (!options.inTurn) return false
    await running
    if (start !== freshStarts) return false
  }
  let end = () => {}
  const mine = (running = new Promise(resolve => (end = resolve)))
  let endBusy = () => {}
  try {
    await uploadsEnded()
    if (text) endBusy = busy(text)
    const reply = await send(call, options.ok).finally(() => endBusy())
    const done = typeof options.done === 'function' ? options.done(reply) : options.done
    if (done) toast(done)
    await options.then?.(reply)
    return true
  } catch (reason) {
    explain(reason, options.failed)
    return false
  } finally {
    if (running === mine) running = undefined
    end()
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
 * user tries once more, so nothing is saved twice, unless he has corrected what it sends.
 */
export function useSteps() {
  const finished = shallowReactive(new Map<string, { reply: unknown; sent: string }>())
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
