import {useDeferredValue} from 'react'
import {gradeSectionLabel} from '#/school/academic/sectionLabel'
import {useSections} from '#/school/academic/useSections'
import {isCurrentUserTeacher} from '#/session/SessionState'
import {useSession} from '#/session/useSession'

/**
 * The names of the year's sections with their grades, by id: for records that know only the section. Sections that are
 * not loaded, or cannot be, are missing.
 */
export function useSectionLabels(isWanted = true): ReadonlyMap<string, string> {
  const session = useSession()
  const isTeacher = isCurrentUserTeacher(session)
  const {sections} = useSections(undefined, isWanted && !isTeacher)
  const known = isTeacher ? session.teacherAssignments.map(({section}) => section) : sections
  const labels = new Map(known.map(section => [section.id, gradeSectionLabel(section)]))
  // The names may come when hundreds of rows are on the page: taps must not wait while these are drawn again.
  return useDeferredValue(labels)
}
