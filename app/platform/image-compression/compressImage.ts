import type {LocalFile} from '#/platform/local-files/LocalFile'

/** The picture types that every device can write. */
export type WritableImageType = 'image/jpeg' | 'image/png' | 'image/webp'

interface ImageChange {
  readonly type: WritableImageType
  /** From 1 to 100. */
  readonly quality: number
  /** The shorter side shrinks to so many pixels; a smaller picture keeps its size. */
  readonly shorterSide: number
}

/**
 * Writes the picture anew: upright, and without the camera's notes. The answer is a temporary file. Rejects when the
 * device cannot read the picture.
 */
export type CompressImage = (image: LocalFile, change: ImageChange) => Promise<LocalFile>

/** How much smaller the picture gets. */
export const scaleFor = (shorterSide: number, {width, height}: {width: number; height: number}): number =>
  Math.min(1, shorterSide / Math.min(width, height))
