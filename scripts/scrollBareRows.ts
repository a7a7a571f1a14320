import type {Browser} from '@playwright/test'
import {scroll} from './scroll'

/** Rows without any program tell how far the machine itself is at rest. */
export async function scrollBareRows(browser: Browser) {
  const page = await browser.newPage({viewport: {width: 412, height: 892}})
  await page.setContent(
    `<div style="height: 100vh; overflow: auto">${'<p style="height: 60px">row</p>'.repeat(5000)}</div>`,
  )
  const frames = await scroll(page, 3000)
  await page.close()
  return frames
}
