import {
  type GeoJSONSource,
  type GeoJSONSourceSpecification,
  getGlobalDispatcher,
  getVersion,
  MapLibreMap,
  type PointLike,
  setWorkerUrl,
} from 'maplibre-gl'
import type {MapControl, MapPadding, MapSpot} from '#/platform/map/MapControl'
import type {MapContent, MapSource} from '#/platform/map/MapLayers'
import type {MapBounds, MapPoint} from '#/platform/map/MapPoint'
import {markerScale} from '#/platform/map/markerShapes'
import {paddingWithin} from '#/platform/map/paddingWithin'
import {renderIconMarkerPng} from '#/platform/map/renderIconMarkerPng'
import type {VectorMapProps} from '#/platform/map/VectorMapProps'

setWorkerUrl(`/map-worker.js?${getVersion()}`)
// Each map tells of its own errors. The library would write those of its worker on the console as well.
getGlobalDispatcher().on('error', () => {})

type Events = Pick<VectorMapProps, 'onLoad' | 'onFail' | 'onTouch' | 'onTap' | 'onRest'>

/** A map in an element of the page. */
export class BrowserMap implements MapControl {
  readonly #map: MapLibreMap
  #isLoaded = false
  #isGone = false
  #shown: MapContent = {sources: {}, layers: []}
  #wanted: MapContent

  constructor(
    container: HTMLElement,
    {styleAddress, label, camera, ...first}: VectorMapProps,
    private readonly events: () => Events,
  ) {
    this.#wanted = first
    this.#map = new MapLibreMap({
      container,
      style: styleAddress,
      center: [camera.centre.longitude, camera.centre.latitude],
      zoom: camera.zoom,
      // North stays up: nobody has to find the way back from a map that was turned by accident.
      dragRotate: false,
      touchPitch: false,
      attributionControl: {compact: false},
      locale: {'Map.Title': label},
    })
    this.#map.touchZoomRotate.disableRotation()
    this.#map.keyboard.disableRotation()
    // A missing tile is no failure: the map shows the others.
    this.#map.on('error', () => this.#isLoaded || events().onFail())
    this.#map.on('click', ({point}) => events().onTap?.(point))
    // People who have moved the map by its arrow keys tap its middle by Enter.
    this.#map.getCanvas().addEventListener('keydown', ({key, currentTarget}) => {
      const {clientWidth, clientHeight} = currentTarget as HTMLCanvasElement
      if (key === 'Enter') events().onTap?.({x: clientWidth / 2, y: clientHeight / 2})
    })
    this.#map.on('moveend', () => events().onRest?.())
    this.#map.once('style.load', () => this.#start())
    for (const kind of ['pointerdown', 'wheel', 'keydown'])
      container.addEventListener(kind, () => events().onTouch?.(), {passive: true})
  }

  get camera() {
    const {lat, lng} = this.#map.getCenter()
    return {centre: {latitude: lat, longitude: lng}, zoom: this.#map.getZoom()}
  }

  moveTo({latitude, longitude}: MapPoint, zoom: number, how: 'animated' | 'at once' = 'animated') {
    if (this.#isGone) return
    this.#map.easeTo({center: [longitude, latitude], zoom, animate: how === 'animated'})
  }

  showBounds(
    {north, east, south, west}: MapBounds,
    padding: MapPadding,
    how: 'animated' | 'at once' = 'animated',
  ) {
    if (this.#isGone) return
    const {clientWidth: width, clientHeight: height} = this.#map.getContainer()
    this.#map.fitBounds([west, south, east, north], {
      padding: paddingWithin(padding, {width, height}),
      animate: how === 'animated',
      linear: true,
    })
  }

  async readVisibleRegion() {
    if (this.#isGone) return undefined
    const bounds = this.#map.getBounds()
    return {
      north: bounds.getNorth(),
      east: bounds.getEast(),
      south: bounds.getSouth(),
      west: bounds.getWest(),
    }
  }

  async featuresAt({x, y}: MapSpot, layers: readonly string[], size = 0) {
    if (this.#isGone) return []
    const reach = size / 2
    const area: PointLike | [PointLike, PointLike] = size
      ? [
          [x - reach, y - reach],
          [x + reach, y + reach],
        ]
      : [x, y]
    return this.#map.queryRenderedFeatures(area, {layers: [...layers]}).map(feature => feature.toJSON())
  }

  /** Brings the map's sources and layers to what the page wants shown now. */
  show(wanted: MapContent) {
    this.#wanted = wanted
    if (this.#isLoaded) this.#update()
  }

  remove() {
    this.#isGone = true
    this.#map.remove()
  }

  async #start() {
    const images = Object.entries(this.#wanted.images ?? {}).map(async ([name, image]) => {
      const {data} = await this.#map.loadImage(renderIconMarkerPng(image))
      this.#map.addImage(name, data, {pixelRatio: markerScale})
    })
    await Promise.all(images)
    if (this.#isGone) return
    this.#update()
    this.#isLoaded = true
    this.events().onLoad(this)
  }

  #update() {
    const {sources, layers} = this.#shown
    const wanted = this.#wanted
    this.#shown = wanted
    for (const [name, source] of Object.entries(wanted.sources)) {
      if (!sources[name]) this.#map.addSource(name, specificationOf(source))
      else if (sources[name].data !== source.data)
        this.#map.getSource<GeoJSONSource>(name)?.setData(source.data)
    }
    if (layers === wanted.layers || JSON.stringify(layers) === JSON.stringify(wanted.layers)) return
    for (const {id} of layers) this.#map.removeLayer(id)
    for (const layer of wanted.layers) this.#map.addLayer(layer)
  }
}

function specificationOf({data, cluster}: MapSource): GeoJSONSourceSpecification {
  if (!cluster) return {type: 'geojson', data}
  const {radius, maxZoom, properties} = cluster
  return {
    type: 'geojson',
    data,
    cluster: true,
    clusterRadius: radius,
    clusterMaxZoom: maxZoom,
    clusterProperties: properties,
  }
}
