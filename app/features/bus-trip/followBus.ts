import {lifecycle} from '#/platform/lifecycle'
import {type BusLiveEvent, type BusLiveLocationEvent, busEventStream} from '#/session/BusEventStream'

const reloadPeriod = 30_000
/** In milliseconds: so soon after an event, the trip need not be loaded again. */
const quietAfterEvent = 25_000

/** Tells the bus's positions, and when its trip is to be loaded again. Returns how to stop. */
export function followBus(
  busId: string,
  reload: () => void,
  onPosition: (event: BusLiveLocationEvent) => void,
): () => void {
  let lastEventAt = 0
  const hear = (event: BusLiveEvent) => {
    if (event.type === 'BUS_SNAPSHOT') return
    if (event.type === 'BUS_LOCATION') return onPosition(event)
    lastEventAt = Date.now()
    reload()
  }
  const stream = busEventStream(busId, hear, reload)
  stream.open()
  const timer = setInterval(() => {
    if (lifecycle.isInForeground && Date.now() - lastEventAt >= quietAfterEvent) reload()
  }, reloadPeriod)
  return () => {
    clearInterval(timer)
    stream.close()
  }
}
