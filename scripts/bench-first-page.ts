import path from 'node:path'
import {type Browser, chromium} from '@playwright/test'
import {buildProgram} from '../e2e/buildProgram'
import {findBrowser} from '../e2e/findBrowser'
import {serveFolder} from '../e2e/serveFolder'
import {exportForBrowsers} from './exportForBrowsers'

const runs = 9
const slowdown = 4

/** The program's first page beside an empty page on the same toolkit, on a slow processor. Target: 1.45 or less. */
export async function benchFirstPage() {
  const emptyFolder = path.join('dist', 'empty-page')
  await exportForBrowsers(emptyFolder, 'scripts/EmptyPage.tsx')
  const empty = await serveFolder(emptyFolder)
  const program = await serveFolder(await buildProgram())
  const browser = await chromium.launch(findBrowser())

  const visits = {empty: [] as Visit[], program: [] as Visit[]}
  // In turns, so that other work of the machine slows both alike.
  for (let run = 0; run < runs; run++) {
    visits.empty.push(await visit(browser, empty.url, '[role=heading]'))
    visits.program.push(await visit(browser, program.url, 'input'))
  }

  await browser.close()
  empty.close()
  program.close()

  const compare = (figure: keyof Visit) => {
    const [emptyPage, firstPage] = [visits.empty, visits.program].map(list =>
      median(list.map(one => one[figure])),
    )
    return {
      'empty page': emptyPage,
      'first page': firstPage,
      ratio: Number((firstPage! / emptyPage!).toFixed(2)),
    }
  }
  return {'JavaScript (KB)': compare('kilobytes'), 'usable after (ms)': compare('milliseconds')}
}

interface Visit {
  readonly kilobytes: number
  readonly milliseconds: number
}

/** Opens a page with an empty cache and waits until what the selector names is drawn and answers. */
async function visit(browser: Browser, url: string, selector: string): Promise<Visit> {
  const page = await browser.newPage()
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', {rate: slowdown})

  await page.addInitScript(wanted => {
    const observer = new MutationObserver(() => {
      if (!document.querySelector(wanted)) return
      observer.disconnect()
      requestAnimationFrame(() => setTimeout(() => performance.mark('usable')))
    })
    observer.observe(document, {childList: true, subtree: true})
  }, selector)
  await page.goto(url)
  const usable = await page.waitForFunction(() => performance.getEntriesByName('usable')[0]?.startTime)

  const milliseconds = (await usable.jsonValue())!
  const bytes = await page.evaluate(scriptBytesUntil, milliseconds)
  const result = {kilobytes: Math.round(bytes / 1024), milliseconds: Math.round(milliseconds)}
  await page.close()
  return result
}

/** Scripts that come later prepare the next page. */
const scriptBytesUntil = (time: number) =>
  (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
    .filter(({initiatorType, startTime}) => initiatorType === 'script' && startTime < time)
    .reduce((sum, script) => sum + script.decodedBodySize, 0)

const median = (values: readonly number[]) =>
  [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]!
