import {useToday} from '#/components/format/useNow'

/** The days that a form accepts: from before any school's records to some years from now. */
export function useSelectableDays() {
  const thisYear = Number(useToday().slice(0, 4))
  return {from: '2020-01-01', to: `${thisYear + 5}-12-31`}
}
