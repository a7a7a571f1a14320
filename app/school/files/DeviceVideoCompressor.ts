import {temporaryFiles} from '#/platform/local-files'
import type {LocalFile} from '#/platform/local-files/LocalFile'
import {videoCompression} from '#/platform/video-compression'
import {soundBitRate, type VideoQuality, videoPresets} from '#/school/files/mediaQualities'
import {reportError, reportMessageWithContext} from '#/shell/crashReporting'

interface Compression {
  readonly onProgress: (done: number) => void
  readonly signal: AbortSignal
}

/** Makes videos smaller, one after another. */
export class DeviceVideoCompressor {
  #previous: Promise<unknown> = Promise.resolve()

  constructor(private readonly device = videoCompression) {}

  /** A temporary file; undefined when the video is better sent as it is. Never rejects. */
  compress(
    video: LocalFile,
    quality: VideoQuality,
    {onProgress, signal}: Compression,
  ): Promise<LocalFile | undefined> {
    const result = this.#previous.then(async () => {
      try {
        if (!signal.aborted) return await this.#compress(video, quality, {onProgress, signal})
      } catch (error) {
        if (!signal.aborted) reportError(error, 'DeviceVideoCompressor', {operation: 'compress'})
      }
      return undefined
    })
    this.#previous = result
    return result
  }

  /** In whole milliseconds; undefined when the device cannot tell. */
  async durationMs(video: LocalFile): Promise<number | undefined> {
    try {
      return Math.floor((await this.device.durationOf(video)) ?? 0) || undefined
    } catch (error) {
      reportError(error, 'DeviceVideoCompressor', {operation: 'durationMs'})
      return undefined
    }
  }

  async #compress(video: LocalFile, quality: VideoQuality, compression: Compression) {
    const duration = await this.durationMs(video)
    const {longerSide, bitRate} = videoPresets[quality]
    const output = await this.device.compress(video, {
      ...compression,
      longerSide,
      bitRate: duration && video.size ? estimatedVideoBitrate(video.size, duration, bitRate) : bitRate,
    })
    if (!output) return undefined
    const isSmaller = output.size > 0 && output.size < video.size
    if (!compression.signal.aborted && isSmaller && (await this.#isComplete(output, duration, quality))) {
      return output
    }
    temporaryFiles.remove(output)
    return undefined
  }

  async #isComplete(output: LocalFile, expected: number | undefined, quality: string): Promise<boolean> {
    const duration = await this.durationMs(output)
    if (!expected || !duration || duration >= expected - Math.max(1000, expected * 0.03)) return true
    reportMessageWithContext(
      `Compressed video came out shorter than its source (${duration} of ${expected} ms, ${quality}) — sending the original`,
      'DeviceVideoCompressor',
    )
    return false
  }
}

/** Nine tenths of the source's own bit rate for its picture, in bits per second. */
export function estimatedVideoBitrate(bytes: number, durationMs: number, most: number): number {
  const picture = Math.trunc((bytes * 8000) / durationMs) - soundBitRate
  return Math.min(Math.max(Math.trunc((picture * 9) / 10), 64_000), most)
}
