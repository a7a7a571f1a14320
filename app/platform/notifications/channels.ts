export interface NotificationChannel {
  readonly id: string
  /** In both languages: a phone's settings show it, whatever the program speaks. */
  readonly name: string
  /** The name of a file in assets/sounds; the phone's usual sound without it. */
  readonly sound?: string
  /** Rings like an alarm clock, also when the phone is set to be quiet. */
  readonly isAlarm?: boolean
}

/** Kinds of notifications. Users choose for each, in the settings of their phone, how it may disturb them. */
export const channels = [
  {id: 'bus_trip_started', name: 'بدء رحلة الباص / Trip started', sound: 'bus_trip_started'},
  {id: 'bus_near', name: 'الباص قريب / Bus is near', sound: 'bus_near'},
  {id: 'bus_waiting_v2', name: 'الباص ينتظر / Bus waiting', sound: 'bus_waiting', isAlarm: true},
  {id: 'bus_boarded', name: 'صعود الطالب / Student boarded', sound: 'bus_boarded'},
  {id: 'general', name: 'إشعارات / Notifications'},
] as const satisfies readonly NotificationChannel[]

export type ChannelId = (typeof channels)[number]['id']

/** Channels of earlier versions of the program. */
export const retiredChannels = ['bus_trip_control', 'bus_waiting']
