import {useState} from 'react'
import {useAsOfNow} from '#/components/format/useNow'
import {schoolNow} from '#/session/schoolNow'

/** In milliseconds: an older position says little about the bus. */
const freshness = 120_000

/** Whether no position has come from the bus for a while, by the school's clock: the driver's may be wrong. */
export function useIsSilent(time: string | null): boolean {
  const [last, setLast] = useState({time, heardAt: Date.parse(time ?? '')})
  if (last.time !== time) setLast({time, heardAt: schoolNow()})
  return useAsOfNow(now => !(now - last.heardAt <= freshness))
}
