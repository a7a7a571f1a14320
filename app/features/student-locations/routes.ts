import type {MapPointQuestion} from '#/components/map/MapPointPicker'
import type {HomeLocationReview} from '#/features/student-locations/locationReview'
import type {MapPoint} from '#/platform/map/MapPoint'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/map-point': MapPointQuestion
    '/supervisor/location-review-requests': undefined
    '/supervisor/location-review-requests/review': HomeLocationReview
    '/supervisor/student-distribution': undefined
    '/supervisor/student-distribution/missing-locations': undefined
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
  route({
    path: '/supervisor/location-review-requests',
    screen: async () =>
      (await import('#/features/student-locations/LocationReviewRequestsScreen'))
        .LocationReviewRequestsScreen,
  }),
  route({
    path: '/supervisor/location-review-requests/review',
    screen: async () =>
      (await import('#/features/student-locations/HomeLocationReviewPage')).HomeLocationReviewPage,
    read: recordIn,
    without: '/supervisor/location-review-requests',
  }),
  route({
    path: '/supervisor/student-distribution',
    screen: async () =>
      (await import('#/features/student-distribution/StudentDistributionScreen')).StudentDistributionScreen,
  }),
  route({
    path: '/supervisor/student-distribution/missing-locations',
    screen: async () =>
      (await import('#/features/student-locations/MissingLocationsScreen')).MissingLocationsScreen,
  }),
]
