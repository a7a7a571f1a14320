import type {MediaPreview} from '#/features/files/MediaPreviewScreen'
import type {ViewedPhotos} from '#/features/files/MediaViewerScreen'
import type {PlayedVideo} from '#/features/files/VideoScreen'
import {route} from '#/shell/router/Route'

export const routes = [
  route({
    path: '/media-preview',
    screen: async () => (await import('#/features/files/MediaPreviewScreen')).MediaPreviewScreen,
    read: extra => extra as MediaPreview | undefined,
    without: '/',
  }),
  route({
    path: '/media-viewer',
    screen: async () => (await import('#/features/files/MediaViewerScreen')).MediaViewerScreen,
    read: extra => extra as ViewedPhotos | undefined,
    without: '/',
  }),
  route({
    path: '/video',
    screen: async () => (await import('#/features/files/VideoScreen')).VideoScreen,
    read: extra => extra as PlayedVideo | undefined,
    without: '/',
  }),
  route({
    path: '/downloads',
    screen: async () => (await import('#/features/files/DownloadsScreen')).DownloadsScreen,
  }),
]
