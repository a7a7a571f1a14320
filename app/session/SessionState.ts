import type {AcademicYearFields} from '#/school/academic/fragments.generated'
import type {SchoolFields} from '#/school/school-settings/fragments.generated'
import type {TeacherAssignmentFields} from '#/school/teacher-assignments/fragments.generated'
import {type AppRole, parseUserRole, type Refusal} from '#/session/AppRole'
import type {AuthFields, UserFields, UserMembershipFields} from '#/session/fragments.generated'

/** The signed-in person as a member of the school that is open. */
export type SessionUser = UserFields &
  Pick<AuthFields, 'email' | 'phone' | 'content_rules_accepted_at'> & {
    /** The person's id in all schools; `id` is that of the user in this school. */
    readonly account_id: string
  }

/** One school that the signed-in person works for; each has its own user id for them. */
export type Membership = UserMembershipFields

export type SignOutReason = Refusal | 'expired' | 'ACCOUNT_DEACTIVATED' | 'ACCOUNT_DELETED'

/** Who is signed in, what they may do, and how their school is set up. */
export interface SessionState {
  /** Undefined while nobody is signed in. */
  readonly user: SessionUser | undefined
  /** Why the session ended, or none began; removed once the sign-in page has said so. */
  readonly signOutReason: SignOutReason | undefined
  /** A change of school has begun, and until its end the server may act for either. */
  readonly isSchoolUncertain: boolean
  readonly memberships: readonly Membership[]
  /** Why the user's rights or the school's settings could not be loaded yet; the program tries again later. */
  readonly scopeError: unknown

  /** Also true for a school that has no year yet. */
  readonly academicContextLoaded: boolean
  readonly currentAcademicYearId: string | undefined
  /** Its first and last day. */
  readonly currentAcademicYear: Pick<AcademicYearFields, 'start_date' | 'end_date'> | undefined
  readonly currentTermId: string | undefined
  /** The signed-in teacher's own, of the current year. */
  readonly teacherAssignments: readonly TeacherAssignmentFields[]
  readonly teacherAssignmentsLoaded: boolean

  readonly permissions: readonly string[]
  readonly permissionsLoaded: boolean
  readonly isSchoolOwner: boolean

  readonly schoolContextLoaded: boolean
  readonly schoolType: string
  readonly schoolManagementEnabled: boolean
  readonly busFeatureEnabled: boolean
  readonly busNotifyMode: string
  readonly homePositivesEnabled: boolean
  readonly studentCardsEnabled: boolean
  readonly studentNumberAuto: boolean
  readonly announcementCommentsEnabled: boolean
  /** Parents may propose changes to their children's records. */
  readonly parentStudentEditEnabled: boolean
  readonly tuitionPerSubjectEnabled: boolean
  readonly saveToGalleryEnabled: boolean
  readonly photoQuality: 'HIGH' | 'ORIGINAL'
  readonly videoQuality: 'MEDIUM_720P' | 'HIGH_1080P'
  /** Such as "Asia/Damascus". `onSchoolClock` reads a time in it. */
  readonly timeZone: string | undefined
  /** 0 (Sunday) to 6, ascending. */
  readonly weekendDays: readonly number[]
  readonly bellSchedule: SchoolFields['period_schedule']
}

export const initialSessionState: SessionState = {
  user: undefined,
  signOutReason: undefined,
  isSchoolUncertain: false,
  memberships: [],
  scopeError: undefined,
  academicContextLoaded: false,
  currentAcademicYearId: undefined,
  currentAcademicYear: undefined,
  currentTermId: undefined,
  teacherAssignments: [],
  teacherAssignmentsLoaded: false,
  permissions: [],
  permissionsLoaded: false,
  isSchoolOwner: false,
  schoolContextLoaded: false,
  schoolType: 'SCHOOL',
  schoolManagementEnabled: true,
  busFeatureEnabled: false,
  busNotifyMode: 'AUTO',
  homePositivesEnabled: false,
  studentCardsEnabled: false,
  studentNumberAuto: false,
  announcementCommentsEnabled: true,
  parentStudentEditEnabled: true,
  tuitionPerSubjectEnabled: false,
  saveToGalleryEnabled: true,
  photoQuality: 'HIGH',
  videoQuality: 'MEDIUM_720P',
  timeZone: undefined,
  weekendDays: [],
  bellSchedule: null,
}

/** The ids of the signed-in person's users, one in each of their schools. */
export const userIdsOf = ({user, memberships}: Pick<SessionState, 'user' | 'memberships'>) =>
  [...new Set([user?.id, ...memberships.map(({user_id}) => user_id)])].filter(id => id !== undefined)

export const currentUserRole = ({user}: SessionState): AppRole | undefined => parseUserRole(user?.role)

export const isCurrentUserTeacher = (session: SessionState): boolean => currentUserRole(session) === 'teacher'

export function activeMembershipOf({memberships, user}: SessionState): Membership | undefined {
  return user?.school_id ? memberships.find(({school}) => school?.id === user.school_id) : undefined
}

/** Whether the session acts for the whole school; its owner always does. */
export const isGeneralSupervisorSession = ({isSchoolOwner, user}: SessionState): boolean =>
  isSchoolOwner || user?.role === 'GENERAL_SUPERVISOR'

export const isSupervisorInContext = (session: SessionState): boolean =>
  isGeneralSupervisorSession(session) || currentUserRole(session) === 'supervisor'

/** Whether students enroll in subjects rather than in a grade. */
export const isSubjectBasedSchool = ({schoolType, tuitionPerSubjectEnabled}: SessionState): boolean =>
  schoolType === 'INSTITUTE' || schoolType === 'COLLEGE' || tuitionPerSubjectEnabled
