import { type CheckSubmission, type ItemResult, storeCloseCheckApi } from '@/api/service/store-close-check'
import { buildWatermarkSuffix } from '@/api/upload'
import { Refusal, submit } from '@/hooks/submit'
import { useLater } from '@/hooks/timers'
import { useBatObsUploadImage } from '@/hooks/useBatObsUploadImage'
import { busyWhile, confirm, dropFile, events, showMessage, toast, useIsOnTop, usePageClose } from '@/runtime'
import type { MediaItem } from '@/utils/files'
import { isOneOf } from '../util/status'
import { type CheckItem, fewestPhotos } from './check-items'
import { dropFirstPhotoTime, dropProgress, readFirstPhotoTime } from './progress'
import type { ShopCheck } from './useShopCheck'

/** What is missing, as the user is told. */
function missingIn(items: CheckItem[], needsPhotos: boolean) {
  const open = items.find(({ isException }) => !isOneOf(isException, '0', '1'))
  if (open) return `${open.controlItemsName} 请选择正常或异常`
  const unexplained = items.find(({ isException, exceptionReason }) => isException === '1' && !exceptionReason)
  if (unexplained) return `${unexplained.controlItemsName} 请填写异常原因`
  for (const { controlItemsName: name, isCamera, isExists, file, riskFile } of needsPhotos ? items : []) {
    const fewest = fewestPhotos(name)
    if (!isCamera || isExists === '0' || file.length + riskFile.length >= fewest) continue
    return fewest > 1 ? `${name}，按检查要求需拍摄不少于2张照片！` : `${name} 请上传图片`
  }
}

const resultOf = (item: CheckItem): ItemResult => ({
  controlItemsId: item.controlItemsId, controlItemsName: item.controlItemsName, checkMethod: item.checkMethod,
  isException: item.isException, exceptionReason: (item.isException === '1' && item.exceptionReason) || '',
  isExists: item.isExists || '1',
  fileUrl: [...item.riskFile, ...item.file].map(({ url }) => url).filter(Boolean).join('&&'),
})

/** Sends a shop's check: photos first, then, where it is asked for, a look at the shop's power. */
export function useCheckSubmission(taskId: string, check: ShopCheck, checksPower: boolean) {
  const later = useLater()
  const close = usePageClose()
  const isOnTop = useIsOnTop()

  /** The photos taken here go to the object store; each item then holds their new addresses. */
  async function storePhotos() {
    const batch = useBatObsUploadImage(check.items.map(({ controlItemId }) => controlItemId))
    for (const item of check.items) batch.setRef({ getValue: () => item.file }, item.controlItemId)
    // By the end he may have to sign in again, and nobody has a name.
    const suffix = buildWatermarkSuffix()
    if (!(await batch.startUpload()).success) throw new Refusal('图片整体上传失败')
    const stored = [...batch.listImage]
    const paths = check.items.flatMap(({ file }) => file.flatMap(({ path }) => path ?? []))
    const withAddress = (photo: MediaItem): MediaItem => {
      if (!photo.path) return photo
      const { size, url, name } = stored.shift()!
      return { size, url: url + suffix, fileName: name }
    }
    for (const item of check.items) item.file = item.file.map(withAddress)
    check.save()
    paths.forEach(path => void dropFile(path))
  }

  /** What still has power, with what the user can do about it; '' for nothing. */
  async function powerLeft() {
    const power = await storeCloseCheckApi.checkCloseStore({ merchantId: check.task!.merchantId })
    const [isOn, what, advice] = isOneOf(power?.outageStatus, '1')
      ? [true, power!.pointDesc, '配电箱尚未断电，请确认断电后再提交任务，如现场已经断电请点击下方”刷新“按钮，获取设备状态。']
      : [isOneOf(power?.closeStoreBStatus, '1'), power?.closeStoreBDesc, '存在非24小时设备未断电，请断电后等待3分钟后，重新提交闭店任务。']
    if (isOn && !what) throw new Refusal('商户还未闭店，无法填写')
    return isOn ? what + advice : ''
  }

  async function send(audit: CheckSubmission['audit']) {
    const record: CheckSubmission = {
      taskId, audit, optionList: check.items.map(resultOf), randomPhoto: check.task!.randomPhoto,
      firstPhotoTime: audit === 'AGREE' ? readFirstPhotoTime() : '',
    }
    await storeCloseCheckApi.errorRecord({ message: JSON.stringify(record) })
    const reply = await storeCloseCheckApi.submitItemTask(record)
    if (reply?.code !== 200) throw new Refusal('提交未成功，请稍后重试')
    if (audit !== 'RETURN') dropProgress(taskId)
    dropFirstPhotoTime()
    events.emit('refreshDetailList')
    close()
  }

  /** All but which items are unfolded: who only looks changes nothing. */
  const entered = () => JSON.stringify(check.items.map(item => ({ ...item, show: undefined })))
  let tries = 0
  async function run(audit: CheckSubmission['audit']) {
    tries++
    const missing = missingIn(check.items, !(check.isAbnormal && check.isJudged))
    if (missing) return toast(missing)
    let power = ''
    await submit('加载中...', async () => {
      await busyWhile(storePhotos, '正在上传照片...')
      if (checksPower) power = await powerLeft()
      if (!power) await send(audit)
    })
    if (!power) return
    if (!isOnTop()) return toast(power, { duration: 3000 })
    if (await confirm(power, { confirmText: '刷新', cancelText: '关闭' })) await refreshPower(audit)
  }

  /** The devices report afresh; five seconds later the same is tried again, unless the user has gone on. */
  const refreshPower = (audit: CheckSubmission['audit']) =>
    submit('正在下发指令', () => storeCloseCheckApi.sendCommandByMerchantId({ merchantId: check.task!.merchantId }), {
      then() {
        showMessage({ type: 'loading', lines: ['正在更新设备状态'] }, 5000)
        const [former, before] = [tries, entered()]
        later(5000, () => {
          if (!isOnTop() || tries > former) return
          if (entered() === before) return run(audit)
          toast('检查内容有改动，请重新提交')
        })
      },
    })
  return run
}
