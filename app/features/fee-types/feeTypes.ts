import type {TuitionTemplateFields} from '#/school/finance/fragments.generated'

/** A fee that the school asks for: of a grade, a subject, the bus, or of its own making. */
export type TuitionTemplateInfo = TuitionTemplateFields

type FeeKind = 'bus' | 'subject' | 'grade' | 'general'

interface Fee {
  readonly is_bus: boolean
  readonly subject: object | null
  readonly grade_id: string | null
}

export function feeKindOf({is_bus, subject, grade_id}: Fee): FeeKind {
  if (is_bus) return 'bus'
  if (subject) return 'subject'
  return grade_id ? 'grade' : 'general'
}
