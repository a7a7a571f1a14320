import type {TuitionTemplateFields} from '#/school/finance/fragments.generated'

/** A fee that the school asks for: of a grade, a subject, the bus, or of its own making. */
export type TuitionTemplateInfo = TuitionTemplateFields

type FeeKind = 'bus' | 'subject' | 'grade' | 'general'

interface Fee {
  readonly is_bus: boolean
  readonly subject: object | null
  readonly grade_id: string | null
}

/** Whether the fee is one of the year; without one, of the present year. */
export const isFeeOfYear = ({academic_year}: Pick<TuitionTemplateInfo, 'academic_year'>, yearId?: string) =>
  yearId ? academic_year.id === yearId : academic_year.is_current

/** The fees of a year; those of other years only until it has any. */
export function feesForYear(feeTypes: readonly TuitionTemplateInfo[], yearId?: string) {
  const own = feeTypes.filter(fee => isFeeOfYear(fee, yearId))
  return own.length > 0 ? own : feeTypes
}

export function feeKindOf({is_bus, subject, grade_id}: Fee): FeeKind {
  if (is_bus) return 'bus'
  if (subject) return 'subject'
  return grade_id ? 'grade' : 'general'
}
