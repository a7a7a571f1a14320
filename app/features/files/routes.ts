import type {MediaPreview, MediaPreviewResult} from '#/features/files/MediaPreviewScreen'
import type {ViewedPhotos} from '#/school/files/MediaViewerScreen'
import type {PlayedVideo} from '#/school/files/PreviewVideoView'
import {route} from '#/shell/router/Route'
import {recordIn} from '#/shell/router/readExtra'

declare module '#/shell/router/Pages' {
  interface Pages {
    '/media-preview': MediaPreview
    '/media-viewer': ViewedPhotos
    '/video': PlayedVideo
    '/downloads': undefined
  }
  interface PageAnswers {
    '/media-preview': MediaPreviewResult
  }
}

export const routes = [
  route({
    path: '/media-preview',
    screen: async () => (await import('#/features/files/MediaPreviewScreen')).MediaPreviewScreen,
    read: recordIn,
    without: '/login',
  }),
  route({
    path: '/media-viewer',
    screen: async () => (await import('#/school/files/MediaViewerScreen')).MediaViewerScreen,
    read: recordIn,
    without: '/login',
  }),
  route({
    path: '/video',
    screen: async () => (await import('#/school/files/PreviewVideoView')).PreviewVideoView,
    read: recordIn,
    without: '/login',
  }),
  route({
    path: '/downloads',
    screen: async () => (await import('#/features/files/DownloadsScreen')).DownloadsScreen,
  }),
]
