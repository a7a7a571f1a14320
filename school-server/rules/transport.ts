import type {Rules} from '../Rules'

export const rules: Rules = {
  queries: {
    busTripActive(call, {bus_id}) {
      call.requirePermission('BUS_VIEW', 'BUS_TRIP_OPERATE')
      return call.school.BusTrip.where({bus_id, status: 'ACTIVE'})[0] ?? null
    },
  },
}
