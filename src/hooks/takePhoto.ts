import { type ChosenFile, phone } from '@/runtime'
import { checkPermissionOrExplain, requestAndroidPermission } from '@/utils/permissionUtil'
import { compressPhoto } from '@/utils/watermark'

async function mayPhotograph() {
  if (phone.system().osName === 'Android') {
    for (const name of ['CAMERA', 'WRITE_EXTERNAL_STORAGE'])
      if ((await requestAndroidPermission(`android.permission.${name}`)) !== 1) return false
  }
  return checkPermissionOrExplain('camera') && checkPermissionOrExplain('photoLibrary')
}

/**
 * One photo of this moment, outside of a form; nothing when the user takes none or the camera is not allowed. `draw`
 * makes the file to keep, in place of a smaller one.
 */
export async function takePhoto(
  draw: (photo: File) => Promise<File> = photo => compressPhoto(photo).catch(() => photo),
): Promise<ChosenFile | undefined> {
  if (!(await mayPhotograph())) return
  return (await phone.chooseFiles({ source: 'cameraImage' }, draw))[0]
}
