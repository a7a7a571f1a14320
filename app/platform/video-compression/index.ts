import {adoptTemporaryFile} from '#/platform/local-files'
import type {VideoCompression} from '#/platform/video-compression/VideoCompression'

const compressor = () => import('react-native-compressor')

/** The library does not always say that it has stopped: the next video waits no longer for that. */
const longestEnd = 5000
/** In milliseconds: an iPhone gives no answer at all about a video that it cannot play. */
const longestLook = 10_000

export const videoCompression: VideoCompression = {
  async compress(video, {longerSide, bitRate, onProgress, signal}) {
    const {Video} = await compressor()
    if (signal.aborted) throw new Error('The compression was ended')
    let stop = () => {}
    const ended = new Promise<never>((_, reject) => {
      const end = () => setTimeout(() => reject(new Error('The compression was ended')), longestEnd)
      signal.addEventListener('abort', end, {once: true})
    })
    const options = {
      compressionMethod: 'manual',
      maxSize: longerSide,
      bitrate: bitRate,
      minimumFileSizeForCompress: 0,
      getCancellationId: (id: string) => {
        stop = () => Video.cancelCompression(id)
        signal.addEventListener('abort', stop)
      },
    } as const
    try {
      const uri = await Promise.race([Video.compress(video.uri, options, onProgress), ended])
      return uri === video.uri ? undefined : await adoptTemporaryFile(uri, 'video.mp4')
    } finally {
      signal.removeEventListener('abort', stop)
    }
  },
  async durationOf(video) {
    const {getVideoMetaData} = await compressor()
    const nothing = new Promise<undefined>(resolve => setTimeout(resolve, longestLook))
    const found = await Promise.race([getVideoMetaData(video.uri), nothing])
    return found && found.duration * 1000
  },
}
