import type {SectionChoice} from '#/school/academic/records'
import {gradeSectionLabel} from '#/school/academic/sectionLabel'
import {showSectionPickerSheet} from '#/school/academic/showSectionPickerSheet'
import {pickSectionAndSubject} from '#/school/subjects/pickSectionAndSubject'
import {pickSubjectWithGrade} from '#/school/subjects/pickSubjectWithGrade'
import {SessionCubit} from '#/session/SessionCubit'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import type {PageScope} from '#/state/useHolder'

/* The questions before some tiles open their page. Somebody who leaves a sheet without choosing stays on the home. */

const session = () => service(SessionCubit).state
const router = () => service(Router)

export const openTuitionPlans = () =>
  router().push('/supervisor/tuition-plans', {academicYearId: session().currentAcademicYearId})

/** For a tile that only needs a section. */
const forSection = (open: (section: SectionChoice) => unknown) => async (page: PageScope) => {
  const section = await showSectionPickerSheet(page)
  if (section) await open(section)
}

export const openStudentsForSection = forSection(({id}) =>
  router().push('/supervisor/students', {sectionId: id}),
)
export const openSubjectsForSection = forSection(({grade}) =>
  router().push('/supervisor/subjects', {gradeId: grade?.id}),
)
export const openAttendanceHistoryForSection = forSection(({id}) =>
  router().push('/supervisor/attendance/history', {sectionId: id}),
)
export const openReportCardsForSection = forSection(section =>
  router().push('/supervisor/report-cards', {
    sectionId: section.id,
    sectionName: gradeSectionLabel(section),
  }),
)
export const openTimetable = forSection(({id, name, grade}) =>
  router().push('/supervisor/timetable', {
    sectionId: id,
    sectionName: gradeSectionLabel({name, grade}),
    termId: session().currentTermId,
    gradeId: grade?.id,
  }),
)

export const openTimetableOfTeacher = () =>
  router().push('/supervisor/timetable', {termId: session().currentTermId})

export async function openGradeEntry(page: PageScope): Promise<void> {
  const choice = await pickSectionAndSubject(page)
  if (!choice) return
  const {section, subject} = choice
  await router().push('/supervisor/grade-entry', {
    subjectId: subject.id,
    subjectName: subject.name,
    sectionId: section.id,
    sectionName: gradeSectionLabel(section),
  })
}

export async function openAssessments(page: PageScope): Promise<void> {
  const choice = await pickSectionAndSubject(page)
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
