/** How far this device's clock is ahead of the school's, in milliseconds. */
let ahead = 0
let isKnown = false

/** Whether the school has answered since the program began; until then this device's clock may be wrong. */
export const isSchoolClockKnown = (): boolean => isKnown

/** In milliseconds: a smaller difference may come from the answer's way, and from rounding. */
const tolerance = 10_000

/** Sets the school's clock by the `Date` of an answer. An answer that was long on its way is not used. */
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
