import {mostTextScale} from '#/platform/text-scale/mostTextScale'

/** The text size that the browser's owner has set. Browsers do not apply it to text that is measured in pixels. */
export const ownTextScale =
  typeof getComputedStyle === 'undefined'
    ? 1
    : Math.min(
        Math.max(1, Number.parseFloat(getComputedStyle(document.documentElement).fontSize) / 16),
        mostTextScale,
      )
