import type {Call} from '../../service/Call'
import type {School} from '../../service/School'
import {keepAudiences} from '../announcements/postAudience'
import {notify} from '../messages/notify'
import {tellClasses} from './classes'

/** A school has one current year, and one current term of it where the year has terms. */
export function makeCurrent(school: School, academic_year_id: string, term_id?: string) {
  const {AcademicYear, Term} = school
  const before = school.currentYear
  for (const term of Term.all) Term.change(term, {is_current: term.id === term_id})
  for (const year of AcademicYear.all) AcademicYear.change(year, {is_current: year.id === academic_year_id})
  if (before?.id === academic_year_id) return
  if (before) keepAudiences(school, before.id)
  tellClasses(school, academic_year_id)
}

/** The notice lets the staff's open programs load the new term. */
export function tellOfTerm({school, user}: Call) {
  const {name} = school.presentYear
  const staff = school.User.all.filter(
    ({id, role}) => role !== 'PARENT' && role !== 'STUDENT' && id !== user.id,
  )
  notify(school, staff, {
    title: {ar: 'تغيّر الفصل الدراسي الحالي', en: 'The current term has changed'},
    body: {ar: `العام الدراسي ${name}`, en: `Academic year ${name}`},
    category: 'SCHEDULE',
    event: 'term.activated',
    sender: user,
  })
}
