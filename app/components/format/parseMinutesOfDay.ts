/** Reads `8:30` as well as `08:30:00`; undefined for any other text. */
export function parseMinutesOfDay(time: string): number | undefined {
  const [, hour, minute] = /^(\d{1,2}):(\d{1,2})/.exec(time) ?? []
  return hour && minute ? Number(hour) * 60 + Number(minute) : undefined
}
