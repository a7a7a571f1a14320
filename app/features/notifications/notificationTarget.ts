/*
 * Decides which page a tapped notification opens, from its category, its record and the role of
 * the signed-in person. People who are no staff are turned away first; then the category picks a
 * function from a table, and that function returns a page or undefined. Undefined from a finder
 * means that this person has no page for the record, and the list of all notifications takes its
 * place. The finders only read the subject and the session, so the same input gives the same page.
 */
import {
  currentUserRole,
  isCurrentUserTeacher,
  isSupervisorInContext,
  type SessionState,
} from '#/session/SessionState'
import type {Location, Pages} from '#/shell/router/Pages'

/** The record of which a notification tells. */
export interface NotificationSubject {
  readonly category?: string | null | undefined
  readonly studentUserId?: string | null | undefined
  readonly entityType?: string | null | undefined
  readonly entityId?: string | null | undefined
}

/** A page and its argument. */
export type NotificationTarget = {
  /**
   * Builds one member for each location and joins them to a union, so the compiler ties the
   * argument to its page: a ticketId cannot be given to a page that expects a studentUserId.
   */
  readonly [At in Location]: {readonly location: At; readonly extra?: Pages[At]}
}[Location]

/** The list of all notifications, which opens for those without a page of their own. */
export const notificationCentre = {location: '/supervisor/notifications'} as const

/** The page that a notification opens for the signed-in person; undefined for users who are no staff. */
export function notificationTargetFor(
  subject: NotificationSubject,
  session: SessionState,
): NotificationTarget | undefined {
  const role = currentUserRole(session)
  if (!role || role === 'parent' || role === 'admin' || role === 'student') return undefined
  const find = targets[subject.category ?? '']
  // Both an unknown category and a finder that returns undefined end at the centre, so a finder
  // need not name it.
  return find?.(subject, session) ?? notificationCentre
}

type FindTarget = (subject: NotificationSubject, session: SessionState) => NotificationTarget | undefined

const isDriver = (session: SessionState) => currentUserRole(session) === 'driver'

/**
 * Used by FEEDBACK for every staff role, and by MESSAGE where no ticket can be opened.
 */
const messages: FindTarget = (_, session) => ({
  location: isCurrentUserTeacher(session) ? '/teacher/messages' : '/supervisor/messages',
})

const targets: {readonly [category: string]: FindTarget | undefined} = {
  BEHAVIOR: ({studentUserId}) =>
    studentUserId ? {location: '/supervisor/student-behavior', extra: {studentUserId}} : undefined,

  HOME_POSITIVE: ({studentUserId}, {homePositivesEnabled}) =>
    studentUserId && homePositivesEnabled
      ? {location: '/supervisor/students/home-positives', extra: {studentUserId}}
      : undefined,

  // Without a student the spread adds nothing, so the "extra" key is absent and the history opens
  // without an argument.
  ATTENDANCE: ({studentUserId}) => ({
    location: '/supervisor/attendance/history',
    ...(studentUserId && {extra: {studentUserId}}),
  }),

  REPORT_CARD: () => ({location: '/supervisor/report-cards'}),

  EXCUSE: () => ({location: '/supervisor/excuses'}),

  SCHEDULE: () => ({location: '/supervisor/timetable'}),

  FEEDBACK: messages,

  GALLERY: () => ({location: '/supervisor/galleries'}),

  MESSAGE(subject, session) {
    const {entityType, entityId} = subject
    // Must come before the fallback to the message list, or drivers would be led to the
    // supervisors' messages.
    if (isDriver(session)) return undefined
    if (entityType !== 'ticket' || !entityId) return messages(subject, session)
    return {
      location: isCurrentUserTeacher(session) ? '/teacher/messages/ticket' : '/supervisor/messages/ticket',
      extra: {ticketId: entityId},
    }
  },

  ACCOUNT: () => ({location: '/profile'}),

  ANNOUNCEMENT({entityType, entityId}, session) {
    const list = {
      location: isCurrentUserTeacher(session) ? '/teacher/announcements' : '/supervisor/announcements',
    } as const
    // An approval leads supervisors to the one post if its id is known, otherwise to the list of
    // approvals. Teachers get their own announcements, and other staff the centre.
    if (entityType === 'announcement_approval') {
      if (isCurrentUserTeacher(session)) return list
      if (!isSupervisorInContext(session)) return undefined
      return entityId
        ? {location: '/supervisor/notifications/approvals/review', extra: {notificationId: entityId}}
        : {location: '/supervisor/notifications/approvals'}
    }
    if (entityType === 'school_notification') return undefined
    // The detail page needs an id, so an announcement without one opens the list, as does any
    // other entity type that gets this far.
    if (entityType !== 'announcement' || !entityId) return list
    return {
      location: isCurrentUserTeacher(session)
        ? '/teacher/notifications/detail'
        : '/supervisor/notifications/detail',
      extra: {notificationId: entityId},
    }
  },

  BUS({entityType, entityId}, session) {
    // For these two the requests page opens without an argument, so the entityId is not used.
    const reviewsPlaces = isSupervisorInContext(session) || isDriver(session)
    if (entityType === 'student_profile' && reviewsPlaces) {
      return {location: '/supervisor/location-review-requests'}
    }
    return {location: '/supervisor/transport-trip', ...(entityId && {extra: {tripId: entityId}})}
  },

  FEES: (_, session) =>
    isSupervisorInContext(session)
      ? {
          location: '/supervisor/tuition-plans',
          extra: {academicYearId: session.currentAcademicYearId ?? '', academicYearName: ''},
        }
      : undefined,

  // Enrolment has a page only for update requests and only for supervisors; the centre serves the
  // rest.
  ENROLLMENT: ({entityType}, session) =>
    entityType === 'student_update_request' && isSupervisorInContext(session)
      ? {location: '/supervisor/student-update-requests'}
      : undefined,
}
