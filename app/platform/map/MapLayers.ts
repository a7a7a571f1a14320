// Phones and browsers draw layers by two libraries. The phones' knows fewer kinds of them.
import type {
  CircleLayerSpecification,
  GeoJSONSourceSpecification,
  LineLayerSpecification,
  SymbolLayerSpecification,
} from '@maplibre/maplibre-react-native'

import type {Feature, FeatureCollection} from 'geojson'

/** The data for one or more layers, which draw it by its name. */
export interface MapSource {
  readonly data: FeatureCollection
  /** Draws points that stand close together as one, with sums of their values. */
  readonly cluster?: {
    readonly radius: number
    readonly maxZoom: number
    readonly properties: NonNullable<GeoJSONSourceSpecification['clusterProperties']>
  }
}

/** How a source is drawn, in the words of the MapLibre style; later layers lie on top. */
export type MapLayer = CircleLayerSpecification | LineLayerSpecification | SymbolLayerSpecification

/** Works a value out from a feature, in the words of the MapLibre style. */
export type MapExpression = Extract<
  NonNullable<NonNullable<CircleLayerSpecification['paint']>['circle-color']>,
  readonly unknown[]
>

/** A round marker with a white rim and a white sign on it, which layers show by its name. */
export interface MapMarkerImage {
  /** In a square of 256 by 256. */
  readonly sign: string
  readonly color: string
  /** In points; the image is sharp on every screen. */
  readonly size: number
}

/** All that a page puts on the map: plain data, the same for phones and browsers. */
export interface MapContent {
  readonly images?: {readonly [name: string]: MapMarkerImage} | undefined
  readonly sources: {readonly [name: string]: MapSource}
  readonly layers: readonly MapLayer[]
}

export type MapFeature = Feature
