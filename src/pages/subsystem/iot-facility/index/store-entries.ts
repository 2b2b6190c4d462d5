import { dutyClockApi, faceResults } from '@/api/service/duty'
import { type FireHomeEntry, otherEntries } from '@/components/fire-home/entries'
import { explain, submit } from '@/hooks/submit'
import { askPage, phone, type usePageClose, type usePageReplace } from '@/runtime'
import { checkPermissionOrExplain, requestAndroidPermission } from '@/utils/permissionUtil'

/** What the face check answers: it stays open until one of these is called. */
interface KnownFace {
  replace: ReturnType<typeof usePageReplace>
  close: ReturnType<typeof usePageClose>
}

async function mayUseCamera() {
  if (!checkPermissionOrExplain('camera')) return false
  return phone.system().osName !== 'Android' || (await requestAndroidPermission('android.permission.CAMERA')) === 1
}

/** A sentry shows his face before he clocks in at his post. */
export async function openFaceCheck() {
  const face = (await mayUseCamera()) && (await askPage<KnownFace>(
    'pages/plus/faceCompare/faceCompare', { isPrompt: false }, { ok: 'auth-listener', cancel: 'auth-cancel' },
  ))
  if (!face) return dutyClockApi.saveFaceResult(faceResults.failed).catch(explain)
  const isSaved = await submit('', () => dutyClockApi.saveFaceResult(faceResults.passed), {
    then: () => face.replace('pages/subsystem/iot-facility/inspectSentries/index'),
  })
  // Another try begins with another look.
  if (!isSaved) face.close()
}

/** What the overview offers beside the functions of the home tab. */
export const storeEntries: FireHomeEntry[] = [
  ...otherEntries,
  { name: '疑似真实火警', icon: 'yszshj', page: 'realFire/index' },
  { name: '查岗验岗', icon: 'cgyg', page: 'inspectSentries/index', type: 'inspectSentries', open: openFaceCheck },
  { name: '调班申请', icon: 'tbsq', page: 'adjustShift/index', type: 'adjustShift', isPersonal: true },
]
