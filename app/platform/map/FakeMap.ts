import type {MapCamera, MapControl, MapPadding} from '#/platform/map/MapControl'
import type {MapFeature} from '#/platform/map/MapLayers'
import type {MapBounds, MapPoint} from '#/platform/map/MapPoint'

/** For tests: a map that is never drawn. It looks where it was told to, and finds the features of the test. */
export class FakeMap implements MapControl {
  camera: MapCamera = {centre: {latitude: 0, longitude: 0}, zoom: 0}
  shown: {readonly bounds: MapBounds; readonly padding: MapPadding} | undefined
  features: readonly MapFeature[] = []

  moveTo(centre: MapPoint, zoom: number) {
    this.shown = undefined
    this.camera = {centre, zoom}
  }

  showBounds(bounds: MapBounds, padding: MapPadding) {
    this.shown = {bounds, padding}
  }

  async readVisibleRegion() {
    return this.shown?.bounds
  }

  async featuresAt() {
    return this.features
  }
}
