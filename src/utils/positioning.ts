const pi = Math.PI
const semiMajorAxis = 6378245
const eccentricity = 0.006693421622965943
const earthRadius = 6371000

const { sin, cos, sqrt, abs } = Math
const waves = (a: number, b: number) =>
  ((20 * sin(6 * a * pi) + 20 * sin(2 * a * pi)) * 2) / 3 + ((20 * sin(b * pi) + 40 * sin((b * pi) / 3)) * 2) / 3

/** From the satellites' datum to that of the maps (GCJ-02), in which the server keeps its places. */
export function wgs84ToGcj02(
  longitude: number | string,
  latitude: number | string,
): [longitude: number, latitude: number] {
  const [lng, lat] = [Number(longitude), Number(latitude)]
  const isInside = lng > 73.66 && lng < 135.05 && lat > 3.86 && lat < 53.55
  if (!isInside) return [lng, lat]
  const [x, y] = [lng - 105, lat - 35]
  const north = -100 + 2 * x + 3 * y + 0.2 * y * y + 0.1 * x * y + 0.2 * sqrt(abs(x)) + waves(x, y)
    + ((160 * sin((y * pi) / 12) + 320 * sin((y * pi) / 30)) * 2) / 3
  const east = 300 + x + 2 * y + 0.1 * x * x + 0.1 * x * y + 0.1 * sqrt(abs(x)) + waves(x, x)
    + ((150 * sin((x * pi) / 12) + 300 * sin((x * pi) / 30)) * 2) / 3
  const angle = (lat * pi) / 180
  const flattening = 1 - eccentricity * sin(angle) ** 2
  const meridian = (semiMajorAxis * (1 - eccentricity)) / (flattening * sqrt(flattening))
  const parallel = (semiMajorAxis / sqrt(flattening)) * cos(angle)
  return [lng + (east * 180) / (parallel * pi), lat + (north * 180) / (meridian * pi)]
}

/** Metres between two places, given in degrees. */
export function sphericalDistance(
  latitude1: number | string,
  longitude1: number | string,
  latitude2: number | string,
  longitude2: number | string,
) {
  const [lat1, lng1, lat2, lng2] = [latitude1, longitude1, latitude2, longitude2].map(
    degrees => (Number(degrees) * pi) / 180,
  ) as [number, number, number, number]
  const cosine = cos(lat1) * cos(lat2) * cos(lng1 - lng2) + sin(lat1) * sin(lat2)
  return earthRadius * Math.acos(Math.min(1, Math.max(-1, cosine)))
}
