/*
 * Ties the path `/map-point` to its question and answer types, so pushing it is type-checked; the
 * picker's code loads only when `screen` is called.
 */
import type {MapPointQuestion} from '#/components/map/MapPointPicker'
import type {MapPoint} from '#/platform/map/MapPoint'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/map-point': MapPointQuestion
  }
  interface PageAnswers {
    '/map-point': MapPoint
  }
}

export const routes = [
  route({
    path: '/map-point',
    screen: async () => (await import('#/components/map/MapPointPicker')).MapPointPicker,
    read: recordIn,
    without: '/login',
  }),
]
