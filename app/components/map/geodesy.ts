import type {MapPoint} from '#/platform/map/MapPoint'

// The WGS 84 ellipsoid, on which phones tell their place, in metres.
const a = 6378137
const f = 1 / 298.257223563
const b = a * (1 - f)

const radians = (degrees: number) => (degrees * Math.PI) / 180
const degrees = (radians: number) => (radians * 180) / Math.PI

/** Vincenty's series for the ellipsoid's bulge. */
function bulge(cosSquaredAlpha: number) {
  const u = (cosSquaredAlpha * (a * a - b * b)) / (b * b)
  const A = 1 + (u / 16384) * (4096 + u * (-768 + u * (320 - 175 * u)))
  const B = (u / 1024) * (256 + u * (-128 + u * (74 - 47 * u)))
  const C = (f / 16) * cosSquaredAlpha * (4 + f * (4 - 3 * cosSquaredAlpha))
  const correction = (sin: number, cos: number, cos2m: number) =>
    B *
    sin *
    (cos2m +
      (B / 4) * (cos * (-1 + 2 * cos2m ** 2) - (B / 6) * cos2m * (-3 + 4 * sin ** 2) * (-3 + 4 * cos2m ** 2)))
  return {A, C, correction}
}

/** The way from one point to another: its length and first direction. Opposite ends of the earth give NaN. */
function inverse(from: MapPoint, to: MapPoint): {readonly metres: number; readonly bearing: number} {
  if (from.latitude === to.latitude && from.longitude === to.longitude) return {metres: 0, bearing: 0}
  const L = radians(to.longitude - from.longitude)
  const u1 = Math.atan((1 - f) * Math.tan(radians(from.latitude)))
  const u2 = Math.atan((1 - f) * Math.tan(radians(to.latitude)))
  const [sin1, cos1, sin2, cos2] = [Math.sin(u1), Math.cos(u1), Math.sin(u2), Math.cos(u2)]
  let lambda = L
  for (let round = 0; round < 200; round++) {
    const [sinL, cosL] = [Math.sin(lambda), Math.cos(lambda)]
    const east = cos2 * sinL
    const north = cos1 * sin2 - sin1 * cos2 * cosL
    const sin = Math.hypot(east, north)
    const cos = sin1 * sin2 + cos1 * cos2 * cosL
    const sigma = Math.atan2(sin, cos)
    const sinAlpha = (cos1 * cos2 * sinL) / sin
    const cosSquaredAlpha = 1 - sinAlpha ** 2
    // On the equator there is no middle latitude.
    const cos2m = cosSquaredAlpha === 0 ? 0 : cos - (2 * sin1 * sin2) / cosSquaredAlpha
    const {A, C, correction} = bulge(cosSquaredAlpha)
    const before = lambda
    lambda = L + (1 - C) * f * sinAlpha * (sigma + C * sin * (cos2m + C * cos * (-1 + 2 * cos2m ** 2)))
    if (Math.abs(lambda - before) < 1e-12) {
      return {
        metres: b * A * (sigma - correction(sin, cos, cos2m)),
        bearing: degrees(Math.atan2(east, north)),
      }
    }
  }
  return {metres: Number.NaN, bearing: Number.NaN}
}

/** In whole metres. */
export const distanceBetween = (from: MapPoint, to: MapPoint): number => Math.round(inverse(from, to).metres)

/** In degrees from north, clockwise: where the way from one point to another sets off. */
export const bearingBetween = (from: MapPoint, to: MapPoint): number => inverse(from, to).bearing

/** The point that lies so many metres away in a direction. */
export function pointAlong(from: MapPoint, bearing: number, metres: number): MapPoint {
  const alpha1 = radians(bearing)
  const tan1 = (1 - f) * Math.tan(radians(from.latitude))
  const cos1 = 1 / Math.sqrt(1 + tan1 ** 2)
  const sin1 = tan1 * cos1
  const sigma1 = Math.atan2(tan1, Math.cos(alpha1))
  const sinAlpha = cos1 * Math.sin(alpha1)
  const cosSquaredAlpha = 1 - sinAlpha ** 2
  const {A, C, correction} = bulge(cosSquaredAlpha)
  let sigma = metres / (b * A)
  let before: number
  do {
    before = sigma
    sigma = metres / (b * A) + correction(Math.sin(sigma), Math.cos(sigma), Math.cos(2 * sigma1 + sigma))
  } while (Math.abs(sigma - before) > 1e-12)
  const [sin, cos, cos2m] = [Math.sin(sigma), Math.cos(sigma), Math.cos(2 * sigma1 + sigma)]
  const toPole = sin1 * sin - cos1 * cos * Math.cos(alpha1)
  const latitude = Math.atan2(
    sin1 * cos + cos1 * sin * Math.cos(alpha1),
    (1 - f) * Math.hypot(sinAlpha, toPole),
  )
  const lambda = Math.atan2(sin * Math.sin(alpha1), cos1 * cos - sin1 * sin * Math.cos(alpha1))
  const L = lambda - (1 - C) * f * sinAlpha * (sigma + C * sin * (cos2m + C * cos * (-1 + 2 * cos2m ** 2)))
  return {latitude: degrees(latitude), longitude: from.longitude + degrees(L)}
}
