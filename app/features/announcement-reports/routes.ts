/*
 * Ties the five announcement report paths of supervisors and teachers to the screens that show
 * them. The declaration gives each path the same argument type, and one shared reader gets that
 * argument for all five. Both roles open the same screens for the seen and responses reports; the
 * audit has a supervisor path only. Screens are imported inside functions, so building this list
 * loads none of them.
 */
import {route} from '#/shell/router/Route'
import {argumentsWith} from '#/shell/router/readExtra'

/** The announcement of the report. */
export interface AnnouncementReportArguments {
  readonly announcementId: string
}

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/announcements/audit': AnnouncementReportArguments
    '/supervisor/announcements/responses-report': AnnouncementReportArguments
    '/supervisor/announcements/seen-report': AnnouncementReportArguments
    '/teacher/announcements/responses-report': AnnouncementReportArguments
    '/teacher/announcements/seen-report': AnnouncementReportArguments
  }
}

/**
 * The key named here has to match the field of AnnouncementReportArguments, since all five routes
 * read their argument through it.
 */
const read = argumentsWith<{readonly announcementId: string}>('announcementId')
const seen = async () =>
  (await import('#/features/announcement-reports/AnnouncementSeenReportScreen')).AnnouncementSeenReportScreen
const responses = async () =>
  (await import('#/features/announcement-reports/AnnouncementResponseReportScreen'))
    .AnnouncementResponseReportScreen
const ofSchool = '/supervisor/announcements'
const ofTeacher = '/teacher/announcements'

export const routes = [
  route({
    path: '/supervisor/announcements/audit',
    screen: async () =>
      (await import('#/features/announcement-reports/AnnouncementAuditScreen')).AnnouncementAuditScreen,
    read,
    without: ofSchool,
    again: 'ids',
  }),
  route({
    path: '/supervisor/announcements/responses-report',
    screen: responses,
    read,
    without: ofSchool,
    again: 'ids',
  }),
  route({path: '/supervisor/announcements/seen-report', screen: seen, read, without: ofSchool, again: 'ids'}),
  route({
    path: '/teacher/announcements/responses-report',
    screen: responses,
    read,
    without: ofTeacher,
    again: 'ids',
  }),
  route({path: '/teacher/announcements/seen-report', screen: seen, read, without: ofTeacher, again: 'ids'}),
]
