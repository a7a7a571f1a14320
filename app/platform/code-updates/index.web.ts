import type {CodeUpdates} from '#/platform/code-updates/CodeUpdates'

/** A browser fetches the newest program each time it opens the page. */
export const codeUpdates: CodeUpdates = {
  isAvailable: false,
  hasNews: async () => false,
  fetch: async () => {},
}
