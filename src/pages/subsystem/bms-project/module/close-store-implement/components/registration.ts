import type { WorkOrderInfo } from '@/api/service/close-store'
import { openScanner } from '@/hooks/openScanner'
import { defineForm, type Model } from '@/utils/fields'
import { type MediaItem, toPreviewFileList } from '@/utils/files'
import type { Option } from '@/utils/options'

/** What is registered for a device, in the order in which it is checked. */
const texts = [
  'deviceId', 'merchantType', 'merchantTypeName', 'electricBoxPosition', 'accessPoint', 'accessPointName',
  'electricBoxCode', 'electricBoxCodeName', 'opinion', 'position', 'positionName', 'transDeviceNo', 'deadline',
  'deviceState', 'checker', 'checkerUserId', 'checkPhone', 'floor', 'floorId', 'deviceInstallPosition',
] as const
/** Go out only when something is chosen. */
const choices = ['position', 'merchantType', 'accessPoint', 'electricBoxCode'] as const

type Texts = Record<(typeof texts)[number], string>
export type Registration = Texts & { photos: MediaItem[] }

/** A box is called by its code. */
const given = (order: WorkOrderInfo): WorkOrderInfo => ({ ...order, electricBoxCodeName: order.electricBoxCode })
const textOf = (value: unknown) => String(value ?? '')

export function registrationOf(order: WorkOrderInfo): Registration {
  const values = Object.fromEntries(texts.map(key => [key, textOf(given(order)[key])])) as Texts
  return { ...values, photos: toPreviewFileList(order.buildContent) }
}

/** As the service takes it: what was not touched goes back as it came. The photos travel apart. */
export function registrationBody(form: Registration, order: WorkOrderInfo) {
  const former = given(order)
  return Object.fromEntries(texts.map(key => {
    if (form[key] === textOf(former[key])) return [key, former[key]]
    return [key, form[key] === '' && choices.some(choice => choice === key) ? undefined : form[key]]
  }))
}

const merchantTypes = ['餐饮', '多经餐饮', '主力店', '非餐商户'].map((text, index) => ({ value: String(index), text }))

interface Choices {
  order: WorkOrderInfo
  positions: Option[]
  boxes: Option[]
  /** The device is asked for them. */
  accessPoints: (form: Model) => Promise<Option[]>
}

export const noDevice = '请扫码输入设备ID！'
export const isMobile = (value: unknown) => /^1[3-9]\d{9}$/.test(String(value))

/** `whole`: what only a commit asks for is asked for, too. */
export function registrationFields({ order, positions, boxes, accessPoints }: Choices, whole: boolean) {
  const product = String(order.intentionProject ?? '')
  const isWired = product === '19'
  return defineForm<Registration>([
    {
      key: 'deviceId', label: '设备ID', kind: 'ask', placeholder: '扫描设备条码', required: noDevice,
      ask: () => new Promise<Model | undefined>(resolve => void openScanner({
        scanType: 'barCode', fail: () => resolve(undefined),
        success: ({ result }) =>
          resolve({ deviceId: result, accessPoint: '', accessPointName: '', deviceState: '' }),
      })),
    },
    {
      key: 'merchantType', textKey: 'merchantTypeName', label: '商户类型', kind: 'choice', options: merchantTypes,
      required: '请选择商户类型！',
    },
    { key: 'electricBoxPosition', label: '配电箱位置', required: isWired && '请输入配电箱位置' },
    {
      key: 'accessPoint', textKey: 'accessPointName', label: '接入点', kind: 'choice', source: accessPoints,
      required: isWired && '请选择接入点',
    },
    {
      key: 'electricBoxCode', textKey: 'electricBoxCodeName', label: '配电箱编码', kind: 'choice', options: boxes,
      required: isWired && '请输入配电箱编码',
    },
    {
      key: 'position', textKey: 'positionName', label: '商户位置', kind: 'choice', options: positions,
      required: '请选择商户位置',
    },
    { key: 'deadline', label: '流量卡截止日期', kind: 'date', required: '请选择流量卡截止日期' },
    {
      key: 'checkerUserId', textKey: 'checker', label: '验收人', kind: 'people', options: { placeholder: '请选择' },
      required: whole && '请选择验收人',
    },
    {
      key: 'checkPhone', label: '验收人联系电话', inputmode: 'tel', max: 11, required: whole && '请输入验收人联系电话',
    },
    { key: 'floor', label: '楼层', required: '请输入楼层', clears: ['floorId'] },
    { key: 'deviceInstallPosition', label: '设备安装位置', required: product === '24' && '请输入设备安装位置' },
    { key: 'transDeviceNo', label: '传输设备编号', readonly: true },
    { key: 'opinion', label: '意见', kind: 'long', max: 200 },
  ])
}
