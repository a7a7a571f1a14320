import type {AppRole} from '#/session/AppRole'
import {canCreateAnnouncement, type Permission, permissionCodesIn} from '#/session/permissions'
import {
  currentUserRole,
  isGeneralSupervisorSession,
  isSupervisorInContext,
  type SessionState,
} from '#/session/SessionState'
import type {Location} from '#/shell/router/Pages'

/** For pages that are open only to those who act for the whole school. */
const ofHead: readonly Permission[] = []
const ofStudents: readonly Permission[] = ['STUDENT_VIEW']
const ofSchool: readonly Permission[] = ['SCHOOL_SETTINGS']
const ofBuses: readonly Permission[] = ['BUS_VIEW', 'BUS_MANAGE', 'BUS_STUDENT_ASSIGN', 'BUS_TRIP_OPERATE']
const ofMarks: readonly Permission[] = ['MARK_CREATE', 'MARK_UPDATE', 'MARK_VIEW']
const ofAssessments: readonly Permission[] = ['ASSESSMENT_VIEW', 'ASSESSMENT_CREATE', 'ASSESSMENT_UPDATE']
const ofFees: readonly Permission[] = ['TUITION_VIEW', 'TUITION_MANAGE']
const ofPeople: readonly Permission[] = ['USER_INVITE', 'USER_REMOVE', 'USER_ROLE_ASSIGN', 'ROLE_MANAGE']

/**
 * Which permissions open a page; one of them is enough. A page below another opens with the other, unless it stands
 * here itself. All of the staff may open a page that does not stand here.
 */
