import type {Semester} from '#/api/types.generated'
import {termKindLabel} from '#/components/format/termLabels'
import type {CardPeriod, ReportCardInfo} from '#/features/report-cards/records'
import {wholeYear} from '#/school/academic/PeriodPicker'
import type {SessionState} from '#/session/SessionState'
import type {Texts} from '#/shell/texts/Texts'

/** The choice in a period picker as a period: a term's id, or the whole year; undefined while the school has none. */
export function cardPeriodOf(
  periodId: string | undefined,
  {currentAcademicYearId}: Pick<SessionState, 'currentAcademicYearId'>,
): CardPeriod | undefined {
  if (periodId !== wholeYear) return periodId ? {kind: 'TERM', term_id: periodId} : undefined
  return currentAcademicYearId ? {kind: 'YEAR', academic_year_id: currentAcademicYearId} : undefined
}

interface NamedPeriod {
  readonly kind: ReportCardInfo['kind']
  readonly term: {readonly semester: Semester} | null | undefined
}

export const cardPeriodLabel = ({kind, term}: NamedPeriod, texts: Texts): string =>
  kind === 'YEAR' ? texts.t('reportCard.period.year') : termKindLabel(term?.semester, texts)
