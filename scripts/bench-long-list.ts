import {chromium} from '@playwright/test'
import {buildProgram} from '../e2e/buildProgram'
import {findBrowser} from '../e2e/findBrowser'
import {serveFolder} from '../e2e/serveFolder'
import {scroll} from './scroll'
import {scrollBareRows} from './scrollBareRows'

/**
 * Scrolls through 5,000 rows, and a table of 60 rows and 30 columns, on a slow processor. Target: no frame takes
 * longer than 50 ms.
 */
export async function benchLongList() {
  const program = await serveFolder(await buildProgram('catalogue'))
  const browser = await chromium.launch(findBrowser())
  const page = await browser.newPage({viewport: {width: 412, height: 892}, locale: 'ar'})
  await page.goto(`${program.url}/login-password`)
  await page.getByText('ليلى الأحمد 3', {exact: true}).waitFor()

  const table = await browser.newPage({viewport: {width: 412, height: 892}, locale: 'ar'})
  await table.goto(`${program.url}/login-password?table`)
  await table.getByRole('row').nth(60).waitFor()

  const results = {
    'bare rows (3000 px/s)': await scrollBareRows(browser),
    'reading (800 px/s)': await scroll(page, 800),
    'looking for a name (3000 px/s)': await scroll(page, 3000),
    'flinging (10000 px/s)': await scroll(page, 10000),
    'table, down (800 px/s)': await scroll(table, 800),
    'table, sideways (400 px/s)': await scroll(table, 400, 'xDistance'),
  }
  await browser.close()
  program.close()
  return results
}
