import {askMapService} from '#/components/map/askMapService'
import {mapSettings} from '#/components/map/mapSettings'
import type {MapPoint} from '#/platform/map/MapPoint'

const patience = 6000

interface RouteAnswer {
  readonly routes?: readonly {readonly geometry?: {readonly coordinates?: readonly [number, number][]}}[]
}

/** Asks for the way by road. */
export class RoadRouteRequest {
  constructor(private readonly ask = askMapService) {}

  /** The road from one point to the next; empty when none is found. */
  async fetchLeg(from: MapPoint, to: MapPoint): Promise<readonly MapPoint[]> {
    const ends = [from, to].map(({latitude, longitude}) => `${longitude},${latitude}`).join(';')
    const address = `${mapSettings.routingUrl}/route/v1/driving/${ends}?overview=full&geometries=geojson`
    try {
      const answer = (await this.ask(address, patience)) as RouteAnswer | undefined
      const coordinates = answer?.routes?.[0]?.geometry?.coordinates ?? []
      const points = coordinates.map(([longitude, latitude]) => ({latitude, longitude}))
      return points.length > 1 && points.every(isPoint) ? points : []
    } catch {
      return []
    }
  }
}

const isPoint = ({latitude, longitude}: MapPoint) => Number.isFinite(latitude) && Number.isFinite(longitude)
