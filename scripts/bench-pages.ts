import {chromium} from '@playwright/test'
import {routeTable} from '#/shell/routeTable'
import {buildProgram} from '../e2e/buildProgram'
import {connect} from '../e2e/connect'
import {findBrowser} from '../e2e/findBrowser'
import {serveFolder} from '../e2e/serveFolder'
import {signIn} from '../e2e/signIn'
import {startSchoolServer} from '../school-server/SchoolServer'

const owner = '0911000001'

/**
 * The code that an owner's browser fetches who opens one page after the other, and how much of it is there already,
 * since several files bring it. Target: at most a twelfth, however many pages there are.
 */
export async function benchPages() {
  const program = await serveFolder(await buildProgram())
  const school = await startSchoolServer()
  const browser = await chromium.launch(findBrowser())
  const page = await browser.newPage({baseURL: program.url})
  await connect(page, school)
  await signIn(page, school, owner)

  const files: Promise<string>[] = []
  page.on('response', answer => answer.url().endsWith('.js') && files.push(answer.text()))
  await page.goto('/supervisor/home')
  await page.waitForTimeout(1500)
  const started = files.length

  const pages = [...routeTable.values()].filter(({without}) => !without)
  for (const {path} of pages) {
    await page.evaluate(address => {
      history.pushState(null, '', address)
      dispatchEvent(new PopStateEvent('popstate', {state: null}))
    }, path)
    await page.waitForTimeout(300)
  }
  const texts = await Promise.all(files)
  await browser.close()
  await school.close()
  program.close()

  const known = new Set<string>()
  const twice = new Map<string, number>()
  let fetched = 0
  for (const [index, text] of texts.entries()) {
    for (const [id, size] of modulesIn(text)) {
      if (index >= started) fetched += size
      if (known.has(id)) twice.set(id, (twice.get(id) ?? 0) + size)
      known.add(id)
    }
  }
  const repeated = [...twice.values()].reduce((sum, size) => sum + size, 0)
  return {
    'pages opened': pages.length,
    'fetched for them (KB)': Math.round(fetched / 1024),
    'of that again (KB)': Math.round(repeated / 1024),
  }
}

/** Each module's number and size. The bundler writes one a line: `__d(function(…){…},12,[3,4]);` */
const modulesIn = (file: string) =>
  file.split(/^(?=__d\()/m).flatMap(text => {
    const id = text.match(/.*\},(\d+),[[{]/s)?.[1]
    return id ? [[id, text.length] as const] : []
  })
