import type {MapPadding} from '#/platform/map/MapControl'
import type {MapPoint} from '#/platform/map/MapPoint'

type Fit = (points: readonly MapPoint[], padding: MapPadding) => void

/** With this a screen moves the camera of its trip's map, which registers here once it is there. */
export class TripMapCameraHandle {
  #fit: Fit | undefined

  /** The map calls it; returns how the map leaves again. */
  register(fit: Fit): () => void {
    this.#fit = fit
    return () => {
      if (this.#fit === fit) this.#fit = undefined
    }
  }

  /** Shows all these points; without a map it does nothing. */
  fitTo(points: readonly MapPoint[], padding: MapPadding): void {
    this.#fit?.(points, padding)
  }
}
