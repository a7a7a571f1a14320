import type {Page} from '@playwright/test'

/** As after a look at another program: a tested page is never out of sight by itself. */
export const comeBack = (page: Page): Promise<void> =>
  page.evaluate(() => {
    for (const state of ['hidden', 'visible']) {
      Object.defineProperty(document, 'visibilityState', {value: state, configurable: true})
      document.dispatchEvent(new Event('visibilitychange'))
    }
  })
