import type {LocalFile} from '#/platform/local-files/LocalFile'

/** Hands a file to the program that the device has for its type; `name` is what the user knows it by. */
export type OpenWithPlatform = (file: LocalFile, about: {name: string; mimeType: string}) => Promise<void>
