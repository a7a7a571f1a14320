import {route} from '#/shell/router/Route'
import {argumentsWith, recordIn} from '#/shell/router/readExtra'

interface OfSection {
  readonly sectionId?: string | undefined
  readonly sectionName?: string | undefined
}

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/report-cards': (OfSection & {readonly studentUserId?: string | undefined}) | undefined
    '/supervisor/report-cards/bulk': (OfSection & {readonly termId?: string | undefined}) | undefined
    '/supervisor/generate-report-card': {readonly termId?: string | undefined} | undefined
    '/supervisor/report-card-detail': {readonly reportCardId: string}
  }
}

export const routes = [
  route({
    path: '/supervisor/report-cards',
    screen: async () => (await import('#/features/report-cards/ReportCardsScreen')).ReportCardsScreen,
    read: recordIn,
  }),
  route({
    path: '/supervisor/report-cards/bulk',
    screen: async () => (await import('#/features/report-cards/BulkReportCardScreen')).BulkReportCardScreen,
    read: recordIn,
  }),
  route({
    path: '/supervisor/generate-report-card',
    screen: async () =>
      (await import('#/features/report-cards/GenerateReportCardScreen')).GenerateReportCardScreen,
    read: recordIn,
  }),
  route({
    path: '/supervisor/report-card-detail',
    screen: async () =>
      (await import('#/features/report-cards/ReportCardViewerScreen')).ReportCardViewerScreen,
    read: argumentsWith('reportCardId'),
    without: '/supervisor/report-cards',
    again: 'ids',
  }),
]
