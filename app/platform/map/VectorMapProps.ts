import type {MapCamera, MapControl, MapSpot} from '#/platform/map/MapControl'
import type {MapContent} from '#/platform/map/MapLayers'

export interface VectorMapProps extends MapContent {
  /** Where the style of the map itself is fetched: streets, water, names. */
  styleAddress: string
  /** What a screen reader calls the map. */
  label: string
  /** Where the map looks at first. */
  camera: MapCamera
  /** The device can draw maps, and asks for the style. */
  onBegin: () => void
  /** The style has come and all layers are in place. */
  onLoad: (control: MapControl) => void
  /** The style could not be loaded, or the device cannot draw. */
  onFail: () => void
  /** A finger, a key or a wheel has taken hold of the map. */
  onTouch?: (() => void) | undefined
  onTap?: ((spot: MapSpot) => void) | undefined
  /** The map has come to rest after a move. */
  onRest?: (() => void) | undefined
}
