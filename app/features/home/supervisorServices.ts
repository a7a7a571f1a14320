import {openAnnouncementComposer} from '#/features/announcements/openAnnouncementComposer'
import {
  openAttendanceHistoryForSection,
  openGradeEntry,
  openTimetable,
  openTuitionPlans,
} from '#/features/home/openServices'
import {type ServiceSection, shownSections} from '#/features/home/ServiceTile'
import {bellRingingIcon} from '#/icons/bellRingingIcon'
import {booksIcon} from '#/icons/booksIcon'
import {buildingsIcon} from '#/icons/buildingsIcon'
import {busIcon} from '#/icons/busIcon'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import {certificateIcon} from '#/icons/certificateIcon'
import {chalkboardTeacherIcon} from '#/icons/chalkboardTeacherIcon'
import {chartBarIcon} from '#/icons/chartBarIcon'
import {chartLineUpIcon} from '#/icons/chartLineUpIcon'
import {chartPieSliceIcon} from '#/icons/chartPieSliceIcon'
import {chatSlashIcon} from '#/icons/chatSlashIcon'
import {chatsCircleIcon} from '#/icons/chatsCircleIcon'
import {clockCounterClockwiseIcon} from '#/icons/clockCounterClockwiseIcon'
import {contactlessPaymentIcon} from '#/icons/contactlessPaymentIcon'
import {deviceMobileIcon} from '#/icons/deviceMobileIcon'
import {examIcon} from '#/icons/examIcon'
import {firstAidKitIcon} from '#/icons/firstAidKitIcon'
import {gearSixIcon} from '#/icons/gearSixIcon'
import {handCoinsIcon} from '#/icons/handCoinsIcon'
import {identificationCardIcon} from '#/icons/identificationCardIcon'
import {imageSquareIcon} from '#/icons/imageSquareIcon'
import {imagesIcon} from '#/icons/imagesIcon'
import {islandIcon} from '#/icons/islandIcon'
import {lightningIcon} from '#/icons/lightningIcon'
import {listChecksIcon} from '#/icons/listChecksIcon'
import {listDashesIcon} from '#/icons/listDashesIcon'
import {mapPinAreaIcon} from '#/icons/mapPinAreaIcon'
import {mapPinPlusIcon} from '#/icons/mapPinPlusIcon'
import {mapTrifoldIcon} from '#/icons/mapTrifoldIcon'
import {megaphoneSimpleIcon} from '#/icons/megaphoneSimpleIcon'
import {newspaperIcon} from '#/icons/newspaperIcon'
import {notePencilIcon} from '#/icons/notePencilIcon'
import {receiptIcon} from '#/icons/receiptIcon'
import {seatIcon} from '#/icons/seatIcon'
import {shapesIcon} from '#/icons/shapesIcon'
import {smileyIcon} from '#/icons/smileyIcon'
import {squaresFourIcon} from '#/icons/squaresFourIcon'
import {steeringWheelIcon} from '#/icons/steeringWheelIcon'
import {studentIcon} from '#/icons/studentIcon'
import {tagIcon} from '#/icons/tagIcon'
import {textboxIcon} from '#/icons/textboxIcon'
import {userCheckIcon} from '#/icons/userCheckIcon'
import {usersThreeIcon} from '#/icons/usersThreeIcon'
import {walletIcon} from '#/icons/walletIcon'
import {
  canCreateAnnouncement,
  hasOwnerAccess,
  hasPermission,
  isDriverSession,
  type Permission,
  permissionAllowed,
  permissionCodesIn,
  schoolManagementOn,
  transportAccess,
} from '#/session/permissions'
import {isGeneralSupervisorSession, type SessionState} from '#/session/SessionState'

