import type {LocalFile} from '#/platform/local-files/LocalFile'

/** Hands a file to the device's program for its type; `name` is the one that the user knows. */
export type OpenWithPlatform = (file: LocalFile, about: {name: string; mimeType: string}) => Promise<void>
