import type {Place} from './places'

/** The quarters that the sample school's children live in. */
export const quarters = [
  {name: 'المزة', latitude: 33.502, longitude: 36.249},
  {name: 'المالكي', latitude: 33.517, longitude: 36.277},
  {name: 'أبو رمانة', latitude: 33.519, longitude: 36.283},
  {name: 'الميدان', latitude: 33.488, longitude: 36.296},
  {name: 'القصاع', latitude: 33.518, longitude: 36.316},
  {name: 'باب توما', latitude: 33.513, longitude: 36.315},
  {name: 'ركن الدين', latitude: 33.537, longitude: 36.301},
  {name: 'برزة', latitude: 33.556, longitude: 36.317},
  {name: 'كفرسوسة', latitude: 33.494, longitude: 36.272},
  {name: 'دمر', latitude: 33.54, longitude: 36.225},
]

/** Families live up to a kilometre north and east of a quarter's corner. */
export const centreOf = ({latitude, longitude}: Place): Coordinates => [longitude + 0.005, latitude + 0.005]

/** A place in the net of streets: kilometres along and across it, from its middle. */
type Spot = readonly [along: number, across: number]
type Coordinates = [longitude: number, latitude: number]

const middle = {latitude: 33.52, longitude: 36.275}
const turn = 0.35
const block = 0.2
const reach = 14

function spotOf({latitude, longitude}: Place): Spot {
  const east = (longitude - middle.longitude) * 93
  const north = (latitude - middle.latitude) * 111
  return [east * Math.cos(turn) + north * Math.sin(turn), north * Math.cos(turn) - east * Math.sin(turn)]
}

function coordinatesOf([along, across]: Spot): Coordinates {
  const east = along * Math.cos(turn) - across * Math.sin(turn)
  const north = along * Math.sin(turn) + across * Math.cos(turn)
  return [middle.longitude + east / 93, middle.latitude + north / 111]
}

const nearestStreet = (position: number) => Math.round(position / block) * block

/** A way by road: to the nearest street, along it, and by a crossing street to the end. */
export function roadBetween(from: Place, to: Place): Coordinates[] {
  const [startAlong, startAcross] = spotOf(from)
  const [endAlong, endAcross] = spotOf(to)
  const street = nearestStreet(startAcross)
  const crossing = nearestStreet(endAlong)
  const way: Spot[] = [
    [startAlong, startAcross],
    [startAlong, street],
    [crossing, street],
    [crossing, endAcross],
    [endAlong, endAcross],
  ]
  return way.map(coordinatesOf)
}

const feature = (type: string, coordinates: unknown, properties = {}) => ({
  type: 'Feature',
  properties,
  geometry: {type, coordinates},
})
const collection = (features: readonly object[]) => ({
  type: 'geojson',
  data: {type: 'FeatureCollection', features},
})

function streets() {
  const numbers = Array.from({length: (2 * reach) / block + 1}, (_, index) => index - reach / block)
  return numbers.flatMap(number => {
    const kind = number % 8 === 0 ? 'main' : 'street'
    const at = number * block
    return [
      feature('LineString', [[at, -reach] as const, [at, reach] as const].map(coordinatesOf), {kind}),
      feature('LineString', [[-reach, at] as const, [reach, at] as const].map(coordinatesOf), {kind}),
    ]
  })
}

/** Each park has a first corner, in kilometres, and a length and width in blocks. */
const parks = [
  [-0.6, -1, 3, 2],
  [1.8, 0.6, 2, 4],
  [-3.4, 1, 5, 3],
  [-2.6, -2.6, 4, 2],
  [3.4, -1.8, 3, 3],
  [0.2, 2.6, 6, 2],
  [4.2, 2.6, 3, 5],
] as const

const parkFeatures = () =>
  parks.map(([along, across, length, width]) => {
    const [endAlong, endAcross] = [along + length * block, across + width * block]
    const corners: Spot[] = [
      [along, across],
      [endAlong, across],
      [endAlong, endAcross],
      [along, endAcross],
      [along, across],
    ]
    return feature('Polygon', [corners.map(coordinatesOf)])
  })

/** The river winds through the town from west to east. */
const river = () =>
  Array.from({length: 141}, (_, step): Spot => {
    const along = -reach + (step * reach) / 70
    return [along, 0.5 * Math.sin(along * 0.9) - 0.1 * along + 0.3]
  })

const roundEnds = {'line-cap': 'round', 'line-join': 'round'}
const widthByZoom = (far: number, near: number) => [
  'interpolate',
  ['exponential', 2],
  ['zoom'],
  12,
  far,
  18,
  near,
]

/** A plain town around the sample school, for maps that are drawn without any outside service. */
export const mapStyle = () => ({
  version: 8,
  name: 'Sample town',
  sources: {
    streets: collection(streets()),
    parks: collection(parkFeatures()),
    river: collection([feature('LineString', river().map(coordinatesOf))]),
    quarters: collection(quarters.map(quarter => feature('Point', centreOf(quarter), {name: quarter.name}))),
  },
  layers: [
    {id: 'ground', type: 'background', paint: {'background-color': '#EFEDE6'}},
    {
      id: 'river',
      type: 'line',
      source: 'river',
      layout: roundEnds,
      paint: {'line-color': '#A9D3E3', 'line-width': widthByZoom(3, 90)},
    },
    {
      id: 'streets',
      type: 'line',
      source: 'streets',
      filter: ['==', ['get', 'kind'], 'street'],
      layout: roundEnds,
      paint: {'line-color': '#FFFFFF', 'line-width': widthByZoom(1, 20)},
    },
    {id: 'parks', type: 'fill', source: 'parks', paint: {'fill-color': '#CFE3C0'}},
    {
      id: 'main-roads',
      type: 'line',
      source: 'streets',
      filter: ['==', ['get', 'kind'], 'main'],
      layout: roundEnds,
      paint: {'line-color': '#FBE3A6', 'line-width': widthByZoom(3, 32)},
    },
    {
      id: 'quarter-names',
      type: 'symbol',
      source: 'quarters',
      layout: {'text-field': ['get', 'name'], 'text-font': ['Noto Sans Regular'], 'text-size': 13},
      paint: {'text-color': '#5B5B52', 'text-halo-color': '#FFFFFF', 'text-halo-width': 1.5},
    },
  ],
})
