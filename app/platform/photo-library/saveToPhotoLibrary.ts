import type {LocalFile} from '#/platform/local-files/LocalFile'

/** Puts a copy of a photo or video among the user's own, under this name. Rejects when that is not allowed. */
export type SaveToPhotoLibrary = (file: LocalFile, name: string) => Promise<void>
