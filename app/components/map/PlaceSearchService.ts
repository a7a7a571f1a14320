import {askMapService} from '#/components/map/askMapService'
import {mapSettings} from '#/components/map/mapSettings'
import {device} from '#/platform/device'
import type {MapPoint} from '#/platform/map/MapPoint'

export interface PlaceSearchResult {
  readonly name: string
  /** The district, city and country around the place. */
  readonly subtitle: string | undefined
  readonly point: MapPoint
}

const patience = 8000
/** West, south, east and north of the country. */
const country = '35.4,32.3,42.4,37.4'
const countryCode = 'SY'
export const shortestSearch = 2

// A browser sends its own name, and lets no page send another.
const headers: Record<string, string> =
  device.type === 'WEB' ? {} : {'User-Agent': 'sudrin-school-app/1.0 (school bus stop picker)'}

/** Finds places by their names. After a failure it finds none. */
export class PlaceSearchService {
  constructor(private readonly ask = askMapService) {}

  async search(text: string, near: MapPoint): Promise<readonly PlaceSearchResult[]> {
    const q = text.trim()
    if (q.length < shortestSearch) return []
    const query = new URLSearchParams({
      q,
      limit: '6',
      bbox: country,
      lat: near.latitude.toFixed(4),
      lon: near.longitude.toFixed(4),
    })
    const answer = await this.ask(`${mapSettings.placeSearchUrl}/api/?${query}`, patience, headers)
    try {
      return ((answer as {features?: readonly PlaceFeature[]}).features ?? []).flatMap(readPlace)
    } catch {
      return []
    }
  }
}

interface PlaceFeature {
  readonly properties?: {readonly [name: string]: unknown} | null
  readonly geometry?: {readonly coordinates?: readonly unknown[]} | null
}

function readPlace({properties, geometry}: PlaceFeature): readonly PlaceSearchResult[] {
  const text = (key: string) => String(properties?.[key] ?? '')
  const name = text('name')
  const code = text('countrycode').toUpperCase()
  const [longitude, latitude] = geometry?.coordinates ?? []
  if (!name || longitude === undefined || latitude === undefined || (code && code !== countryCode)) return []
  if (typeof latitude !== 'number' || typeof longitude !== 'number') throw new Error('No point')
  const around = ['district', 'city', 'state', 'country'].map(text).filter(part => part && part !== name)
  return [{name, subtitle: [...new Set(around)].join('، ') || undefined, point: {latitude, longitude}}]
}
