import type { Code, ControlItem, EarlierResult, MerchantCheck } from '@/api/service/store-close-check'
import type { MediaItem } from '@/utils/files'
import { codeText } from '@/utils/text'
import { isDone, isGroupDone, isOneOf } from '../util/status'
import { filesOf, isSamePhoto, photosOf } from '../util/photos'

type Judged = Pick<
  ControlItem, 'controlItemsName' | 'institutionRequirements' | 'isExists' | 'isException' | 'exceptionReason'
>
/** What can be read of a control item, finished or not. */
export interface ShownItem extends Judged, Partial<Pick<ControlItem, 'checkDesc' | 'riskExceptionReason'>> {
  /** The merchant's photos, and the checker's own. */
  fileList: MediaItem[]
  file: MediaItem[]
  /** "0": no such device, according to the merchant. */
  merchantIsExists: string
  /** 无此设备 is ticked. */
  isExistsCheck: boolean
  /** 无此设备 is offered, or was ticked. */
  randomCamera: boolean
  /** Photos are asked for, or were taken. */
  isCamera: boolean
  /** Unfolded. */
  show: boolean
  riskFile?: MediaItem[]
  examplePhotos?: MediaItem[]
  radioDisable?: boolean
  disableCheck?: boolean
}

/** One that is being checked, as it lies on the phone until it has been submitted. */
export interface CheckItem extends ShownItem, Omit<ControlItem, 'examplePhotos' | 'riskFile' | 'file'> {
  /** The same as `controlItemId`, under which results are sent. */
  controlItemsId: string
  checkDesc: string
  examplePhotos: MediaItem[]
  /** Photos of a reported abnormal point. */
  riskFile: MediaItem[]
  /** Those of `file` that an earlier result has brought. */
  earlier: MediaItem[]
  /** 正常 is not. */
  radioDisable: boolean
  /** The choice is settled by 无此设备. */
  disableCheck: boolean
}

/** "detail": for reading; "edit": returned; "submit": what the merchant has finished goes on; '': the first check. */
export type Mode = 'detail' | 'edit' | 'submit' | ''
export function modeOf({ taskStatus, taskStatus_merchant }: MerchantCheck): Mode {
  if (isDone(taskStatus)) return 'detail'
  if (isOneOf(taskStatus, '2')) return 'edit'
  return isGroupDone(taskStatus_merchant) ? 'submit' : ''
}

/** The checker judges what the merchant has checked himself. */
export const isReview = ({ isApproval, exceptionInfo }: Pick<MerchantCheck, 'isApproval' | 'exceptionInfo'>) =>
  isOneOf(isApproval, '1') && !exceptionInfo?.exceptionReason
export const hasSubmitted = ({ taskStatus_merchant }: MerchantCheck) => isOneOf(taskStatus_merchant, '5')
export const isRandom = ({ randomPhoto }: { randomPhoto: Code }) => isOneOf(randomPhoto, '1')
/** Shops whose photos are asked for at random count as red. */
export const lightFor = (task: { randomPhoto: Code; merchantLightStatus: Code }) =>
  (isRandom(task) ? '1' : task.merchantLightStatus)

type Asked = Pick<ControlItem, 'photo' | 'photo_merchant'>
const asks = (lights: string | undefined, task: MerchantCheck) =>
  Boolean(lightFor(task) && lights?.includes(String(lightFor(task))))
export const asksMerchant = (item: Asked, task: MerchantCheck) => asks(item.photo_merchant, task)
/** Whoever does the merchant's check takes the merchant's photos. */
const needsPhoto = (item: Asked, task: MerchantCheck) =>
  asks(task.exceptionInfo?.exceptionReason ? item.photo_merchant : item.photo, task)

/** The codes of the items to be photographed: three in ten of those that may be, two at the most. */
export function drawItems(task: MerchantCheck): string[] {
  const codes = (task.detailList ?? []).filter(item => needsPhoto(item, task)).map(({ code }) => code)
  const count = Math.min(2, Math.ceil(codes.length * 0.3))
  return Array.from({ length: count }, () => codes.splice(Math.floor(Math.random() * codes.length), 1)[0]!)
}

