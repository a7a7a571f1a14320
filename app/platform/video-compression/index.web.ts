import type {VideoCompression} from '#/platform/video-compression/VideoCompression'

export const videoCompression: VideoCompression = {
  // A browser has no encoder that would be quicker than sending the video as it is.
  compress: async () => undefined,
  durationOf: video =>
    new Promise(resolve => {
      const player = Object.assign(document.createElement('video'), {preload: 'metadata'})
      player.onloadedmetadata = () =>
        resolve(Number.isFinite(player.duration) ? player.duration * 1000 : undefined)
      player.onerror = () => resolve(undefined)
      player.src = video.uri
    }),
}
