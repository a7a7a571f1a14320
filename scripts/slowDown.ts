import type {Page} from '@playwright/test'

/** How many times slower than this machine's an old phone's processor is taken to be. */
export const slowdown = 4

export async function slowDown(page: Page, rate = slowdown) {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', {rate})
  return devtools
}
