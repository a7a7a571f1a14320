import type {Page} from '@playwright/test'

/** The page for somebody who has set the browser's text so many times as large. */
export const enlargeText = (page: Page, times: number): Promise<unknown> =>
  page.addInitScript(percent => {
    // Before the program runs, which reads the size once.
    document.addEventListener(
      'readystatechange',
      () => {
        document.documentElement.style.fontSize = `${percent}%`
      },
      {once: true},
    )
  }, 100 * times)
