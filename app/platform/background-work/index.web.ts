import type {BackgroundWork} from '#/platform/background-work/BackgroundWork'

/** A browser runs nothing for a page that is closed. */
export const backgroundWork: BackgroundWork = {
  define() {},
  request() {},
}
