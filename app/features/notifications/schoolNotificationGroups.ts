import type {SchoolNotificationSetting} from '#/school/notifications/NotificationsRepository'

/** The events of a bus trip in the order in which they happen. */
const tripEvents = [
  'bus.trip_started',
  'bus.trip_started_return',
  'bus.near_home',
  'bus.manual_notify',
  'bus.at_stop',
  'bus.student_ready',
  'bus.student_not_coming',
  'bus.student_no_show',
  'bus.student_boarded',
  'bus.student_boarded_return',
  'bus.student_alighted',
  'bus.trip_arrived',
  'bus.trip_ended',
  'bus.overspeed',
  'bus.staff_assigned',
]

const placeInTrip = ({event_key}: SchoolNotificationSetting) => tripEvents.indexOf(event_key)

/** The settings by the first word of their event. */
export function schoolNotificationGroups(
  settings: readonly SchoolNotificationSetting[],
): readonly (readonly [group: string, settings: readonly SchoolNotificationSetting[]])[] {
  const groups = new Map<string, SchoolNotificationSetting[]>()
  for (const setting of settings) {
    const group = setting.event_key.split('.')[0]!
    groups.set(group, [...(groups.get(group) ?? []), setting])
  }
  groups.get('bus')?.sort((one, other) => placeInTrip(one) - placeInTrip(other))
  return [...groups]
}

/** Whether an event reaches the staff or the parents. One for an unknown audience is shown to both. */
export const reaches = (audience: 'STAFF' | 'PARENT', setting: SchoolNotificationSetting): boolean =>
  setting.audience !== (audience === 'STAFF' ? 'PARENT' : 'STAFF')
