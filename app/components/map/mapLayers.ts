import type {MapExpression, MapLayer, MapMarkerImage} from '#/platform/map/MapLayers'

type Circle = Extract<MapLayer, {type: 'circle'}>

const white = '#FFFFFF'

/** Which features a layer shows, and how far beside their points: to the right and down. */
export interface LayerPlace {
  readonly filter?: NonNullable<Circle['filter']>
  readonly offset?: [number, number]
}

type CirclePaint = Required<NonNullable<Circle['paint']>>

/** Each is a value, or an expression that reads it from the feature. */
interface Dot extends LayerPlace {
  readonly radius: CirclePaint['circle-radius']
  readonly color: CirclePaint['circle-color']
  /** The white line around it. */
  readonly stroke: CirclePaint['circle-stroke-width']
}

/** A dot with a white rim on every point. */
export const dotLayer = (
  id: string,
  source: string,
  {radius, color, stroke, filter, offset}: Dot,
): MapLayer => ({
  id,
  type: 'circle',
  source,
  ...(filter && {filter}),
  paint: {
    'circle-radius': radius,
    'circle-color': color,
    'circle-stroke-width': stroke,
    'circle-stroke-color': white,
    ...(offset && {'circle-translate': offset}),
  },
})

interface DotLabel extends LayerPlace {
  /** The feature's property that holds the text. */
  readonly text: string
  readonly size: number
}

const labelFont = {'text-font': ['Noto Sans Regular']}

/** A short text on a dot, which no other label pushes aside. */
export const dotLabelLayer = (
  id: string,
  source: string,
  {text, size, filter, offset}: DotLabel,
): MapLayer => ({
  id,
  type: 'symbol',
  source,
  ...(filter && {filter}),
  layout: {
    'text-field': ['get', text],
    ...labelFont,
    'text-size': size,
    'text-allow-overlap': true,
    'text-ignore-placement': true,
  },
  paint: {'text-color': white, ...(offset && {'text-translate': offset})},
})

/**
 * Places with numbers on them. Where they lie close together, only the first of them have room for their numbers, by
 * the feature's property `order`; the others are small dots, and show theirs on a larger map.
 */
export const numberedLayers = (id: string, source: string): readonly MapLayer[] => [
  dotLayer(`${id}-dots`, source, {radius: 6, color: ['get', 'color'], stroke: 2}),
  {
    id: `${id}-counts`,
    type: 'symbol',
    source,
    layout: {
      ...labelFont,
      'text-field': ['get', 'count'],
      'text-size': 13,
      'text-anchor': 'left',
      'text-offset': [1.2, -0.6],
      'text-padding': 0,
    },
    paint: {'text-color': '#263238', 'text-halo-color': white, 'text-halo-width': 2},
  },
  {
    id: `${id}-numbers`,
    type: 'symbol',
    source,
    layout: {
      ...labelFont,
      'icon-image': ['get', 'color'],
      'icon-padding': 0,
      'text-field': ['get', 'number'],
      'text-size': 12,
      'symbol-sort-key': ['get', 'order'],
    },
    paint: {'text-color': white},
  },
]

/** The discs that numbers stand on, by their colours. */
export const numberDiscs = (colors: readonly string[]): {readonly [color: string]: MapMarkerImage} =>
  Object.fromEntries(colors.map(color => [color, {sign: '', color, size: 27}]))

/** A marker's picture on every point: one for all, or how to read its name from the feature. */
export const markerLayer = (id: string, source: string, image: string | MapExpression): MapLayer => ({
  id,
  type: 'symbol',
  source,
  layout: {'icon-image': image, 'icon-allow-overlap': true, 'icon-ignore-placement': true},
  paint: {'icon-opacity': 0.85},
})

interface Line {
  readonly color: string
  readonly opacity: number
  readonly width: number
}

export const lineLayer = (id: string, source: string, {color, opacity, width}: Line): MapLayer => ({
  id,
  type: 'line',
  source,
  layout: {'line-cap': 'round', 'line-join': 'round'},
  paint: {'line-color': color, 'line-opacity': opacity, 'line-width': width},
})

/** In points: so far beside its goal a finger may tap. */
export const tapSize = 36

const markerSize = 36

export const markerImage = (icon: {readonly fill: string}, color: string): MapMarkerImage => ({
  sign: icon.fill,
  color,
  size: markerSize,
})
