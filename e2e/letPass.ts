import type {Page} from '@playwright/test'

/** Waits by the page's own timers: all that the program was to do by then is done, however slow the machine. */
export const letPass = (page: Page, milliseconds: number): Promise<void> =>
  page.evaluate(time => new Promise<void>(resolve => setTimeout(resolve, time)), milliseconds)
