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
const router = () => service(Router)

export const openTuitionPlans = () =>
  router().push('/supervisor/tuition-plans', {academicYearId: session().currentAcademicYearId})

/** For a tile that needs to know the section, and nothing else. */
const ofSection = (open: (section: SectionChoice) => unknown) => async (page: PageScope) => {
  const section = await showSectionPickerSheet(page)
  if (section) await open(section)
}

export const openStudentsOfSection = ofSection(({id}) =>
  router().push('/supervisor/students', {sectionId: id}),
)
export const openSubjectsOfSection = ofSection(({grade}) =>
  router().push('/supervisor/subjects', {gradeId: grade?.id}),
)
export const openAttendanceHistory = ofSection(({id}) =>
  router().push('/supervisor/attendance/history', {sectionId: id}),
)
export const openReportCardsOfSection = ofSection(({id, name}) =>
  router().push('/supervisor/report-cards', {sectionId: id, sectionName: name}),
)
export const openTimetable = ofSection(({id, name, grade}) =>
  router().push('/supervisor/timetable', {
    sectionId: id,
    sectionName: grade?.name ? `${grade.name} - ${name}` : name,
    termId: session().currentTermId,
    gradeId: grade?.id,
  }),
)

export const openTimetableOfTeacher = () =>
  router().push('/supervisor/timetable', {termId: session().currentTermId})

const enterGrades = (section: Named, subject: Named) =>
  router().push('/supervisor/grade-entry', {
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
  await router().push('/supervisor/assessments', {
    subjectId: choice.subject.id,
    termId: session().currentTermId,
  })
}

export async function openSubjectBooks(page: PageScope): Promise<void> {
  const choice = await pickSubjectWithGrade(page, {assignments: session().teacherAssignments})
  if (choice) await router().push('/supervisor/subjects/books', choice.subject)
}
