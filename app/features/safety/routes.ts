import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/comment-blocks': undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/comment-blocks',
    screen: async () => (await import('#/features/safety/CommentBlocksScreen')).CommentBlocksScreen,
  }),
]
