import type {Geolocation, Position} from '#/platform/geolocation/Geolocation'

const options = {enableHighAccuracy: true, maximumAge: 0}

function positionOf({coords, timestamp}: GeolocationPosition): Position {
  const {latitude, longitude, accuracy, speed, heading} = coords
  return {
    latitude,
    longitude,
    accuracy,
    speed: speed ?? undefined,
    heading: heading ?? undefined,
    time: new Date(timestamp),
  }
}

const current: Geolocation['current'] = (timeout = 15_000) =>
  new Promise((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(position => resolve(positionOf(position)), reject, {
      ...options,
      timeout,
    }),
  )

const watch: Geolocation['watch'] = (onPosition, onFailure) => {
  const id = navigator.geolocation.watchPosition(
    position => onPosition(positionOf(position)),
    // After any other failure the browser goes on by itself.
    failure => failure.code === failure.PERMISSION_DENIED && onFailure(failure),
    options,
  )
  return () => navigator.geolocation.clearWatch(id)
}

/** A browser tells its place only to secure pages, and to none that it has put to sleep. */
export const geolocation: Geolocation = {
  async readiness(mayAsk) {
    if (!globalThis.isSecureContext || !navigator.geolocation) return 'unsupported'
    const {state} = await navigator.permissions.query({name: 'geolocation'})
    if (state !== 'prompt' || !mayAsk) return state === 'granted' ? 'ok' : 'permissionDenied'
    // The question comes with the first request; the answer counts, not the position.
    const isRefused = await current().then(
      () => false,
      ({code}: GeolocationPositionError) => code === GeolocationPositionError.PERMISSION_DENIED,
    )
    return isRefused ? 'permissionDenied' : 'ok'
  },
  // No page can open a browser's settings.
  isRefusedForGood: async () => false,
  openSettings() {},
  current,
  watch,
  share: (_, onPosition, onFailure) => watch(onPosition, onFailure),
}
