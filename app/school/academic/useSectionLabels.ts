import {useDeferredValue} from 'react'
import {gradeSectionLabel} from '#/school/academic/sectionLabel'
import {useSections} from '#/school/academic/useSections'
import {isCurrentUserTeacher} from '#/session/SessionState'
import {useSession} from '#/session/useSession'

/**
 * What the year's sections are called, with their grades, by their ids: for records that know only the section.
 * Those that cannot be had, or not yet, are missing.
 */
export function useSectionLabels(isWanted = true): ReadonlyMap<string, string> {
  const session = useSession()
  const isTeacher = isCurrentUserTeacher(session)
  const {sections} = useSections(undefined, isWanted && !isTeacher)
  const known = isTeacher ? session.teacherAssignments.map(({section}) => section) : sections
  const labels = new Map(known.map(section => [section.id, gradeSectionLabel(section)]))
  // They may come when hundreds of rows are on the page: nobody is held up while these are drawn again.
  return useDeferredValue(labels)
}