const access: {readonly [At in Location]?: readonly Permission[]} = {
  '/supervisor/academic-config': ['SCHOOL_SETTINGS', 'GRADE_CREATE', 'GRADE_UPDATE', 'SECTION_CREATE'],
  '/supervisor/academic-config/rollover': ofSchool,
  '/supervisor/academic-config/sections': ['SECTION_VIEW'],
  '/supervisor/academic-config/terms': ofSchool,
  '/supervisor/academic-config/years': ofSchool,
  '/supervisor/assessment-categories': ofAssessments,
  '/supervisor/assessments': ofAssessments,
  '/supervisor/announcements/audit': ofHead,
  '/supervisor/announcements/responses-report': ofStudents,
  '/supervisor/announcements/seen-report': ofStudents,
  '/supervisor/attendance/history': ['ATTENDANCE_RECORD', 'ATTENDANCE_UPDATE', 'ATTENDANCE_VIEW'],
  '/supervisor/attendance-gate': ['ATTENDANCE_RECORD'],
  '/supervisor/attendance/batch': ['ATTENDANCE_RECORD'],
  '/supervisor/auto-reply-rules': ofSchool,
  '/supervisor/banners': ofSchool,
  '/supervisor/bus-edit': ['BUS_MANAGE'],
  '/supervisor/bus-people': ['BUS_MANAGE', 'BUS_STUDENT_ASSIGN'],
  '/supervisor/bus-people-picker': ['BUS_MANAGE', 'BUS_STUDENT_ASSIGN'],
  '/supervisor/bus-trips': ['BUS_MANAGE'],
  '/supervisor/buses': ofBuses,
  '/supervisor/challenges/roster': ofStudents,
  '/supervisor/comment-blocks': ofHead,
  '/supervisor/custom-post-types': ofSchool,
  '/supervisor/descriptive-scales': ofAssessments,
  '/supervisor/excuses': ['ATTENDANCE_UPDATE', 'ATTENDANCE_VIEW'],
  '/supervisor/expense-types': ['EXPENSE_MANAGE'],
  '/supervisor/expenses': ['EXPENSE_MANAGE'],
  '/supervisor/finance-summary': ['FINANCE_SUMMARY_VIEW'],
  '/supervisor/fleet-live': ofBuses,
  '/supervisor/galleries': ['GALLERY_VIEW', 'GALLERY_MANAGE'],
  '/supervisor/generate-report-card': ['REPORT_CARD_PUBLISH'],
  '/supervisor/grade-entry': ofMarks,
  '/supervisor/grade-summary': ofMarks,
  '/supervisor/location-review-requests': ofBuses,
  '/supervisor/messages/new': ['MESSAGE_SEND'],
  '/supervisor/messages/new-ticket': ofStudents,
  '/supervisor/notification-settings': ['NOTIFICATION_SETTINGS_MANAGE'],
  '/supervisor/parent-home-modules': ofSchool,
  '/supervisor/post-type-settings': ofSchool,
  '/supervisor/report-card-detail': ['REPORT_CARD_VIEW', 'REPORT_CARD_PUBLISH'],
  '/supervisor/report-cards': ['REPORT_CARD_VIEW', 'REPORT_CARD_PUBLISH'],
  '/supervisor/report-cards/bulk': ['REPORT_CARD_PUBLISH'],
  '/supervisor/reports/attendance': ['ATTENDANCE_VIEW'],
  '/supervisor/reports/marks': ['MARK_VIEW'],
  '/supervisor/roles': ['ROLE_MANAGE', 'USER_ROLE_ASSIGN'],
  '/supervisor/rosters': ofStudents,
  '/supervisor/staff-tab': ofPeople,
  '/supervisor/student-behavior': ofStudents,
  '/supervisor/student-custom-fields': ofSchool,
  '/supervisor/student-distribution': ofBuses,
  '/supervisor/student-import': ofHead,
  '/supervisor/student-notes-skills': ofStudents,
  '/supervisor/student-update-requests': ['STUDENT_UPDATE'],
  '/supervisor/students': ofStudents,
  '/supervisor/students-tab': ofStudents,
  '/supervisor/students/create': ['STUDENT_CREATE'],
  '/supervisor/students/edit': ['STUDENT_UPDATE'],
  '/supervisor/students/mark-sheet': ['MARK_VIEW'],
  '/supervisor/subjects': ['SUBJECT_VIEW'],
  '/supervisor/subjects/create': ['SUBJECT_CREATE'],
  '/supervisor/subjects/edit': ['SUBJECT_UPDATE'],
  '/supervisor/teacher-assignments': ofPeople,
  '/supervisor/teacher-assignments/create': ['TEACHING_ASSIGNMENT_MANAGE'],
  '/supervisor/template-order': ['BUS_MANAGE', 'BUS_STUDENT_ASSIGN', 'BUS_TRIP_OPERATE'],
  '/supervisor/timetable': ['SCHEDULE_VIEW', 'SCHEDULE_MANAGE'],
  '/supervisor/timetable/periods': ['SCHEDULE_MANAGE', 'SCHOOL_SETTINGS'],
  '/supervisor/timetable/slot': ['SCHEDULE_MANAGE'],
  '/supervisor/transport-settings': ['BUS_MANAGE'],
  '/supervisor/transport-trip': ofBuses,
  '/supervisor/tuition-plans': ofFees,
  '/supervisor/tuition-plans/create': ['TUITION_MANAGE'],
  '/supervisor/tuition-plans/edit': ['TUITION_MANAGE'],
  '/supervisor/tuition-templates': ofFees,
  '/supervisor/tuition-templates/form': ['TUITION_MANAGE'],
  '/supervisor/tuition-unbilled': ofFees,
  '/supervisor/under-capacity-trips': ofBuses,
  '/supervisor/users/create': ['USER_INVITE', 'STUDENT_CREATE'],
  '/supervisor/users/detail': [...ofPeople, 'STUDENT_VIEW'],
  '/supervisor/users/edit': ['ROLE_MANAGE', 'STUDENT_UPDATE'],
  '/teacher/messages/new': ['MESSAGE_SEND'],
  '/teacher/messages/new-ticket': ofStudents,
}

/** Only for the office: other roles hold the same permissions for their own work. */
const ofOffice: readonly string[] = [
  '/supervisor/messages/new-ticket',
  '/supervisor/notifications/approvals',
  '/supervisor/rosters',
  '/supervisor/students/cards',
]

/** Permissions that come with a role's own work: the school need not grant them, and its server decides. */
const ownWork: {readonly [role in AppRole]?: readonly Permission[]} = {
  driver: ['BUS_TRIP_OPERATE'],
  teacher: ['ATTENDANCE_RECORD', 'GALLERY_VIEW', 'SCHEDULE_VIEW', 'SUBJECT_VIEW'],
}

/**
 * Whether the session may open a page, also by its address: always before the permissions have been loaded, and for
 * those who act for the whole school.
 */
export function mayOpen(path: string, session: SessionState): boolean {
  if (!session.permissionsLoaded || isGeneralSupervisorSession(session)) return true
  if (path.endsWith('/notifications/create')) return canCreateAnnouncement(session)
  const own = ownWork[currentUserRole(session)!] ?? []
  for (let place = path; place; place = place.slice(0, place.lastIndexOf('/'))) {
    if (ofOffice.includes(place) && !isSupervisorInContext(session)) return false
    const keys = access[place as Location]
    if (keys) return permissionCodesIn(session, keys) || keys.some(key => own.includes(key))
  }
  return true
}
