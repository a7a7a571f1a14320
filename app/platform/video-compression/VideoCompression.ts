import type {LocalFile} from '#/platform/local-files/LocalFile'

interface VideoChange {
  /** The longer side in pixels; a smaller video keeps its size. */
  readonly longerSide: number
  /** Of the picture alone, in bits per second. */
  readonly bitRate: number
  /** Told the part that is done, from 0 to 1. */
  readonly onProgress: (done: number) => void
  readonly signal: AbortSignal
}

export interface VideoCompression {
  /** A temporary MP4 file, or undefined where videos cannot be compressed. Rejects when it fails or is ended. */
  compress(video: LocalFile, change: VideoChange): Promise<LocalFile | undefined>
  /** In milliseconds; undefined when the device cannot tell. */
  durationOf(video: LocalFile): Promise<number | undefined>
}
