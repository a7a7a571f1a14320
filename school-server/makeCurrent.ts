import type {School} from './School'
import type {Term} from './schema.generated'

/** A school has one current term, and the current year is that term's. */
export function makeCurrent(school: School, term: Term) {
  for (const other of school.Term.all) school.Term.change(other, {is_current: other.id === term.id})
  for (const year of school.AcademicYear.all) {
    school.AcademicYear.change(year, {is_current: year.id === term.academic_year_id})
  }
}
