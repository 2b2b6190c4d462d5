import { dutyClockApi, faceResults } from '@/api/service/duty'
import { type FireHomeEntry, otherEntries } from '@/components/fire-home/entries'
import { explain, submit } from '@/hooks/submit'
import { askPage, goBack, pageStack, phone, replacePage } from '@/runtime'
import { checkPermissionOrExplain, requestAndroidPermission } from '@/utils/permissionUtil'

const faceCheck = 'pages/plus/faceCompare/faceCompare'

async function mayUseCamera() {
  if (!checkPermissionOrExplain('camera')) return false
  return phone.system().osName !== 'Android' || (await requestAndroidPermission('android.permission.CAMERA')) === 1
}

/** A sentry shows his face before he clocks in at his post. */
export async function openFaceCheck() {
  const passed = (await mayUseCamera())
    && (await askPage(faceCheck, { isPrompt: false }, { ok: 'auth-listener', cancel: 'auth-cancel' }))
  if (!passed) return dutyClockApi.saveFaceResult(faceResults.failed).catch(explain)
  await submit('', () => dutyClockApi.saveFaceResult(faceResults.passed), {
    async then() {
      // He may have left it meanwhile.
      const isThere = () => pageStack().at(-1)?.route === faceCheck
      if (!isThere()) return
      if (!(await replacePage('pages/subsystem/iot-facility/inspectSentries/index')) && isThere()) await goBack()
    },
  })
}

/** What the overview offers beside the functions of the home tab. */
export const storeEntries: FireHomeEntry[] = [
  ...otherEntries,
  { name: '疑似真实火警', icon: 'yszshj', page: 'realFire/index' },
  { name: '查岗验岗', icon: 'cgyg', page: 'inspectSentries/index', type: 'inspectSentries', open: openFaceCheck },
  { name: '调班申请', icon: 'tbsq', page: 'adjustShift/index', type: 'adjustShift', isPersonal: true },
]
