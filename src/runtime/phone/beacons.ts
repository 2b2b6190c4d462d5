export interface Beacon {
  uuid: string
  major: number
  minor: number
  /** Estimated distance in metres. */
  accuracy: number
}

/** Ranging starts when it is running already: this is how the phone says so. */
export const alreadyRanging = 11003

export interface BeaconService {
  openAdapter: () => Promise<unknown>
  adapterState: () => Promise<unknown>
  /** Rejects with a record that has a `code`. */
  start: (uuids: string[]) => Promise<unknown>
  stop: () => Promise<unknown>
  current: () => Promise<Beacon[]>
  /** One listener; each call replaces the former. */
  onUpdate: (listener: (beacons?: Beacon[]) => void) => void
}

const missing = () => Promise.reject(new Error('No beacon ranging'))

/** Browsers hear no beacons: the same as a phone without Bluetooth. */
export const beacons: BeaconService = {
  openAdapter: missing, adapterState: missing, start: missing, current: missing,
  stop: () => Promise.resolve(),
  onUpdate: () => {},
}
