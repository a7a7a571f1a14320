import {addDays} from '../service/Clock'
import type {School} from '../service/School'
import type {AcademicYear, Term} from '../service/schema.generated'

/** Last year, this one and the next. Today is a month into the second term of this one. */
export function addYears(school: School) {
  const thisYearStarts = addDays(school.today, -150)
  addYear(school, addDays(thisYearStarts, -365))
  const year = addYear(school, thisYearStarts)
  addYear(school, addDays(thisYearStarts, 365))
  school.AcademicYear.change(year, {is_current: true})
  school.Term.change(termsOf(school, year)[1]!, {is_current: true})
}

export function addYear(school: School, start: string): AcademicYear {
  const firstCalendarYear = Number(start.slice(0, 4))
  const year = school.AcademicYear.add({
    name: `${firstCalendarYear}/${firstCalendarYear + 1}`,
    start_date: start,
    end_date: addDays(start, 270),
  })
  const term = {academic_year_id: year.id}
  school.Term.add({...term, semester: 'FIRST', start_date: start, end_date: addDays(start, 108)})
  school.Term.add({...term, semester: 'SECOND', start_date: addDays(start, 120), end_date: year.end_date})
  return year
}

export const termsOf = (school: School, year: AcademicYear): readonly Term[] =>
  school.Term.where({academic_year_id: year.id})
