import type {HomeLocationReview} from '#/features/student-locations/locationReview'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/location-review-requests': undefined
    '/supervisor/location-review-requests/review': HomeLocationReview
    '/supervisor/student-distribution/missing-locations': undefined
  }
}

export const routes = [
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
    path: '/supervisor/student-distribution/missing-locations',
    screen: async () =>
      (await import('#/features/student-locations/MissingLocationsScreen')).MissingLocationsScreen,
  }),
]
