import type {BackgroundDownloads} from '#/platform/background-downloads/BackgroundDownloads'

/** A browser fetches nothing for a page that is closed. */
export const backgroundDownloads: BackgroundDownloads | undefined = undefined
