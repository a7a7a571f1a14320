import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/auto-reply-rules': undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/auto-reply-rules',
    screen: async () => (await import('#/features/auto-replies/AutoReplyRulesPage')).AutoReplyRulesPage,
  }),
]
