import { BleClient, ScanMode, type ScanResult } from '@capacitor-community/bluetooth-le'
import { alreadyRanging, type Beacon, phone } from '@/runtime'
import type { LocationManager } from './cordova'
import { settlePosition } from './position'

type Service = typeof phone.beacons

/** A beacon that was not heard for so long is out of reach. */
const memory = 5000
const period = 1000

/** What both kinds of phones do alike: the beacons heard of late, told once a second. */
function ranging(startScan: (uuids: string[]) => Promise<unknown>, stopScan: () => Promise<unknown>) {
  const heard = new Map<string, { beacon: Beacon; time: number }>()
  let timer = 0
  let listener: (beacons?: Beacon[]) => void = () => {}
  const around = () => [...heard.values()].filter(({ time }) => Date.now() - time < memory).map(({ beacon }) => beacon)
  const hear = (beacon: Beacon) =>
    void heard.set(`${beacon.uuid}/${beacon.major}/${beacon.minor}`, { beacon, time: Date.now() })
  const service: Pick<Service, 'start' | 'stop' | 'current' | 'onUpdate'> = {
    async start(uuids) {
      if (timer) throw { code: alreadyRanging }
      timer = window.setInterval(() => listener(around()), period)
      try {
        await startScan(uuids.map(uuid => uuid.toLowerCase()))
      } catch (reason) {
        clearInterval(timer)
        timer = 0
        throw reason
      }
    },
    async stop() {
      clearInterval(timer)
      timer = 0
      heard.clear()
      await stopScan()
    },
    current: () => Promise.resolve(around()),
    onUpdate: given => void (listener = given),
  }
  return { service, hear }
}

// ---- Android ---------------------------------------------------------------------------------------

/** Beacons of this kind are data of one maker: type, length, 16 bytes of id, two numbers, power at a metre. */
const maker = 76
const head = [0x02, 0x15]

/** By how much the signal has weakened on its way. */
function distance(strength: number, powerAtMetre: number) {
  const ratio = strength / powerAtMetre
  return ratio < 1 ? ratio ** 10 : 0.89976 * ratio ** 7.7095 + 0.111
}

export function readBeacon({ manufacturerData, rssi }: Pick<ScanResult, 'manufacturerData' | 'rssi'>) {
  const data = manufacturerData?.[maker]
  if (!data || data.byteLength < 23 || !rssi || head.some((byte, at) => data.getUint8(at) !== byte)) return
  const id = Array.from({ length: 16 }, (_, at) => data.getUint8(at + 2).toString(16).padStart(2, '0')).join('')
  return {
    uuid: id.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-'),
    major: data.getUint16(18), minor: data.getUint16(20),
    accuracy: distance(rssi, data.getInt8(22)),
  } satisfies Beacon
}

async function adapterState() {
  if (!(await BleClient.isEnabled())) throw new Error('Bluetooth is off')
}

export function androidBeacons(): Service {
  const { service, hear } = ranging(
    uuids => BleClient.requestLEScan(
      {
        allowDuplicates: true, scanMode: ScanMode.SCAN_MODE_LOW_LATENCY,
        manufacturerData: [{ companyIdentifier: maker, dataPrefix: new DataView(new Uint8Array(head).buffer) }],
      },
      result => {
        const beacon = readBeacon(result)
        if (beacon && uuids.includes(beacon.uuid)) hear(beacon)
      },
    ),
    () => BleClient.stopLEScan(),
  )
  return {
    ...service,
    async openAdapter() {
      // The plugin asks for the exact position alone, which some phones ignore.
      await phone.permissions.ask('android.permission.ACCESS_FINE_LOCATION')
      // Asks for the right to look around at its first call.
      await BleClient.initialize()
    },
    adapterState,
  }
}

// ---- iPhones ---------------------------------------------------------------------------------------

export function appleBeacons(manager: LocationManager): Service {
  // The plugin looks here for what kind of phone it is on.
  Object.assign(window, { device: { platform: 'iOS' } })
  const regionsOf = (uuids: string[]) => uuids.map(uuid => new manager.BeaconRegion(uuid, uuid))
  let regions: ReturnType<typeof regionsOf> = []
  const { service, hear } = ranging(
    async uuids => {
      const delegate = new manager.Delegate()
      delegate.didRangeBeaconsInRegion = ({ beacons = [] }) => beacons.forEach(beacon => {
        // Below 0: too weak to tell how far.
        if (beacon.accuracy >= 0) hear({
          uuid: beacon.uuid.toLowerCase(), major: Number(beacon.major), minor: Number(beacon.minor),
          accuracy: beacon.accuracy,
        })
      })
      manager.setDelegate(delegate)
      regions = regionsOf(uuids)
      for (const region of regions) await manager.startRangingBeaconsInRegion(region)
    },
    async () => {
      for (const region of regions) await manager.stopRangingBeaconsInRegion(region)
    },
  )
  return {
    ...service,
    async openAdapter() {
      // Ranging that starts before the answer hears nothing.
      await settlePosition()
      await BleClient.initialize()
    },
    adapterState,
  }
}
