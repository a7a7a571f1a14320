import {schoolToday} from '#/components/format/dates'
import {AcademicCalendarCubit} from '#/school/academic/AcademicCalendarCubit'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'

export type PeriodKind = 'term' | 'year'

/** The first and the last day, as ISO texts. */
export interface PeriodRange {
  readonly from: string
  readonly to: string
}

/** The days of the school's present term or year; without a term, the year's. Undefined when neither is known. */
export async function periodDateRange(kind: PeriodKind): Promise<PeriodRange | undefined> {
  const {currentAcademicYearId: yearId, currentTermId} = service(SessionCubit).state
  const calendar = service(AcademicCalendarCubit)
  if (kind === 'term' && currentTermId) await calendar.ensureTermsLoaded(yearId)
  const term = kind === 'term' && calendar.termsForYear(yearId).find(({id}) => id === currentTermId)
  if (!term) await calendar.ensureYearsLoaded()
  const period = term || calendar.state.years.find(({id}) => id === yearId)
  return period && {from: period.start_date.slice(0, 10), to: period.end_date.slice(0, 10)}
}

/** Between two terms the year takes the term's place, unless the user has asked for the term. */
export async function effectivePeriodDateRange(
  kind: PeriodKind,
  {keepTerm = false} = {},
): Promise<{readonly kind: PeriodKind; readonly range: PeriodRange | undefined}> {
  const range = await periodDateRange(kind)
  if (kind === 'year' || keepTerm || isTodayWithinRange(range)) return {kind, range}
  return {kind: 'year', range: await periodDateRange('year')}
}

/** Also true when the range is not known. */
function isTodayWithinRange(range: PeriodRange | undefined): boolean {
  const today = schoolToday()
  return !range || (range.from <= today && today <= range.to)
}
