/** The device's key for recordings that the school does not have yet. */
export const recordingsKey = (userId: string | undefined): string => `unsent_trip_recordings.${userId}`
