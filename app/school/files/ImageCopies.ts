import {compressImage} from '#/platform/image-compression'
import type {WritableImageType} from '#/platform/image-compression/compressImage'
import {temporaryFiles} from '#/platform/local-files'
import type {LocalFile} from '#/platform/local-files/LocalFile'
import {type PhotoQuality, photoPresets} from '#/school/files/mediaQualities'
import {stripImageMetadata} from '#/school/files/stripImageMetadata'

/** One copy to send. */
export interface UploadCopy {
  readonly file: LocalFile
  readonly mimeType: string
}

const shorterSides = [2048, 1600, 1280, 1024, 800, 640]
const qualities = [85, 70, 55]

/** The copies of one picture that can be sent. They are deleted by `release`. */
export class ImageCopies {
  readonly #made: LocalFile[] = []

  constructor(private readonly original: UploadCopy) {}

  release(): void {
    for (const file of this.#made.splice(0)) temporaryFiles.remove(file)
  }

  /** The picture without the camera's notes; undefined when the two cannot be told apart. */
  async stripped(): Promise<UploadCopy | undefined> {
    const {file, mimeType} = this.original
    const bytes = stripImageMetadata(await file.bytes())
    if (!bytes) return undefined
    const stripped = temporaryFiles.create(file.name, bytes)
    this.#made.push(stripped)
    return {file: stripped, mimeType}
  }

  /** The best copy of the preset's size or below that has at most `limit` bytes. */
  compressToPreset(quality: PhotoQuality, limit = Number.POSITIVE_INFINITY): Promise<UploadCopy | undefined> {
    const preset = photoPresets[quality]
    const type = this.original.mimeType === 'image/png' ? 'image/png' : 'image/jpeg'
    return this.#search(type, Math.min(limit, preset.limit), preset.shrink)
  }

  /** The best copy of the picture's own type that has at most `limit` bytes; other types become JPEG. */
  compressToLimit(limit: number): Promise<UploadCopy | undefined> {
    const {mimeType} = this.original
    const type = mimeType === 'image/png' || mimeType === 'image/webp' ? mimeType : 'image/jpeg'
    return this.#search(type, limit)
  }

  async #search(
    type: WritableImageType,
    limit: number,
    most: {readonly shorterSide?: number; readonly quality?: number} = {},
  ): Promise<UploadCopy | undefined> {
    try {
      for (const shorterSide of compressionCandidates(shorterSides, most.shorterSide)) {
        // PNG knows no quality.
        for (const quality of type === 'image/png' ? [100] : compressionCandidates(qualities, most.quality)) {
          const file = await compressImage(this.original.file, {type, quality, shorterSide})
          this.#made.push(file)
          if (file.size > 0 && file.size <= limit) return {file, mimeType: type}
        }
      }
    } catch {
      // The device cannot read or write such a picture.
    }
    return type === 'image/png' ? this.#search('image/jpeg', limit, most) : undefined
  }
}

/** The preset's own value first, then the usual ones below it. */
const compressionCandidates = (usual: readonly number[], own = Number.POSITIVE_INFINITY) =>
  [own, ...usual.filter(value => value < own)].filter(Number.isFinite)
