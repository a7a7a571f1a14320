import type {ChannelId} from '#/platform/notifications/channels'

/** The events on a bus that have sounds of their own. */
export const busEventChannels: {readonly [event: string]: ChannelId | undefined} = {
  'bus.trip_started': 'bus_trip_started',
  'bus.trip_started_return': 'bus_trip_started',
  'bus.near_home': 'bus_near',
  'bus.manual_notify': 'bus_near',
  'bus.at_stop': 'bus_waiting_v2',
  'bus.student_boarded': 'bus_boarded',
  'bus.student_boarded_return': 'bus_boarded',
}
