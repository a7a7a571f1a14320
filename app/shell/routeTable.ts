import {routes as map} from '#/components/map/routes'
import {routes as academic} from '#/features/academic/routes'
import {routes as announcementApprovals} from '#/features/announcement-approvals/routes'
import {routes as announcementComposer} from '#/features/announcement-composer/routes'
import {routes as announcementDetail} from '#/features/announcement-detail/routes'
import {routes as announcementReports} from '#/features/announcement-reports/routes'
import {routes as announcements} from '#/features/announcements/routes'
import {routes as assessments} from '#/features/assessments/routes'
import {routes as attendance} from '#/features/attendance/routes'
import {routes as autoReplies} from '#/features/auto-replies/routes'
import {routes as banners} from '#/features/banners/routes'
import {routes as behavior} from '#/features/behavior/routes'
import {routes as busSetup} from '#/features/bus-setup/routes'
import {routes as busTrip} from '#/features/bus-trip/routes'
import {routes as calendar} from '#/features/calendar/routes'
import {routes as cards} from '#/features/cards/routes'
import {routes as challenges} from '#/features/challenges/routes'
import {routes as customFields} from '#/features/custom-fields/routes'
import {routes as editRequests} from '#/features/edit-requests/routes'
import {routes as enrollments} from '#/features/enrollments/routes'
import {routes as excuses} from '#/features/excuses/routes'
import {routes as expenses} from '#/features/expenses/routes'
import {routes as feeTypes} from '#/features/fee-types/routes'
import {routes as files} from '#/features/files/routes'
import {routes as financeSummary} from '#/features/finance-summary/routes'
import {routes as fleet} from '#/features/fleet/routes'
import {routes as gallery} from '#/features/gallery/routes'
import {routes as gradeEntry} from '#/features/grade-entry/routes'
import {routes as home} from '#/features/home/routes'
import {tabFrameOf} from '#/features/home/tabFrameOf'
import {routes as markSheets} from '#/features/mark-sheets/routes'
import {routes as messaging} from '#/features/messaging/routes'
import {routes as notifications} from '#/features/notifications/routes'
import {routes as parentHome} from '#/features/parent-home/routes'
import {routes as postTypes} from '#/features/post-types/routes'
import {routes as profile} from '#/features/profile/routes'
import {routes as reportCards} from '#/features/report-cards/routes'
import {routes as reports} from '#/features/reports/routes'
import {routes as roles} from '#/features/roles/routes'
import {routes as rosters} from '#/features/rosters/routes'
import {routes as safety} from '#/features/safety/routes'
import {routes as scales} from '#/features/scales/routes'
import {routes as schoolSettings} from '#/features/school-settings/routes'
import {routes as stopOrder} from '#/features/stop-order/routes'
import {routes as studentDistribution} from '#/features/student-distribution/routes'
import {routes as studentImport} from '#/features/student-import/routes'
import {routes as studentLocations} from '#/features/student-locations/routes'
import {routes as students} from '#/features/students/routes'
import {routes as subjects} from '#/features/subjects/routes'
import {routes as teacherAssignments} from '#/features/teacher-assignments/routes'
import {routes as timetable} from '#/features/timetable/routes'
import {routes as transportSettings} from '#/features/transport-settings/routes'
import {routes as tripHistory} from '#/features/trip-history/routes'
import {routes as tripSimulation} from '#/features/trip-simulation/routes'
import {routes as tuitionPlans} from '#/features/tuition-plans/routes'
import {routes as userForm} from '#/features/user-form/routes'
import {routes as users} from '#/features/users/routes'
import {routes as session} from '#/session/routes'
import type {Route} from '#/shell/router/Route'

/** Each feature lists its own. */
const built = [
  academic,
  announcementApprovals,
  announcementComposer,
  announcementDetail,
  announcementReports,
  announcements,
  assessments,
  attendance,
  autoReplies,
  banners,
  behavior,
  busSetup,
  busTrip,
  calendar,
  cards,
  challenges,
  customFields,
  editRequests,
  enrollments,
  excuses,
  expenses,
  files,
  feeTypes,
  financeSummary,
  fleet,
  gallery,
  gradeEntry,
  home,
  map,
  markSheets,
  messaging,
  notifications,
  parentHome,
  postTypes,
  profile,
  reportCards,
  reports,
  roles,
  rosters,
  safety,
  scales,
  schoolSettings,
  session,
  stopOrder,
  studentDistribution,
  studentImport,
  studentLocations,
  students,
  subjects,
  teacherAssignments,
  timetable,
  transportSettings,
  tripHistory,
  tripSimulation,
  tuitionPlans,
  userForm,
  users,
].flat()

/** Every location behind the sign-in, by its path. */
export const routeTable: ReadonlyMap<string, Route> = new Map(
  built.map(entry => [entry.path, {...entry, frame: tabFrameOf(entry.path)}]),
)
