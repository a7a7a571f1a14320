import type {TextKey} from '#/shell/texts/Texts'

export const MiB = 1024 * 1024

/** What a school may choose for its photos. */
export type SchoolsPhotoQuality = 'HIGH' | 'ORIGINAL'
/** The quality in which a photo is sent. */
export type PhotoQuality = 'STANDARD' | SchoolsPhotoQuality

interface PhotoPreset {
  /** The size and quality of the sent photo, in pixels; without it the photo is sent as it is. */
  readonly shrink?: {readonly shorterSide: number; readonly longerSide: number; readonly quality: number}
  /** The most bytes that may be sent. */
  readonly limit: number
  readonly label: TextKey
}

export const photoPresets: {readonly [quality in PhotoQuality]: PhotoPreset} = {
  STANDARD: {
    shrink: {shorterSide: 1200, longerSide: 1600, quality: 80},
    limit: 2 * MiB,
    label: 'media.quality.standard',
  },
  HIGH: {
    shrink: {shorterSide: 3072, longerSide: 4096, quality: 85},
    limit: 8 * MiB,
    label: 'media.quality.high',
  },
  ORIGINAL: {limit: 20 * MiB, label: 'media.quality.original'},
}

/** What a school may choose for its videos. */
export type SchoolsVideoQuality = 'MEDIUM_720P' | 'HIGH_1080P'
export type VideoQuality = 'LOW_480P' | SchoolsVideoQuality

interface VideoPreset {
  readonly label: string
  readonly longerSide: number
  /** The most bits that a second of the picture may take. */
  readonly bitRate: number
}

export const videoPresets: {readonly [quality in VideoQuality]: VideoPreset} = {
  LOW_480P: {label: '360p', longerSide: 640, bitRate: 600_000},
  MEDIUM_720P: {label: '720p', longerSide: 1280, bitRate: 1_500_000},
  HIGH_1080P: {label: '1080p', longerSide: 1920, bitRate: 3_500_000},
}

/** The bits that a second of a video's sound takes. */
export const soundBitRate = 96_000
