import {SessionCubit} from '#/session/SessionCubit'
import {schoolNow} from '#/session/schoolNow'
import {service} from '#/shell/service'

const minute = 60_000

/** Both zones have kept summer time all year since 2022, and old phones do not know it. */
const allYear: {readonly [timeZone: string]: number} = {
  'Asia/Amman': 180 * minute,
  'Asia/Damascus': 180 * minute,
}

/** What the school's clocks show at a moment: a date whose hours and day are read as if they were the device's. */
export function onSchoolClock(time = schoolNow()): Date {
  const shown = new Date(time + offsetAt(time))
  const [year, month, day] = [shown.getUTCFullYear(), shown.getUTCMonth(), shown.getUTCDate()]
  return new Date(year, month, day, shown.getUTCHours(), shown.getUTCMinutes(), shown.getUTCSeconds())
}

/** The moment at which the school's clocks show this: the way back from `onSchoolClock`. */
export function fromSchoolClock(shown: Date): Date {
  const [year, month, day] = [shown.getFullYear(), shown.getMonth(), shown.getDate()]
  const time = Date.UTC(year, month, day, shown.getHours(), shown.getMinutes())
  return new Date(time - offsetAt(time - offsetAt(time)))
}

/** How far the school's clocks are ahead of UTC. Until its time zone is known, it is taken for the device's. */
function offsetAt(time: number): number {
  const {timeZone} = service(SessionCubit).state
  const known = timeZone ? (allYear[timeZone] ?? askSystem(timeZone, time)) : undefined
  return known ?? -new Date(time).getTimezoneOffset() * minute
}

const formats = new Map<string, Intl.DateTimeFormat | undefined>()
const answers = new Map<string, number>()

/** Kept by the half hour: phones take long to answer, lists ask for each row, and no clock changes in between. */
function askSystem(timeZone: string, time: number): number | undefined {
  const start = time - (time % (30 * minute))
  const key = `${timeZone} ${start}`
  if (!answers.has(key)) {
    const format = formatFor(timeZone)
    if (!format) return undefined
    answers.set(key, readFormatted(format.format(start)) - start)
  }
  return answers.get(key)
}

function formatFor(timeZone: string): Intl.DateTimeFormat | undefined {
  if (!formats.has(timeZone)) {
    const numeric = 'numeric'
    const parts = {year: numeric, month: numeric, day: numeric, hour: numeric, minute: numeric} as const
    let format: Intl.DateTimeFormat | undefined
    try {
      format = new Intl.DateTimeFormat('en-US', {...parts, timeZone})
    } catch {
      // The system does not know this time zone.
    }
    formats.set(timeZone, format)
  }
  return formats.get(timeZone)
}

/** Reads "3/28/2026, 9:05 PM". Some phones write "21:05", whatever they are asked for. */
function readFormatted(text: string): number {
  const [month, day, year, hour, minutes] = text.match(/\d+/g)!.map(Number) as [
    number,
    number,
    number,
    number,
    number,
  ]
  const half = /[ap](?=m)/i.exec(text)?.[0].toLowerCase()
  return Date.UTC(year, month - 1, day, half ? (hour % 12) + (half === 'p' ? 12 : 0) : hour % 24, minutes)
}
