import type {TripTemplateRecord} from '#/school/transport/records'
import {route} from '#/shell/router/Route'
import {type Ids, recordIn} from '#/shell/router/readExtra'
import {service} from '#/shell/service'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/template-order': TripTemplateRecord
  }
}

async function findTemplate({id, bus_id}: Ids) {
  const {BusRepository} = await import('#/school/transport/BusRepository')
  const templates = await service(BusRepository).listTripTemplates(bus_id!)
  return templates.find(template => template.id === id) ?? null
}

export const routes = [
  route({
    path: '/supervisor/template-order',
    screen: async () =>
      (await import('#/features/stop-order/TemplateStudentOrderScreen')).TemplateStudentOrderScreen,
    read: recordIn<TripTemplateRecord>,
    without: '/supervisor/buses',
    again: findTemplate,
  }),
]
