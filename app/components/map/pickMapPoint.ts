import type {MapPointQuestion} from '#/components/map/MapPointPicker'
import type {MapPoint} from '#/platform/map/MapPoint'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/** Lets somebody choose a point on a map; undefined when they go back without one. */
export const pickMapPoint = (question: MapPointQuestion): Promise<MapPoint | undefined> =>
  service(Router).push('/map-point', question)

/** Shows a point on a map. */
export const showMapPoint = (startPoint: MapPoint, title?: string): Promise<unknown> =>
  service(Router).push('/map-point', {startPoint, title, isViewOnly: true})
