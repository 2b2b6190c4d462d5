/** Degrees in the satellites' own datum (WGS-84). */
export interface Position {
  longitude: number
  latitude: number
}

/** Where the phone is now; fails when the user or the phone refuses. */
export const position = () =>
  new Promise<Position>((resolve, reject) => {
    if (!navigator.geolocation) return reject(new Error('No positioning'))
    navigator.geolocation.getCurrentPosition(
      ({ coords: { longitude, latitude } }) => resolve({ longitude, latitude }),
      ({ code, message }) => reject(new Error(`${code} ${message}`)),
      { enableHighAccuracy: true, timeout: 15_000 },
    )
  })
