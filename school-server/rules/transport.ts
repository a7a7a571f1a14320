import type {Rules} from '../Rules'

export const rules: Rules = {
  queries: {
    busTripActive(call, {bus_id}) {
      call.requirePermission('BUS_VIEW', 'BUS_TRIP_OPERATE')
      return call.school.BusTrip.where({bus_id, status: 'ACTIVE'})[0] ?? null
    },
  },

  controls: {
    /** Sends an event to everybody who watches a bus: `{bus_id: 'bus-1', event: {type: 'BUS_TRIP_ENDED', ...}}`. */
    sendBusEvent: ({streams}, {bus_id, event}: {bus_id: string; event: {type: string}}) =>
      streams.send(`bus ${bus_id}`, event),
  },

  sample({full, busesOnly}) {
    for (const [school, count] of [
      [full, 4],
      [busesOnly, 3],
    ] as const) {
      for (let number = 1; number <= count; number++) {
        school.Bus.add({
          name: `حافلة ${number}`,
          plate_number: `${412_300 + number}`,
          capacity: 30,
          is_active: true,
        })
      }
    }
  },
}
