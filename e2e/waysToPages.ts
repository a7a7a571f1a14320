import type {Location, Pages} from '#/shell/router/Pages'

/** The fields of a record that its page needs. */
type Part<Whole> = Whole extends object ? {readonly [Name in keyof Whole]?: Part<Whole[Name]>} : Whole

const picture = 'data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>'
const photo = {fileId: 'file-1', filename: 'Garden.svg', mimeType: 'image/svg+xml', file: {uri: picture}}

/*
 * How a test that looks at all pages gets to those that show nothing by themselves. A new page mostly needs no line
 * here: the test presses the buttons of the page that it leads back to, and one of them opens it.
 */

/** The page whose button opens another one. */
export const openedFrom: {readonly [At in Location]?: Location} = {
  '/supervisor/assessments/copy': '/supervisor/assessments',
  '/supervisor/student-update-requests/detail': '/supervisor/student-update-requests',
  '/supervisor/students/edit': '/supervisor/students/detail',
  '/supervisor/transport-trip/timeline': '/supervisor/transport-trip/history',
  '/supervisor/tuition-plans/detail': '/supervisor/tuition-plans',
  '/supervisor/tuition-plans/edit': '/supervisor/tuition-plans/detail',
  '/supervisor/users/edit': '/supervisor/users/detail',
}

/** A page's argument in the sample school, where no button opens the page, or where it shows more with this one. */
export const openedWith: {readonly [At in Location]?: Part<Pages[At]>} = {
  '/map-point': {
    startPoint: {latitude: 33.52, longitude: 36.27},
    firstReference: {point: {latitude: 33.51, longitude: 36.28}, label: 'المدرسة'},
  },
  '/media-preview': {files: [{uri: picture, name: 'Garden.svg', size: 90}], caption: ''},
  '/media-viewer': {photos: [photo], initialIndex: 0},
  '/video': {video: {...photo, mimeType: 'video/mp4', file: {uri: '/favicon.ico'}}, title: 'Garden'},
  '/supervisor/academic-config/rollover': {id: 'academicyear-2'},
  '/supervisor/announcements/audit': {announcementId: 'announcement-4'},
  '/supervisor/announcements/responses-report': {announcementId: 'announcement-17'},
  '/supervisor/announcements/seen-report': {announcementId: 'announcement-17'},
  '/supervisor/assessments': {subjectId: 'subject-1'},
  '/supervisor/grade-entry': {subjectId: 'subject-2', sectionId: 'section-25'},
  '/supervisor/messages/chat': {id: 'conversation-1', participants: [], read_states: []},
  '/teacher/messages/chat': {id: 'conversation-2', participants: [], read_states: []},
  '/supervisor/report-card-detail': {reportCardId: 'reportcard-1'},
  '/supervisor/bus-trips': 'bus-1',
  '/supervisor/bus-people': {busId: 'bus-1', templateId: 'bustriptemplate-1'},
  '/supervisor/challenges/roster': {announcementId: 'challenge-1'},
  '/supervisor/student-behavior': {studentUserId: 'user-47'},
  '/supervisor/student-notes-skills': {studentUserId: 'user-47'},
  '/supervisor/student-import/mapping': {fileId: 'class-list'},
  '/supervisor/student-import/review': 'studentimport-1',
  '/supervisor/students/challenges': {studentUserId: 'user-47'},
  '/supervisor/students/home-positives': {studentUserId: 'user-47'},
  '/supervisor/template-order': {id: 'bustriptemplate-1', name: 'كفرسوسة', direction: 'GO_TO_SCHOOL'},
  '/supervisor/transport-trip': {busId: 'bus-2'},
  '/supervisor/transport-trip/simulation': {
    title: 'الميدان',
    direction: 'GO_TO_SCHOOL',
    students: [{student_user_id: 'user-47', home_latitude: 33.52, home_longitude: 36.28}],
    startPoint: {latitude: 33.5, longitude: 36.27},
    speedKmh: 40,
  },
  '/teacher/announcements/responses-report': {announcementId: 'announcement-21'},
  '/supervisor/timetable': {gradeId: 'grade-1', sectionId: 'section-25', sectionName: 'أ'},
  '/supervisor/timetable/slot': {gradeId: 'grade-1', sectionId: 'section-25', sectionName: 'أ'},
}
