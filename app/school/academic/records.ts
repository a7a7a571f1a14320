import type {
  AcademicYearFields,
  GradeFields,
  SectionFields,
  TermFields,
} from '#/school/academic/fragments.generated'
import type {AcademicYearRolloverPreview} from '#/school/academic/operations.generated'

/** The server's records, under the names by which the screens know them. */
export type AcademicYearInfo = AcademicYearFields
export type TermInfo = TermFields
export type GradeOption = GradeFields
export type SectionOption = SectionFields
export type RolloverPreview = AcademicYearRolloverPreview

/** A picker's answer; "all" has an empty id. */
export type GradeChoice = Pick<GradeOption, 'id' | 'name'>
export type SectionChoice = GradeChoice & Partial<Pick<SectionOption, 'grade' | 'capacity' | 'student_count'>>
