import {normalizeArabicSearchText} from '#/components/format/normalizeArabicSearchText'
import type {SubjectItem} from '#/school/subjects/SubjectItem'

export interface SubjectsOfGrade {
  /** Empty for subjects without a grade. */
  readonly gradeName: string
  readonly subjects: readonly SubjectItem[]
}

/** Whether the typed text is in the name of the subject, or of its grade. */
function subjectMatchesQuery(query: string, {name, grade}: SubjectItem): boolean {
  const wanted = normalizeArabicSearchText(query)
  return [name, grade?.name ?? ''].some(text => normalizeArabicSearchText(text).includes(wanted))
}

/** The subjects that a search finds: the grades in their first order, and in each the subjects by name. */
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
