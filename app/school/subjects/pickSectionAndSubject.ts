import type {SectionChoice} from '#/school/academic/records'
import {showSectionPickerSheet} from '#/school/academic/showSectionPickerSheet'
import {showSubjectPickerSheet} from '#/school/subjects/showSubjectPickerSheet'
import {showSubjectChoice, teacherSubjectsForSection} from '#/school/subjects/teacherSubjects'
import {SessionCubit} from '#/session/SessionCubit'
import {currentUserRole} from '#/session/SessionState'
import {service} from '#/shell/service'
import type {PageScope} from '#/state/useHolder'

interface SectionAndSubject {
  readonly section: SectionChoice
  readonly subject: {readonly id: string; readonly name: string}
}

/**
 * Lets the user pick a section and one of its subjects; undefined when a sheet is left. Teachers are offered their own,
 * and are not asked for the subject where they have only one.
 */
export async function pickSectionAndSubject(page: PageScope): Promise<SectionAndSubject | undefined> {
  const section = await showSectionPickerSheet(page)
  if (!section) return undefined
  const subject = await chooseSectionSubject(page, section)
  return subject && {section, subject}
}

function chooseSectionSubject(page: PageScope, {id, grade}: SectionChoice) {
  const session = service(SessionCubit).state
  if (currentUserRole(session) !== 'teacher') return showSubjectPickerSheet(page, {gradeId: grade?.id})
  const own = teacherSubjectsForSection(session.teacherAssignments, id)
  return own.length > 1 ? showSubjectChoice(page, own) : own[0]
}
