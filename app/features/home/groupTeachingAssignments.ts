import type {TeacherAssignmentItem} from '#/school/teacher-assignments/TeacherAssignmentsRepository'

/** One subject of a teacher, with its sections. */
export interface TeachingSubject {
  readonly subjectName: string
  readonly groups: readonly TeachingGradeGroup[]
}

interface TeachingGradeGroup {
  readonly gradeName: string
  readonly sectionNames: readonly string[]
}

/** By subject and then by grade, in their first order; a grade's sections in their own. */
export function groupTeachingAssignments(
  assignments: readonly TeacherAssignmentItem[],
): readonly TeachingSubject[] {
  const subjects = new Map<string, Map<string, Set<string>>>()
  for (const {subject, section} of assignments) {
    const [subjectName, gradeName, sectionName] = [subject.name, section.grade.name, section.name].map(name =>
      name.trim(),
    ) as [string, string, string]
    if (!subjectName || !sectionName) continue
    const grades = subjects.get(subjectName) ?? new Map<string, Set<string>>()
    subjects.set(subjectName, grades)
    grades.set(gradeName, (grades.get(gradeName) ?? new Set()).add(sectionName))
  }
  return [...subjects].map(([subjectName, grades]) => ({
    subjectName,
    groups: [...grades].map(([gradeName, names]) => ({
      gradeName,
      sectionNames: [...names].sort(compareNumericAware),
    })),
  }))
}

/** Section 9 comes before section 10. */
function compareNumericAware(a: string, b: string): number {
  const isNumber = (text: string) => /^[+-]?\d+$/.test(text)
  if (isNumber(a) && isNumber(b)) return Number(a) - Number(b)
  return a < b ? -1 : a > b ? 1 : 0
}
