import { serverOrigin } from '@/settings'
import { readUser } from '@/utils'
import { sendAsUser } from './http'

interface FaceAnswer {
  /** Of a comparison. */
  code?: string
  /** Of an enrolment, with the place where the picture is kept. */
  result?: string
  address?: string
}

/** Sends a picture to the face service, which answers in a form of its own; fails unless it answers. */
const send = (operation: string) => async (picture: Blob): Promise<FaceAnswer> => {
  const form = new FormData()
  form.append('userId', readUser().userId ?? '')
  form.append('file', picture, 'face.jpg')
  const address = `${serverOrigin}/api/api-construction/construction/core/faceIdApi/${operation}`
  const response = await sendAsUser(headers =>
    fetch(address, { method: 'POST', headers, body: form, signal: AbortSignal.timeout(60_000) }))
  if (response.status !== 200) throw new Error(`Face service answered with ${response.status}`)
  return ((await response.json()) as { data?: FaceAnswer }).data ?? {}
}

export const compareFace = send('faceCompare')
export const enrolFace = send('faceRecognition')
