import {route} from '#/shell/router/Route'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/supervisor/galleries': undefined
  }
}

export const routes = [
  route({
    path: '/supervisor/galleries',
    screen: async () => (await import('#/features/gallery/GalleryScreen')).GalleryScreen,
  }),
]
