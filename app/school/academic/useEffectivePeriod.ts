import {useState} from 'react'
import {effectivePeriodDateRange, type PeriodKind, type PeriodRange} from '#/school/academic/periodDateRange'
import {useLoadOfYear} from '#/session/useLoadOfYear'

interface EffectivePeriod {
  readonly kind: PeriodKind
  readonly range: PeriodRange | undefined
}

/**
 * The present term, or the year between two terms, until the user chooses one of both. Undefined until its days are
 * known.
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
  const period = answer && answer.to === choice ? answer.period : undefined
  return {period, kind: period?.kind ?? choice ?? 'term', isChosen: choice !== undefined, choose: setChoice}
}
