import {useState} from 'react'
import {effectivePeriodDateRange, type PeriodKind, type PeriodRange} from '#/school/academic/periodDateRange'
import {useLoadOfYear} from '#/session/useLoadOfYear'
import {useSession} from '#/session/useSession'
import {useHasWaited} from '#/state/useHasWaited'

interface EffectivePeriod {
  readonly kind: PeriodKind
  readonly range: PeriodRange | undefined
}

/** Without days, the server chooses them. */
const unknown: {readonly [kind in PeriodKind]: EffectivePeriod} = {
  term: {kind: 'term', range: undefined},
  year: {kind: 'year', range: undefined},
}

/**
 * The present term, or the year between two terms, until the user chooses one of both. Undefined until its days are
 * known, or cannot be had soon.
 */
export function useEffectivePeriod() {
  const [choice, setChoice] = useState<PeriodKind>()
  const [answer, setAnswer] = useState<{
    readonly to: PeriodKind | undefined
    readonly period: EffectivePeriod
  }>()
  useLoadOfYear(async () => {
    const period = await effectivePeriodDateRange(choice ?? 'term', {keepTerm: choice !== undefined})
    setAnswer({to: choice, period})
  }, [choice])
  // The answer to an earlier choice may come last.
  const known = answer && answer.to === choice ? answer.period : undefined
  const {academicContextLoaded, scopeError} = useSession()
  const hasWaited = useHasWaited(known === undefined, 5)
  const period =
    known ?? (hasWaited || (scopeError && !academicContextLoaded) ? unknown[choice ?? 'term'] : undefined)
  return {period, kind: period?.kind ?? choice ?? 'term', isChosen: choice !== undefined, choose: setChoice}
}
