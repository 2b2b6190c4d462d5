import { busyWhile } from '@/runtime'

const underWay = new Set<Promise<unknown>>()

/** Lets forms wait for an upload; answers how to forget it, as when its field has gone. */
export function trackUpload(upload: Promise<unknown>) {
  const forget = () => void underWay.delete(upload)
  underWay.add(upload)
  void upload.finally(forget)
  return forget
}

/** A form is complete only when the files chosen for it have arrived: to be asked before it is checked. */
export async function uploadsEnded() {
  if (underWay.size) await busyWhile(() => Promise.allSettled(underWay), '上传中,请稍后...')
}
