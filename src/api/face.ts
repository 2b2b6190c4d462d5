import { serverOrigin } from '@/settings'
import { readToken, readUser } from '@/utils'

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
  const response = await fetch(`${serverOrigin}/api/api-construction/construction/core/faceIdApi/${operation}`, {
    method: 'POST', headers: { Authorization: `Bearer ${readToken()}` }, body: form,
    signal: AbortSignal.timeout(60_000),
  })
  if (response.status !== 200) throw new Error(`Face service answered with ${response.status}`)
  return ((await response.json()) as { data?: FaceAnswer }).data ?? {}
}

export const compareFace = send('faceCompare')
export const enrolFace = send('faceRecognition')
