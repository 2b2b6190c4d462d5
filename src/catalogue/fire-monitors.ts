/** Scopes of the fire overview, from wide to narrow: a region, a city company, a plaza. */
export type ScopeLevel = '3' | '2' | '1'

/** What a scope is called in requests: one of the three ids, or none for the whole group. */
export const scopeOf = (level: string, orgKey: string) => ({
  regionId: level === '3' ? orgKey : '', cityId: level === '2' ? orgKey : '', buildingId: level === '1' ? orgKey : '',
})

interface Monitor {
  name: string
  unit: string
  /** In `iot-facility/index`. */
  picture: string
  /** What the count of all is called, and that of the abnormal ones. */
  labels: [total: string, abnormal: string]
  /** From when on a device counts as abnormal: the narrower the scope, the sooner. */
  tips: Record<ScopeLevel | 'group', string>
  request:
    | 'getRemoteDeviceMonitorCount' | 'getFireHostMonitorCount' | 'getWaterMonitorCount' | 'getPumpMonitorCount'
    | 'getCloseShopMonitorCount'
}

/** Also those of every kind where they stand side by side. */
export const deviceLabels: Monitor['labels'] = ['监测设备', '设备异常']

/** The kinds of devices that are watched from afar. */
export const monitors = {
  remoteDeviceMonitor: {
    name: '远传设备监测', unit: '个', picture: 'device1', labels: deviceLabels, request: 'getRemoteDeviceMonitorCount',
    tips: { group: '远传主机离线超24小时!', 3: '远传主机离线超12小时!', 2: '远传主机离线超6小时!', 1: '远传主机离线超6小时!' },
  },
  fireHostMonitor: {
    name: '消防主机监测', unit: '台', picture: 'device2', labels: deviceLabels, request: 'getFireHostMonitorCount',
    tips: { group: '消防主机离线超24小时!', 3: '消防主机离线超8小时!', 2: '消防主机离线超4小时!', 1: '消防主机离线!' },
  },
  waterMonitor: {
    name: '水压监测', unit: '个', picture: 'device3', labels: ['水压监测', '水压异常'], request: 'getWaterMonitorCount',
    tips: { group: '水压异常超24小时!', 3: '水压异常超24小时!', 2: '水压异常超12小时!', 1: '水压异常实时点位!' },
  },
  pumpMonitor: {
    name: '水泵监测', unit: '个', picture: 'device4', labels: ['水泵监测', '水泵异常'], request: 'getPumpMonitorCount',
    tips: { group: '水泵异常超24小时!', 3: '水泵异常超12小时!', 2: '水泵异常超12小时!', 1: '水泵异常实时点位!' },
  },
  closeShopMonitor: {
    name: '闭店监测', unit: '个', picture: 'device5', labels: deviceLabels, request: 'getCloseShopMonitorCount',
    tips: { group: '闭店监测离线超48小时!', 3: '设备离线超24小时!', 2: '设备离线超12小时!', 1: '设备离线实时点位!' },
  },
} satisfies Record<string, Monitor>
export type MonitorKey = keyof typeof monitors
export const monitorOf = (key: string): Monitor | undefined => (monitors as Record<string, Monitor>)[key]
