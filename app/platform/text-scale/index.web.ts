import {mostTextScale} from '#/platform/text-scale/mostTextScale'

/** What the browser's owner has set for text, of which a browser leaves out text that is measured in pixels. */
export const ownTextScale =
  typeof getComputedStyle === 'undefined'
    ? 1
    : Math.min(
        Math.max(1, Number.parseFloat(getComputedStyle(document.documentElement).fontSize) / 16),
        mostTextScale,
      )
