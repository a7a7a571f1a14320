import {useSyncExternalStore} from 'react'
import {formatIsoDate} from '#/components/format/dates'

const step = 10_000

function everyStep(redraw: () => void): () => void {
  const timer = setInterval(redraw, step)
  return () => clearInterval(timer)
}

const read = (): number => Math.floor(Date.now() / step) * step

/** The time, ten seconds sharp; the view redraws as it passes, so that "Just now" does not stay for ever. */
export const useNow = (): number => useSyncExternalStore(everyStep, read, read)

const readDay = (): string => formatIsoDate(new Date())

/** Today as an ISO text; the view redraws when the next day begins. */
export const useToday = (): string => useSyncExternalStore(everyStep, readDay, readDay)
