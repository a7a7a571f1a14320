/** So far is this device's clock ahead of the school's. */
let ahead = 0
let isKnown = false

/** Whether the school has answered since the program began; until then this device's clock may be wrong. */
export const isSchoolClockKnown = (): boolean => isKnown

/** In milliseconds: so much may be the answer's way, and its rounding. */
const tolerance = 10_000

/** Each answer tells by its `Date` when it was written; one that was long on its way tells nothing. */
export function setSchoolClock(date: string | null | undefined, asked: number): void {
  const written = Date.parse(date ?? '')
  const now = Date.now()
  if (written && now - asked < tolerance / 2) ahead = Math.abs(now - written) < tolerance ? 0 : now - written
  isKnown = true
}

/** The time by the school's clock, however this device's was set. */
export const schoolNow = (): number => Date.now() - ahead

/** When a position was found, by the school's clock: some devices take its time from the satellites, others from their own. */
export function timeOfPosition(time: Date): Date {
  const isOwn = Math.abs(time.getTime() - Date.now()) < Math.abs(time.getTime() - schoolNow())
  return isOwn ? new Date(time.getTime() - ahead) : time
}
