import type { InjectionKey } from 'vue'
import { Refusal } from '@/api/http'
import { busyWhile, dialogs } from '@/runtime'

/** An upload field, or what else brings something of the user's a moment later, as the forms of its page see it. */
interface UploadField {
  /** The page that it stands on. */
  page: number
  /** What he reads while he waits. */
  text?: string
  /** One that answers false was refused. */
  underWay: () => Promise<unknown>[]
  /** Whether a file has not arrived that the user may try again. */
  hasFailed: () => boolean
}
const fields = new Set<UploadField>()

/** Provided by a sheet: its form outlives it, and keeps what has not arrived for the next field to go on with. */
export const keepsUploads: InjectionKey<boolean> = Symbol('keeps uploads')

/** Answers how to forget the field, when it has gone. */
export function trackUploads(field: UploadField) {
  fields.add(field)
  return () => void fields.delete(field)
}

/**
 * A form is complete only when the files chosen for it have arrived: to be asked before it is checked. Answers whether
 * one has arrived meanwhile.
 */
export async function uploadsEnded(): Promise<boolean> {
  const own = [...fields].filter(({ page }) => page === dialogs.page)
  // Taken together: one may end while another is waited for.
  const arriving = own.map(field => field.underWay())
  for (const [at, { text = '上传中,请稍后...' }] of own.entries())
    if (arriving[at]!.length) await busyWhile(() => Promise.allSettled(arriving[at]!), text)
  const ended = await Promise.allSettled(arriving.flat())
  // What he is about to send would go out without it.
  if (ended.some(one => one.status === 'fulfilled' && one.value === false))
    throw new Refusal('有文件未能添加，请确认后再提交')
  if (own.some(field => field.hasFailed())) throw new Refusal('有文件未上传成功，请点击重试或将其删除')
  return ended.length > 0
}
