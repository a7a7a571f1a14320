import {HttpError} from './http'

const second = 1000
const day = 24 * 60 * 60 * second

/** The service's own time. It follows the machine's and can be moved ahead, so that things fall due or expire. */
export class Clock {
  private ahead = 0
  private stoppedAt: Date | undefined
  private readonly calendars = new Map<string, Intl.DateTimeFormat>()

  now = () => this.stoppedAt ?? new Date(Date.now() + this.ahead)

  instant = () => this.now().toISOString()

  inSeconds = (seconds: number) => new Date(this.now().getTime() + seconds * second).toISOString()

  /** Gives the same time to all records that are added before `goOn`. */
  stop() {
    this.stoppedAt = this.now()
  }

  goOn() {
    this.stoppedAt = undefined
  }

  moveAhead(seconds: number) {
    const ahead = this.ahead + seconds * second
    // An invalid time would break every later request.
    if (Number.isNaN(new Date(Date.now() + ahead).getTime())) throw new HttpError(400, 'Say how many seconds')
    this.ahead = ahead
  }

  /** The calendar day in a time zone, as `YYYY-MM-DD`. */
  today = (timeZone: string) => this.dayOf(this.now(), timeZone)

  dayOf(instant: Date, timeZone: string) {
    const calendar = this.calendars.get(timeZone) ?? new Intl.DateTimeFormat('en-CA', {timeZone})
    this.calendars.set(timeZone, calendar)
    return calendar.format(instant)
  }
}

/** The instant at which the clocks of a time zone show a time, such as `06:45:00`, on a date. */
export function instantOf(date: string, time: string, timeZone: string): string {
  const wanted = Date.parse(`${date}T${time}Z`)
  const shown = new Date(wanted).toLocaleString('sv', {timeZone}).replace(' ', 'T')
  return new Date(2 * wanted - Date.parse(`${shown}Z`)).toISOString()
}

/** Calendar arithmetic on `YYYY-MM-DD` texts: no hours, hence no time zone. */
export const addDays = (date: string, days: number) =>
  new Date(Date.parse(date) + days * day).toISOString().slice(0, 10)

export const daysBetween = (from: string, to: string) => (Date.parse(to) - Date.parse(from)) / day

/** 0 is Sunday. */
export const weekdayOf = (date: string) => new Date(date).getUTCDay()

export const secondsBetween = (from: string, to: string) => (Date.parse(to) - Date.parse(from)) / second

export const later = (instant: string, seconds: number) =>
  new Date(Date.parse(instant) + seconds * second).toISOString()
