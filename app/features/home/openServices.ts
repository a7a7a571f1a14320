import type {SectionChoice} from '#/features/academic/records'
import {showSectionPickerSheet} from '#/features/academic/showSectionPickerSheet'
import {pickSubjectWithGrade} from '#/features/subjects/pickSubjectWithGrade'
import {showSubjectPickerSheet} from '#/features/subjects/showSubjectPickerSheet'
import {showSubjectChoice, teacherSubjectsForSection} from '#/features/subjects/teacherSubjects'
import {SessionCubit} from '#/session/SessionCubit'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import type {PageScope} from '#/state/useHolder'

/*
 * What a tile asks for before it leads on. Whoever leaves a sheet without choosing stays where they are.
 */

interface Named {
  readonly id: string
  readonly name: string
}

const session = () => service(SessionCubit).state
const push = (path: string, extra: object) => service(Router).push(path, extra)

export const openTuitionPlans = () =>
  push('/supervisor/tuition-plans', {academicYearId: session().currentAcademicYearId})

/** For a tile that needs to know the section, and nothing else. */
const ofSection = (path: string, extraOf: (section: SectionChoice) => object) => async (page: PageScope) => {
  const section = await showSectionPickerSheet(page)
  if (section) await push(path, extraOf(section))
}

export const openStudentsOfSection = ofSection('/supervisor/students', ({id}) => ({sectionId: id}))
export const openSubjectsOfSection = ofSection('/supervisor/subjects', ({grade}) => ({gradeId: grade?.id}))
export const openAttendanceHistory = ofSection('/supervisor/attendance/history', ({id}) => ({sectionId: id}))
export const openReportCardsOfSection = ofSection('/supervisor/report-cards', ({id, name}) => ({
  sectionId: id,
  sectionName: name,
}))
export const openTimetable = ofSection('/supervisor/timetable', ({id, name, grade}) => ({
  sectionId: id,
  sectionName: grade?.name ? `${grade.name} - ${name}` : name,
  termId: session().currentTermId,
  gradeId: grade?.id,
}))

export const openTimetableOfTeacher = () => push('/supervisor/timetable', {termId: session().currentTermId})

const enterGrades = (section: Named, subject: Named) =>
  push('/supervisor/grade-entry', {
    subjectId: subject.id,
    subjectName: subject.name,
    sectionId: section.id,
    sectionName: section.name,
    termId: session().currentTermId,
  })

export async function openGradeEntry(page: PageScope): Promise<void> {
  const section = await showSectionPickerSheet(page)
  const subject = section && (await showSubjectPickerSheet(page, {gradeId: section.grade?.id}))
  if (subject) await enterGrades(section, subject)
}

/** A teacher with one subject in the section is not asked for it. */
async function pickTeacherSectionAndSubject(page: PageScope) {
  const section = await showSectionPickerSheet(page)
  if (!section) return undefined
  const subjects = teacherSubjectsForSection(session().teacherAssignments, section.id)
  const subject = subjects.length > 1 ? await showSubjectChoice(page, subjects) : subjects[0]
  return subject && {section, subject}
}

export async function openGradeEntryOfTeacher(page: PageScope): Promise<void> {
  const choice = await pickTeacherSectionAndSubject(page)
  if (choice) await enterGrades(choice.section, choice.subject)
}

export async function openAssessments(page: PageScope): Promise<void> {
  const choice = await pickTeacherSectionAndSubject(page)
  if (!choice) return
  await push('/supervisor/assessments', {subjectId: choice.subject.id, termId: session().currentTermId})
}

export async function openSubjectBooks(page: PageScope): Promise<void> {
  const choice = await pickSubjectWithGrade(page, {assignments: session().teacherAssignments})
  if (choice) await push('/supervisor/subjects/books', choice.subject)
}
