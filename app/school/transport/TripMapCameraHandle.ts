import type {MapPadding} from '#/platform/map/MapControl'
import type {MapPoint} from '#/platform/map/MapPoint'

type Fit = (points: readonly MapPoint[], padding: MapPadding) => void

/** By this a screen moves the camera of the trip's map that it shows. The map registers in it once it is there. */
export class TripMapCameraHandle {
  #fit: Fit | undefined

  /** The map calls it; returns how the map leaves again. */
  register(fit: Fit): () => void {
    this.#fit = fit
    return () => {
      if (this.#fit === fit) this.#fit = undefined
    }
  }

  /** Shows all these points, as soon as there is a map; before that it does nothing. */
  fitTo(points: readonly MapPoint[], padding: MapPadding): void {
    this.#fit?.(points, padding)
  }
}
