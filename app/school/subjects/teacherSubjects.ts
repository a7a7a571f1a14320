import {showIconChoiceSheet} from '#/components/showIconChoiceSheet'
import {booksIcon} from '#/icons/booksIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {showTeachingOnItsWay} from '#/school/subjects/showTeachingOnItsWay'
import type {TeacherAssignmentItem} from '#/school/teacher-assignments/TeacherAssignmentsRepository'
import {translate} from '#/shell/texts/translate'
import type {PageScope} from '#/state/useHolder'

type Assignments = readonly TeacherAssignmentItem[]

interface Named {
  readonly id: string
  readonly name: string
}

/** Each item once, in the order in which they first come up. */
const distinct = <Item extends Named>(items: readonly Item[]): readonly Item[] =>
  items.filter(({id}, index) => items.findIndex(other => other.id === id) === index)

/** A teacher's subjects in a section. */
export const teacherSubjectsForSection = (assignments: Assignments, sectionId: string): readonly Named[] =>
  distinct(assignments.filter(({section_id}) => section_id === sectionId).map(({subject}) => subject))

/** The sections in which a teacher teaches a subject. */
export const teacherSectionsForSubject = (assignments: Assignments, subjectId: string) =>
  distinct(assignments.filter(({subject_id}) => subject_id === subjectId).map(({section}) => section))

export interface SubjectOfGrade {
  readonly gradeId: string
  readonly gradeName: string
  readonly subject: Named
}

/** Lets a teacher choose one of their own subjects, by its grade when they teach in more than one. */
export async function pickSubjectFromAssignments(
  page: PageScope,
  known: Assignments,
): Promise<SubjectOfGrade | undefined> {
  const assignments = known.length > 0 ? known : await showTeachingOnItsWay(page)
  if (!assignments) return undefined
  const grades = distinct(assignments.map(({section}) => section.grade))
  const grade =
    grades.length > 1
      ? await showIconChoiceSheet(page, {
          title: translate('Select grade'),
          icon: graduationCapIcon,
          options: grades,
        })
      : grades[0]
  if (!grade) return undefined
  const subjects = assignments
    .filter(({section}) => section.grade.id === grade.id)
    .map(({subject}) => subject)
  const subject = await showSubjectChoice(page, distinct(subjects))
  return subject && {gradeId: grade.id, gradeName: grade.name, subject}
}

export const showSubjectChoice = (page: PageScope, options: readonly Named[]) =>
  showIconChoiceSheet(page, {title: translate('Select a subject'), icon: booksIcon, options})
