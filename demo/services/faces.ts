import { service } from '../service.ts'
import { table } from '../store.ts'

/** Who has enrolled a face. Whoever stands before the camera counts as the signed-in user. */
const enrolled = table<{ userId: string; address: string }>(() => [])

service('/api/api-construction/construction/core/faceIdApi', {
  'POST faceRecognition'({ user }) {
    if (enrolled.some(({ userId }) => userId === user.userId)) return { result: '005' }
    const address = `faces/${user.userId}.jpg`
    enrolled.push({ userId: user.userId, address })
    return { result: '001', address }
  },
  'POST faceCompare': ({ user }) => ({ code: enrolled.some(({ userId }) => userId === user.userId) ? '001' : '002' }),
})
