import { onBeforeUnmount, reactive } from 'vue'
import { alreadyRanging, type Beacon, onPageReady, phone, toast } from '@/runtime'

/** All beacons of the plazas have this one. */
const uuids = ['fda50693-a4e2-4fb1-afcf-c6eb07647825']
const retryPause = 1000
const metresToFeet = 3.3

/** One ranging serves all open pages that want beacons; it ends with the last of them. */
const listeners = new Set<(beacons: Beacon[]) => void>()
const tell = (beacons: Beacon[] = []) => listeners.forEach(hear => hear(beacons))
let state: 'off' | 'starting' | 'on' = 'off'

async function step<T>(name: string, call: () => Promise<T>): Promise<T> {
  const log = (outcome: string, detail: unknown) =>
    console.log(`■■■${name} | ${outcome} ■■■ >>>>>>>>>>>>`, JSON.stringify(detail))
  try {
    const reply = await call()
    log('SUCCESS', reply)
    return reply
  } catch (error) {
    log('FAIL', error instanceof Error ? error.message : error)
    throw error
  }
}

/** False when it cannot be: Bluetooth is off, or the phone refuses. */
async function tryRanging(): Promise<boolean> {
  const { beacons } = phone
  while (listeners.size) {
    try {
      await step('openBluetoothAdapter', beacons.openAdapter)
      await step('getBluetoothAdapterState', beacons.adapterState)
    } catch {
      toast('查看手机蓝牙是否打开')
      return false
    }
    try {
      await step('startBeaconDiscovery', () => beacons.start(uuids))
    } catch (error) {
      if ((error as { code?: number }).code !== alreadyRanging) return false
      if (!(await step('stopBeaconDiscovery', beacons.stop).then(() => true, () => false))) return false
      tell([])
      continue
    }
    try {
      await step('getBeacons', beacons.current)
      beacons.onUpdate(tell)
      return true
    } catch {
      await new Promise(resolve => setTimeout(resolve, retryPause))
    }
  }
  return true
}

async function start() {
  if (state !== 'off') return
  state = 'starting'
  state = (await tryRanging()) ? 'on' : 'off'
  stopUnused()
}

function stopUnused() {
  if (listeners.size || state !== 'on') return
  state = 'off'
  void step('stopBeaconDiscovery', phone.beacons.stop).catch(() => {})
}

/** The beacons around, kept up to date while the page is open. */
export function useBeacons() {
  const PageData = reactive({ bleDevs: [] as Beacon[] })
  const hear = (beacons: Beacon[]) => void (PageData.bleDevs = beacons)
  onPageReady(() => {
    listeners.add(hear)
    void start()
  })
  onBeforeUnmount(() => {
    listeners.delete(hear)
    stopUnused()
  })

  /** The one beacon with this number; an empty record when none or several have it. */
  function getItemByMinor(minor: number): Partial<Beacon> {
    const [found, ...others] = PageData.bleDevs.filter(beacon => beacon.minor === minor)
    return found && !others.length ? found : {}
  }
  function getAccuracyByMinor(minor: number): string {
    const { accuracy } = getItemByMinor(minor)
    return accuracy === undefined ? '-' : (accuracy * metresToFeet).toFixed(2)
  }
  return { PageData, getAccuracyByMinor, getItemByMinor }
}
