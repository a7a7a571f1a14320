import {normalizeArabicSearchText} from '#/components/format/normalizeArabicSearchText'
import type {SubjectItem} from '#/school/subjects/SubjectItem'

export interface SubjectsOfGrade {
  /** Empty for subjects without a grade. */
  readonly gradeName: string
  readonly subjects: readonly SubjectItem[]
}

/** Whether the subject, or its grade, is called what was typed. */
function subjectMatchesQuery(query: string, {name, grade}: SubjectItem): boolean {
  const wanted = normalizeArabicSearchText(query)
  return [name, grade?.name ?? ''].some(text => normalizeArabicSearchText(text).includes(wanted))
}

/** What a search leaves of the subjects: the grades as they first come up, and in each the subjects by name. */
export function groupSubjectsByGrade(
  query: string,
  subjects: readonly SubjectItem[],
): readonly SubjectsOfGrade[] {
  const groups = new Map<string, SubjectItem[]>()
  for (const subject of subjects) {
    if (!subjectMatchesQuery(query, subject)) continue
    const gradeName = subject.grade?.name ?? ''
    const group = groups.get(gradeName)
    if (group) group.push(subject)
    else groups.set(gradeName, [subject])
  }
  return [...groups].map(([gradeName, group]) => ({
    gradeName,
    subjects: group.sort((one, other) => (one.name < other.name ? -1 : 1)),
  }))
}
