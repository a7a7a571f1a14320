import type {NotificationTargetScope} from '#/api/types.generated'
import {canViewTransport} from '#/session/permissions'
import {isCurrentUserTeacher, type SessionState} from '#/session/SessionState'

export type TargetScope = NotificationTargetScope

/** A person or a group to whom an announcement goes. */
export interface TargetChoice {
  readonly id: string
  /** Empty where only the id is known. */
  readonly label: string
}

const allScopes = ['STUDENT', 'ALL', 'GRADE', 'SECTION', 'SUBJECT', 'TRIP'] as const

const scopesOfType: {readonly [type: string]: readonly TargetScope[] | undefined} = {
  ASSESSMENT: ['SUBJECT', 'SECTION', 'STUDENT'],
  LESSON_SUMMARY: ['SUBJECT', 'SECTION', 'STUDENT'],
  WARNING: ['STUDENT'],
  BEHAVIOR: ['STUDENT'],
  NOTES_SKILLS: ['STUDENT'],
  POINTS_CHALLENGE: ['ALL', 'GRADE', 'SECTION', 'STUDENT', 'SUBJECT'],
}

export const typeNeedsSubject = (type: string): boolean => type === 'ASSESSMENT' || type === 'LESSON_SUMMARY'

/** Whether announcements of this type are always about single students. */
export const isStudentOnlyPostType = (type: string): boolean => scopesOfType[type]?.length === 1

/** The scopes in which this person may write such an announcement. */
export function baseTargetScopes(type: string, session: SessionState): readonly TargetScope[] {
  const isTeacher = isCurrentUserTeacher(session)
  const mayUse = {
    STUDENT: true,
    ALL: !isTeacher,
    GRADE: !isTeacher,
    SECTION: true,
    SUBJECT: session.schoolManagementEnabled,
    TRIP: !isTeacher && canViewTransport(session),
  }
  return allScopes.filter(scope => mayUse[scope] && (scopesOfType[type]?.includes(scope) ?? true))
}

/** The scopes that fit an announcement with a subject, or one without. */
export const allowedTargetScopes = (
  type: string,
  hasSubject: boolean,
  session: SessionState,
): readonly TargetScope[] =>
  baseTargetScopes(type, session).filter(scope =>
    hasSubject ? ['SUBJECT', 'SECTION', 'STUDENT'].includes(scope) : scope !== 'SUBJECT',
  )

/** A single target is sent as an id, several as a list. */
export function splitTargetIds(targets: readonly TargetChoice[]): {
  readonly id?: string | undefined
  readonly ids?: readonly string[] | undefined
} {
  const ids = targets.map(({id}) => id)
  return ids.length > 1 ? {ids} : {id: ids[0]}
}
