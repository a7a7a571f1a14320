import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/finance-summary': undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/finance-summary',
    screen: async () =>
      (await import('#/features/finance-summary/FinanceSummaryScreen')).FinanceSummaryScreen,
  }),
]
