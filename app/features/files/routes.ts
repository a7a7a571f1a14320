import type {MediaPreview} from '#/features/files/MediaPreviewScreen'
import {route} from '#/shell/router/Route'

export const routes = [
  route({
    path: '/media-preview',
    screen: async () => (await import('#/features/files/MediaPreviewScreen')).MediaPreviewScreen,
    read: extra => extra as MediaPreview | undefined,
    without: '/',
  }),
]
