/** Title and reason of each permission, as the user reads them. */
type Texts = Record<string, string>

const safe = (permission: string) => `申请获取${permission}权限，请放心开启权限不会泄露您的信息，`
const position = `${safe('位置')}该权限仅用于定位打卡功能获取位置。`
const microphone = `${safe('麦克风')}该权限仅用于表单中语音录入识别功能。`
const notification = `${safe('通知')}该权限可以接收流程或消息以及相关咨询的推送。`
const mediaFiles = `${safe('媒体文件访问')}用于访问您的照片、视频、音频等以选择和主动表单附件上传。`

/** By the permission's name without "android.permission.". */
export const androidPermissionTitles: Texts = {
  READ_PHONE_STATE: '电话网络状态',
  CAMERA: '摄像头',
  READ_MEDIA_IMAGES: '照片和视频',
  READ_EXTERNAL_STORAGE: '媒体文件访问',
  WRITE_EXTERNAL_STORAGE: '媒体文件访问',
  CALL_PHONE: '拨打电话',
  ACCESS_FINE_LOCATION: '位置信息',
  ACCESS_COARSE_LOCATION: '位置信息',
  RECORD_AUDIO: '麦克风',
  BLUETOOTH: '蓝牙',
  BLUETOOTH_ADMIN: '附近的设备',
  POST_NOTIFICATIONS: '通知',
}

export const androidPermissionReasons: Texts = {
  READ_PHONE_STATE: '申请获取电话状态(部分手机为移动网络信息状态)，请放心开启权限不会泄露您的信息，该权限仅保证正常连接网络服务。',
  CAMERA: `${safe('摄像头')}该权限仅用于系统内的拍照、识别二维码功能。`,
  READ_MEDIA_IMAGES: `${safe('相册')}用于选择相册内二维码图片进行识别以及您表单中主动图片上传功能。`,
  READ_EXTERNAL_STORAGE: mediaFiles,
  WRITE_EXTERNAL_STORAGE: mediaFiles,
  CALL_PHONE: `${safe('拨打电话访问')}用于点击电话号码快捷拨打电话服务。`,
  ACCESS_FINE_LOCATION: position,
  ACCESS_COARSE_LOCATION: position,
  RECORD_AUDIO: microphone,
  BLUETOOTH: `${safe('蓝牙')}该权限可以让蓝牙信标获取数据。`,
  BLUETOOTH_ADMIN: `${safe('附近的设备')}该权限可以让蓝牙信标获取数据。`,
  POST_NOTIFICATIONS: notification,
}

export const iosPermissionTitles: Texts = {
  camera: '摄像头', photoLibrary: '照片库', location: '位置信息', record: '麦克风', push: '通知',
}

export const iosPermissionReasons: Texts = {
  camera: `${safe('摄像头')}用于选择相册内二维码图片进行识别以及您表单中主动图片上传功能。`,
  photoLibrary: `${safe('照片库')}用于管理您的照片库和选择服务。`,
  location: position,
  record: microphone,
  push: notification,
}