/** How many photos an item needs where it needs any. */
export const fewestPhotos = (name = '') => (name === '低压配电箱' || name.includes('排油烟设施') ? 2 : 1)

/** 无此设备 leaves nothing to judge or to photograph. */
export function tickMissing(item: ShownItem, isMissing: boolean) {
  Object.assign(item, {
    isExistsCheck: isMissing, isExists: isMissing ? '0' : '1', disableCheck: isMissing,
    isException: isMissing ? '0' : '',
  })
}

/** `drawn`: the codes of a random-photo task. */
export function buildItems(task: MerchantCheck, drawn: string[]): CheckItem[] {
  const mode = modeOf(task)
  const review = isReview(task)
  const isDrawing = isRandom(task) && review
  const awaitsMerchant = review && !hasSubmitted(task)
  return (task.detailList ?? []).map(listed => {
    const item = { ...listed, isExists: codeText(listed.isExists), isException: codeText(listed.isException) }
    const risk = item.riskExceptionReason
    const fileList = photosOf(item.fileUrl, item.file)
    const isCamera = mode !== 'detail' && (isDrawing ? drawn.includes(item.code) : needsPhoto(item, task))
    const randomCamera = isCamera && (isDrawing ? item.isExists === '0' : !review)
    // The merchant says that there is none: a photo shows it, or the checker agrees.
    const isDoubted = isDrawing && randomCamera
    const needsNothing = !isCamera && !fileList.length && !risk && !awaitsMerchant
    return {
      ...item, controlItemsId: item.controlItemId, fileList, isCamera, randomCamera,
      examplePhotos: filesOf(item.examplePhotos), riskFile: risk ? filesOf(item.riskFile) : [], file: [], earlier: [],
      isException: risk ? '1' : item.isException || (needsNothing ? '0' : ''),
      exceptionReason: risk || item.exceptionReason || '',
      merchantIsExists: item.isExists, isExists: isDoubted ? '1' : item.isExists,
      isExistsCheck: !isDoubted && item.isExists === '0', radioDisable: isDoubted, disableCheck: false, show: false,
    }
  })
}

/** What has been sent for the task before. */
export function applyResults(items: CheckItem[], results: EarlierResult[] | null, mode: Mode) {
  for (const result of results ?? []) {
    const item = items.find(({ code }) => codeText(code) === codeText(result.code))
    if (!item) continue
    const judged = codeText(result.isException)
    if (codeText(result.isExists) === '0') tickMissing(item, true)
    else if (item.isExistsCheck) tickMissing(item, false)
    if (judged) item.isException = item.riskExceptionReason ? '1' : judged
    // Those of the abnormal point were sent along; while the check is under way they stand beside these.
    const photos = photosOf(result.fileUrl, result.file).filter(({ url = '' }) =>
      mode === 'detail' || !item.riskFile.some(({ fileId }) => url.split(/[?&]/).includes(`fileId=${fileId}`)))
    item.file = photos
    item.earlier = [...photos]
    if (mode === 'detail') item.isCamera = Boolean(result.fileUrl)
    if (result.exceptionReason) item.exceptionReason = result.exceptionReason
  }
}

/** What the user has done on this phone since. */
export function restore(items: CheckItem[], saved: Partial<CheckItem>[]) {
  for (const item of items) {
    const mine = saved.find(({ controlItemsId }) => controlItemsId === item.controlItemsId)
    if (!mine) continue
    if (!item.riskExceptionReason) {
      const isMissing = mine.isExistsCheck ?? item.isExistsCheck
      if (item.randomCamera && isMissing !== item.isExistsCheck) tickMissing(item, isMissing)
      item.isException = mine.isException || item.isException
      // Of an abnormal item he may have deleted it.
      if (mine.exceptionReason || mine.isException === '1') item.exceptionReason = mine.exceptionReason ?? ''
    }
    const [photos, known] = [mine.file ?? [], mine.earlier ?? []]
    const has = (list: MediaItem[], photo: MediaItem) => list.some(other => isSamePhoto(photo, other))
    item.file = [
      ...item.file.filter(photo => has(photos, photo) || !has(known, photo)),
      ...photos.filter(photo => !has(item.file, photo)),
    ]
  }
}
