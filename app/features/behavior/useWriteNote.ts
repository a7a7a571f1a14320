import type {OfStudent} from '#/school/students/records'
import {canCreateAnnouncement} from '#/session/permissions'
import {isCurrentUserTeacher} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'

/**
 * Opens the page on which a note about a student is written, which parents read as an announcement. Undefined for users
 * who may send none.
 */
export function useWriteNote(
  type: 'BEHAVIOR' | 'NOTES_SKILLS',
  student: OfStudent,
): (() => void) | undefined {
  const session = useSession()
  if (!canCreateAnnouncement(session)) return undefined
  const home = isCurrentUserTeacher(session) ? 'teacher' : 'supervisor'
  return () => void service(Router).push(`/${home}/notifications/create`, {type, ...student})
}
