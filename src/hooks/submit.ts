import { isUntold } from '@/api/http'
import { busy, toast } from '@/runtime'
import { appConfig } from '@/settings'
import { uploadsEnded } from './uploadsEnded'

/** The back end or a page said no, with the text for the user; '' when he knows already. */
export class Refusal extends Error {}

const isRefusal = (reply: unknown): reply is { message?: string; msg?: string } => {
  if (typeof reply !== 'object' || reply === null) return false
  const { success, code } = reply as { success?: unknown; code?: unknown }
  return success === false || (typeof code === 'number' && code !== 200)
}

/** A page's own judgement of a reply: false or a text refuses it. */
export type Judge<Reply> = (reply: Reply) => boolean | string

/** Resolves only when the back end has done what was asked; a refusal rejects with its message. */
export async function send<Reply>(call: () => Promise<Reply>, ok?: Judge<Reply>): Promise<Reply> {
  const reply = await call()
  const verdict = ok ? ok(reply) : !isRefusal(reply)
  if (verdict === true) return reply
  const { message, msg } = (reply ?? {}) as { message?: string; msg?: string }
  throw new Refusal(verdict || message || msg || '操作失败，请稍后重试')
}

/** Tells the user why something failed, unless the client has done so. */
export function explain(reason: unknown) {
  if (reason instanceof Refusal) reason.message && toast(reason.message, { duration: 3000 })
  else if (isUntold(reason)) toast(appConfig.$netWorkErrorTip)
  else if (reason instanceof Error) {
    console.error(reason)
    toast(appConfig.$netWorkErrorTip)
  }
}

interface SubmitOptions<Reply> {
  /** Text shown on success. */
  done?: string | ((reply: Reply) => string)
  /** What follows a success; further taps wait for its end. */
  then?: (reply: Reply) => unknown
  ok?: Judge<Reply>
}

let running = false

/**
 * For every write that a tap starts: one at a time, with an indicator ('' for none), and only when the
 * files chosen for it have arrived.
 * After a failure the page stays as it is. Answers whether it succeeded.
 */
export async function submit<Reply>(
  text: string,
  call: () => Promise<Reply>,
  options: SubmitOptions<Reply> = {},
): Promise<boolean> {
  if (running) return false
  running = true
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
    explain(reason)
    return false
  } finally {
    running = false
  }
}

/**
 * For several requests that must all succeed: a step that has succeeded is not sent again when the
 * user tries once more, so nothing is saved twice.
 */
export function useSteps() {
  const finished = new Map<string, unknown>()
  return {
    async step<Reply>(name: string, call: () => Promise<Reply>, ok?: Judge<Reply>): Promise<Reply> {
      if (!finished.has(name)) finished.set(name, await send(call, ok))
      return finished.get(name) as Reply
    },
    /** Whether a step has succeeded: leaving now would leave the rest undone. */
    has: (name: string) => finished.has(name),
    /** The next submission is a new one. */
    reset: () => finished.clear(),
  }
}
