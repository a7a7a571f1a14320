import {useSyncExternalStore} from 'react'
import {formatIsoDate} from '#/components/format/dates'

const step = 10_000

function everyStep(redraw: () => void): () => void {
  const timer = setInterval(redraw, step)
  return () => clearInterval(timer)
}

const readNow = (): number => Math.floor(Date.now() / step) * step

/** The time, ten seconds sharp; the view redraws as it passes, so that "Just now" does not stay for ever. */
export const useNow = (): number => useSyncExternalStore(everyStep, readNow, readNow)

/** What follows from the time: the view redraws only when that has changed. For rows, of which there are many. */
export function useAsOfNow<Value extends string | boolean>(read: (now: number) => Value): Value {
  const readValue = () => read(readNow())
  return useSyncExternalStore(everyStep, readValue, readValue)
}

const readDay = (): string => formatIsoDate(new Date())

/** Today as an ISO text; the view redraws when the next day begins. */
export const useToday = (): string => useSyncExternalStore(everyStep, readDay, readDay)
