import {route} from '#/shell/router/Route'

export const routes = [
  route({
    path: '/supervisor/galleries',
    screen: async () => (await import('#/features/gallery/GalleryScreen')).GalleryScreen,
  }),
]
