import {useSyncExternalStore} from 'react'
import {formatIsoDate} from '#/components/format/dates'

const step = 10_000
const redraws = new Set<() => void>()
let timer: ReturnType<typeof setInterval> | undefined

/** All views share one timer: what its step changes is drawn at once, and not view by view. */
function everyStep(redraw: () => void): () => void {
  redraws.add(redraw)
  timer ??= setInterval(() => {
    for (const redraw of redraws) redraw()
  }, step)
  return () => {
    redraws.delete(redraw)
    if (redraws.size > 0) return
    clearInterval(timer)
    timer = undefined
  }
}

const readNow = (): number => Math.floor(Date.now() / step) * step

/** The time, ten seconds sharp; the view redraws each time. For rows, of which there are many, `useAsOfNow` is better. */
export const useNow = (): number => useSyncExternalStore(everyStep, readNow, readNow)

/** What follows from the time: the view redraws only when that has changed. */
export function useAsOfNow<Value extends string | boolean>(read: (now: number) => Value): Value {
  const readValue = () => read(readNow())
  return useSyncExternalStore(everyStep, readValue, readValue)
}

const readDay = (): string => formatIsoDate(new Date())

/** Today as an ISO text; the view redraws when the next day begins. */
export const useToday = (): string => useSyncExternalStore(everyStep, readDay, readDay)
