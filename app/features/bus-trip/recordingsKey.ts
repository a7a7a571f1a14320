/** Where a driver's phone keeps what the school does not have yet. */
export const recordingsKey = (userId: string | undefined): string => `unsent_trip_recordings.${userId}`
