import NvSign from '@/components/nv-sign/nv-sign.vue'
import { openSheet } from '@/runtime'
import type { StoredFile } from '@/utils/files'

/** A handwritten signature that the server has accepted as the user's own. */
export interface Signature {
  /** Shows the picture at once, without asking for the stored one. */
  tempFilePath: string
  signFileId: string
  fileObj: StoredFile
  /** Under which the server has logged it. */
  pkId: string
}

/** Lets the user sign; nothing when he does not. `system` is the business system that the log names. */
export const sign = ({ system = '履职系统' } = {}) => openSheet<Signature>(NvSign, { system }, { firm: true })
