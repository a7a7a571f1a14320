import {openAnnouncementComposer} from '#/features/announcements/openAnnouncementComposer'
import {
  openAssessments,
  openAttendanceHistoryForSection,
  openGradeEntry,
  openReportCardsForSection,
  openStudentsForSection,
  openSubjectBooks,
  openSubjectsForSection,
  openTimetableOfTeacher,
} from '#/features/home/openServices'
import {type ServiceSection, shownSections} from '#/features/home/ServiceTile'
import {bellIcon} from '#/icons/bellIcon'
import {bookBookmarkIcon} from '#/icons/bookBookmarkIcon'
import {booksIcon} from '#/icons/booksIcon'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {certificateIcon} from '#/icons/certificateIcon'
import {chartBarIcon} from '#/icons/chartBarIcon'
import {chartLineUpIcon} from '#/icons/chartLineUpIcon'
import {chatsCircleIcon} from '#/icons/chatsCircleIcon'
import {clockCounterClockwiseIcon} from '#/icons/clockCounterClockwiseIcon'
import {examIcon} from '#/icons/examIcon'
import {firstAidKitIcon} from '#/icons/firstAidKitIcon'
import {imageSquareIcon} from '#/icons/imageSquareIcon'
import {megaphoneSimpleIcon} from '#/icons/megaphoneSimpleIcon'
import {newspaperIcon} from '#/icons/newspaperIcon'
import {notePencilIcon} from '#/icons/notePencilIcon'
import {studentIcon} from '#/icons/studentIcon'
import {userCheckIcon} from '#/icons/userCheckIcon'
import {
  canCreateAnnouncement,
  type Permission,
  permissionAllowed,
  permissionCodesIn,
} from '#/session/permissions'
import type {SessionState} from '#/session/SessionState'

/** All pages for a teacher's work. */
export function teacherServices(session: SessionState): readonly ServiceSection[] {
  const manages = session.schoolManagementEnabled
  const holds = (...keys: Permission[]) => permissionCodesIn(session, keys)

  return shownSections([
    {
      title: 'Students',
      color: 'indigo',
      tiles: [[permissionAllowed(session, 'STUDENT_VIEW'), 'Students', studentIcon, openStudentsForSection]],
    },
    {
      title: 'Academic Affairs',
      color: 'warmAccent',
      tiles: [
        [manages, 'Timetable', calendarBlankIcon, openTimetableOfTeacher],
        [manages, 'Academic Subjects', booksIcon, openSubjectsForSection],
        [manages, 'Subject Books', bookBookmarkIcon, openSubjectBooks],
        [manages && holds('ASSESSMENT_VIEW'), 'Assessments', examIcon, openAssessments],
        [manages && holds('MARK_CREATE', 'MARK_UPDATE'), 'Grade Entry', notePencilIcon, openGradeEntry],
      ],
    },
    {
      title: 'Attendance & Absence',
      color: 'success',
      tiles: [
        [manages, 'Mark Attendance', userCheckIcon, '/supervisor/attendance/batch'],
        [manages, 'Attendance History', clockCounterClockwiseIcon, openAttendanceHistoryForSection],
        [manages && holds('ATTENDANCE_UPDATE'), 'Absence Excuses', firstAidKitIcon, '/supervisor/excuses'],
      ],
    },
    {
      title: 'settings.section.content',
      color: 'indigo',
      tiles: [
        [
          canCreateAnnouncement(session),
          'Create Notification',
          megaphoneSimpleIcon,
          page => openAnnouncementComposer(page, '/teacher/notifications/create'),
        ],
        [true, 'settings.posts.view', newspaperIcon, '/teacher/announcements'],
      ],
    },
    {
      title: 'Communication',
      color: 'brand',
      tiles: [
        [permissionAllowed(session, 'MESSAGE_VIEW'), 'Messages', chatsCircleIcon, '/teacher/messages'],
        [true, 'Notifications', bellIcon, '/teacher/notifications'],
      ],
    },
    {
      title: 'Media',
      color: 'success',
      tiles: [[manages, 'Photo Gallery', imageSquareIcon, '/supervisor/galleries']],
    },
    {
      title: 'Reports',
      color: 'warmAccent',
      tiles: [
        [
          manages && holds('ATTENDANCE_VIEW'),
          'report.attendance.title',
          chartBarIcon,
          '/supervisor/reports/attendance',
        ],
        [manages && holds('MARK_VIEW'), 'report.marks.title', chartLineUpIcon, '/supervisor/reports/marks'],
        [
          manages && holds('REPORT_CARD_VIEW', 'REPORT_CARD_PUBLISH'),
          'Report Cards',
          certificateIcon,
          openReportCardsForSection,
        ],
      ],
    },
  ])
}
