import {useSyncExternalStore} from 'react'
import {schoolToday} from '#/components/format/dates'
import {SessionCubit} from '#/session/SessionCubit'
import {schoolNow} from '#/session/schoolNow'
import {service} from '#/shell/service'

const step = 10_000
const redraws = new Set<() => void>()
let timer: ReturnType<typeof setInterval> | undefined

/** All views share one timer: its changes are drawn at once, and not view by view. */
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

const readNow = (): number => Math.floor(schoolNow() / step) * step

/** The time, ten seconds sharp; the view redraws each time. For rows, of which there are many, `useAsOfNow` is better. */
export const useNow = (): number => useSyncExternalStore(everyStep, readNow, readNow)

/** A value that is worked out from the time: the view redraws only when that has changed. */
export function useAsOfNow<Value extends string | boolean>(read: (now: number) => Value): Value {
  const readValue = () => read(readNow())
  return useSyncExternalStore(everyStep, readValue, readValue)
}

/** The first day may begin before the school's time zone is known. */
function everyDay(redraw: () => void): () => void {
  const stops = [everyStep(redraw), service(SessionCubit).listen(redraw)]
  return () => {
    for (const stop of stops) stop()
  }
}

/** The school's day as an ISO text; the view redraws when the next one begins. */
export const useToday = (): string => useSyncExternalStore(everyDay, schoolToday, schoolToday)

/**
 * Changes whenever today's records have to be loaded: when the next day begins, and minute by minute while the school
 * still `answered` for the day before, since its clock may be slower than this device's.
 */
export function useTurnOfDay(answered: string | undefined): string {
  const today = useToday()
  return useAsOfNow(now => (answered && answered < today ? String(Math.floor(now / 60_000)) : today))
}
