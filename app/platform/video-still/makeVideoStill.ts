import type {LocalFile} from '#/platform/local-files/LocalFile'

/** A picture of the video's beginning, as a JPEG file. Rejects when the device cannot read the video. */
export type MakeVideoStill = (video: LocalFile) => Promise<Uint8Array<ArrayBuffer>>
