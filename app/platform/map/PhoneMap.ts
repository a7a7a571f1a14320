import type {CameraRef, CameraStop, MapRef} from '@maplibre/maplibre-react-native'
import type {MapCamera, MapControl, MapPadding, MapSpot} from '#/platform/map/MapControl'
import type {MapBounds, MapPoint} from '#/platform/map/MapPoint'
import {type MapSize, paddingWithin} from '#/platform/map/paddingWithin'

const moveTime = 500

/** The phone's map view, which may be gone by the time that a page calls it. */
export class PhoneMap implements MapControl {
  constructor(
    private readonly view: () => MapRef | null,
    private readonly eye: () => CameraRef | null,
    /** The map's place and zoom, as it last reported them. */
    public camera: MapCamera,
  ) {}

  /** In points; unknown until the view has been laid out. */
  size: MapSize | undefined

  moveTo({latitude, longitude}: MapPoint, zoom: number, how: 'animated' | 'at once' = 'animated') {
    this.#look({center: [longitude, latitude], zoom, duration: how === 'animated' ? moveTime : 0})
  }

  showBounds(
    {north, east, south, west}: MapBounds,
    padding: MapPadding,
    how: 'animated' | 'at once' = 'animated',
  ) {
    this.#look({
      bounds: [west, south, east, north],
      padding: this.size ? paddingWithin(padding, this.size) : padding,
      duration: how === 'animated' ? moveTime : 0,
    })
  }

  #look(stop: CameraStop) {
    this.eye()
      ?.setStop({...stop, easing: 'ease'})
      .catch(() => {})
  }

  async readVisibleRegion() {
    const bounds = await this.view()
      ?.getBounds()
      .catch(() => undefined)
    if (!bounds) return undefined
    const [west, south, east, north] = bounds
    return {north, east, south, west}
  }

  async featuresAt({x, y}: MapSpot, layers: readonly string[], size = 0) {
    const reach = size / 2
    const found = await this.view()
      ?.queryRenderedFeatures(
        [
          [x - reach, y - reach],
          [x + reach, y + reach],
        ],
        {layers: [...layers]},
      )
      .catch(() => [])
    return found ?? []
  }
}
