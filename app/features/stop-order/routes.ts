import type {TripTemplateRecord} from '#/school/transport/records'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/template-order': TripTemplateRecord
  }
}

export const routes = [
  route({
    path: '/supervisor/template-order',
    screen: async () =>
      (await import('#/features/stop-order/TemplateStudentOrderScreen')).TemplateStudentOrderScreen,
    read: recordIn<TripTemplateRecord>,
    without: '/supervisor/buses',
  }),
]
