import {centreOf, mapStyle, quarters, roadBetween} from './city'
import {HttpError} from './http'
import type {Place} from './places'
import {matchesSearch} from './text'

/** Stands in for outside services: the map's style, ways by road, and the search for places. */
export const mapServices: {readonly [place: string]: (url: URL) => unknown} = {
  map: mapStyle,
  roads: ({pathname}) => {
    // …/route/v1/driving/36.28,33.51;36.3,33.52
    const [from, to] = pathname.split('/').at(-1)!.split(';').map(readPlace)
    if (!from || !to) throw new HttpError(400, 'A way has two ends')
    return {code: 'Ok', routes: [{geometry: {type: 'LineString', coordinates: roadBetween(from, to)}}]}
  },
  places: ({searchParams}) => ({
    type: 'FeatureCollection',
    features: quarters
      .filter(({name}) => matchesSearch(searchParams.get('q'), [name]))
      .slice(0, Number(searchParams.get('limit') ?? 10))
      .map(quarter => ({
        type: 'Feature',
        geometry: {type: 'Point', coordinates: centreOf(quarter)},
        properties: {name: quarter.name, countrycode: 'SY', city: 'دمشق', state: 'دمشق', country: 'سوريا'},
      })),
  }),
}

function readPlace(text: string): Place | undefined {
  const [longitude, latitude] = decodeURIComponent(text).split(',').map(Number)
  return Number.isFinite(latitude) && Number.isFinite(longitude)
    ? {latitude: latitude!, longitude: longitude!}
    : undefined
}