/** All pages for running a school, as far as the session may use them. */
export function supervisorServices(session: SessionState): readonly ServiceSection[] {
  const isGeneral = isGeneralSupervisorSession(session)
  const manages = schoolManagementOn(session)
  const isStaff = !isDriverSession(session)
  const transports = transportAccess(session)
  const holds = (...keys: Permission[]) => permissionCodesIn(session, keys)
  const mayViewStudents = isStaff && permissionAllowed(session, 'STUDENT_VIEW')
  const mayViewTuition = manages && permissionAllowed(session, 'TUITION_VIEW')

  return shownSections([
    {
      title: 'School Setup',
      color: 'brand',
      tiles: [
        [isGeneral, 'School Settings', buildingsIcon, '/supervisor/school-settings'],
        [isGeneral && manages, 'Academic Years', calendarDotsIcon, '/supervisor/academic-config/years'],
        [isGeneral, 'Grades & Sections', squaresFourIcon, '/supervisor/academic-config/grades'],
        [isGeneral && manages, 'Holidays & Vacations', islandIcon, '/supervisor/calendar/holidays'],
        [isGeneral && manages, 'rosters.title', listChecksIcon, '/supervisor/rosters'],
        [isGeneral, 'banners.title', imagesIcon, '/supervisor/banners'],
      ],
    },
    {
      title: 'settings.section.people',
      color: 'indigo',
      tiles: [
        [mayViewStudents, 'Students', studentIcon, '/supervisor/students-tab'],
        [
          isStaff && isGeneral && holds('USER_INVITE'),
          'Staff',
          chalkboardTeacherIcon,
          '/supervisor/staff-tab',
        ],
        [isStaff && isGeneral, 'customFields.title', textboxIcon, '/supervisor/student-custom-fields'],
        [
          isStaff && isGeneral,
          'studentEditReq.title',
          identificationCardIcon,
          '/supervisor/student-update-requests',
        ],
      ],
    },
    {
      title: 'Academic Affairs',
      color: 'warmAccent',
      tiles: [
        [manages && isGeneral, 'Assessment Types', examIcon, '/supervisor/assessment-categories'],
        [manages && isGeneral, 'Descriptive Scales', smileyIcon, '/supervisor/descriptive-scales'],
        [manages && holds('SUBJECT_VIEW'), 'Academic Subjects', booksIcon, '/supervisor/subjects'],
        [manages && holds('SCHEDULE_VIEW', 'SCHEDULE_MANAGE'), 'Timetable', calendarBlankIcon, openTimetable],
        [manages && holds('MARK_CREATE', 'MARK_UPDATE'), 'Grade Entry', notePencilIcon, openGradeEntry],
      ],
    },
    {
      title: 'Attendance & Absence',
      color: 'success',
      tiles: [
        [
          manages && holds('ATTENDANCE_RECORD'),
          'Mark Attendance',
          userCheckIcon,
          '/supervisor/attendance/batch',
        ],
        [
          manages && holds('ATTENDANCE_RECORD') && session.studentCardsEnabled,
          'Gate attendance',
          contactlessPaymentIcon,
          '/supervisor/attendance-gate',
        ],
        [
          manages && holds('ATTENDANCE_VIEW'),
          'Attendance History',
          clockCounterClockwiseIcon,
          openAttendanceHistoryForSection,
        ],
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
          page => openAnnouncementComposer(page, '/supervisor/notifications/create'),
        ],
        [isStaff, 'settings.posts.view', newspaperIcon, '/supervisor/announcements'],
        [isStaff && isGeneral, 'postType.settings.title', tagIcon, '/supervisor/post-type-settings'],
        [isStaff && isGeneral, 'customTypes.title', shapesIcon, '/supervisor/custom-post-types'],
        [
          isStaff && isGeneral,
          'settings.parentModules.title',
          deviceMobileIcon,
          '/supervisor/parent-home-modules',
        ],
        [isStaff && isGeneral, 'safety.blocks.title', chatSlashIcon, '/supervisor/comment-blocks'],
      ],
    },
    {
      title: 'settings.section.finance',
      color: 'warmAccent',
      tiles: [
        [mayViewTuition, 'Tuition fee types', receiptIcon, '/supervisor/tuition-templates'],
        [mayViewTuition, 'Tuition Plans', handCoinsIcon, openTuitionPlans],
        [
          manages && holds('EXPENSE_MANAGE'),
          'expense.types.title',
          listDashesIcon,
          '/supervisor/expense-types',
        ],
        [manages && holds('EXPENSE_MANAGE'), 'expense.list.title', walletIcon, '/supervisor/expenses'],
        [
          manages && (hasOwnerAccess(session) || hasPermission(session, 'FINANCE_SUMMARY_VIEW')),
          'finance.summary.title',
          chartPieSliceIcon,
          '/supervisor/finance-summary',
        ],
      ],
    },
    {
      title: 'Transport',
      color: 'brand',
      tiles: [
        [transports, 'transport.tripsPage.title', busIcon, '/supervisor/buses'],
        [transports, 'Live trips', steeringWheelIcon, '/supervisor/fleet-live'],
        [transports && isStaff, 'Location requests', mapPinPlusIcon, '/supervisor/location-review-requests'],
        [transports && isGeneral, 'Manage students & crew', usersThreeIcon, '/supervisor/bus-people-picker'],
        [transports && isGeneral, 'Student distribution', mapTrifoldIcon, '/supervisor/student-distribution'],
        [
          transports && isGeneral,
          'Students without location',
          mapPinAreaIcon,
          '/supervisor/student-distribution/missing-locations',
        ],
        [transports && isGeneral, 'Trips with vacant seats', seatIcon, '/supervisor/under-capacity-trips'],
        [transports && isGeneral, 'transportSettings.title', gearSixIcon, '/supervisor/transport-settings'],
      ],
    },
    {
      title: 'Communication',
      color: 'indigo',
      tiles: [
        [isGeneral, 'Manage School Notifications', bellRingingIcon, '/supervisor/notification-settings'],
        [isGeneral, 'autoReply.title', lightningIcon, '/supervisor/auto-reply-rules'],
        [isStaff && (manages || transports), 'Messages', chatsCircleIcon, '/supervisor/messages'],
      ],
    },
    {
      title: 'Media',
      color: 'success',
      tiles: [
        [
          manages && holds('GALLERY_VIEW', 'GALLERY_MANAGE'),
          'Photo Gallery',
          imageSquareIcon,
          '/supervisor/galleries',
        ],
      ],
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
          '/supervisor/report-cards',
        ],
      ],
    },
  ])
}
