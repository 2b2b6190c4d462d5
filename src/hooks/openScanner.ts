import { askPage, phone } from '@/runtime'
import { checkPermissionOrExplain, requestAndroidPermission } from '@/utils/permissionUtil'

export interface ScanResult {
  /** The code's text. */
  result: string
}

interface ScanOptions {
  /** "all": QR, EAN-13 and Code 128; "barCode": the latter two; anything else: QR only. */
  scanType?: string
  success?: (scanned: ScanResult) => void
  fail?: (reason: string) => void
}

/** Lets the user scan a code. The answer comes through the callbacks; false: the camera is not allowed. */
export async function openScanner({ scanType = 'all', success, fail }: ScanOptions): Promise<false | void> {
  if (!checkPermissionOrExplain('camera')) {
    fail?.('No Permission')
    return false
  }
  // A refusal is explained by the app's permission listener.
  if (phone.system().osName === 'Android' && (await requestAndroidPermission('android.permission.CAMERA')) !== 1) return
  const scanned =
    await askPage<ScanResult>('pages/plus/plusScan/index', { scanType }, { ok: 'scan-listener', cancel: 'scan-cancel' })
  if (scanned) success?.(scanned)
  else fail?.('scan-cancel')
}
