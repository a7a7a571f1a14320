import {mkdirSync, writeFileSync} from 'node:fs'
import path from 'node:path'
import {parseArgs} from 'node:util'
import {type BrowserContextOptions, chromium, type Page} from '@playwright/test'
import {startSchoolServer} from '../school-server/SchoolServer'
import {buildProgram} from './buildProgram'
import {connect} from './connect'
import {enlargeText} from './enlargeText'
import {findBrowser} from './findBrowser'
import {serveFolder} from './serveFolder'
import {signIn} from './signIn'

/*
 * Takes pictures of pages into dist/pictures, to look at them:
 *   npm run pictures -- /login /supervisor/home --as 0911000001
 * With --whole the window is as high as the page is long. With --catalogue the shared components are on show at /login.
 * With --text 1.6 a phone is small, and its text is set so many times as large.
 * With --beside assets/pages.jpg one picture has them all, in Arabic and English by turns.
 */
const {positionals, values} = parseArgs({
  allowPositionals: true,
  options: {
    as: {type: 'string'},
    whole: {type: 'boolean'},
    catalogue: {type: 'boolean'},
    text: {type: 'string', default: '1'},
    beside: {type: 'string'},
  },
})
if (positionals.length === 0) {
  console.error('Of which pages? npm run pictures -- /supervisor/home --as 0911000001')
  process.exit(1)
}

const textScale = Number(values.text)
const phone = textScale > 1 ? {width: 360, height: 640} : {width: 412, height: 892}
const views: Record<string, BrowserContextOptions> = {
  'ar-light': {locale: 'ar', viewport: phone},
  'ar-dark': {locale: 'ar', viewport: phone, colorScheme: 'dark'},
  'en-light': {locale: 'en', viewport: phone},
  'en-dark': {locale: 'en', viewport: phone, colorScheme: 'dark'},
  'ar-wide': {locale: 'ar', viewport: {width: 1200, height: 800}},
  'en-wide': {locale: 'en', viewport: {width: 1366, height: 650}},
}
const folder = path.join('dist', 'pictures')
mkdirSync(folder, {recursive: true})

const program = await serveFolder(await buildProgram(values.catalogue ? 'catalogue' : undefined))
const school = await startSchoolServer()
const browser = await chromium.launch(findBrowser())
// Windows at a desk have scroll bars that take room.
const deskBrowser = await chromium.launch({...findBrowser(), ignoreDefaultArgs: ['--hide-scrollbars']})

if (values.beside) await drawBeside(values.beside)
else for (const view of Object.keys(views)) await drawEach(view)

await browser.close()
await deskBrowser.close()
await school.close()
program.close()

async function open(view: string) {
  const isWide = view.endsWith('wide')
  const page = await (isWide ? deskBrowser : browser).newPage({
    baseURL: program.url,
    timezoneId: 'Asia/Damascus',
    ...views[view],
  })
  const errors = await connect(page, school)
  await enlargeText(page, textScale)
  if (values.as) await signIn(page, school, values.as)
  return {page, errors}
}

async function drawEach(view: string) {
  const {page, errors} = await open(view)
  for (const address of positionals) {
    await page.goto(address)
    if (values.whole) await showWhole(page)
    const file = path.join(folder, `${address.slice(1).replaceAll(/\W+/g, '-') || 'start'}-${view}.png`)
    writeFileSync(file, await settledPicture(page))
    const {pathname} = new URL(page.url())
    const isAstray = pathname !== address.replace(/\?.*/, '')
    console.log([file, ...(isAstray ? [`leads on to ${pathname}`] : []), ...errors].join('\n  '))
  }
  await page.close()
}

/** All pages in one picture, in Arabic and English by turns. */
async function drawBeside(file: string) {
  const windows = [await open('ar-light'), await open('en-light')]
  const pictures: string[] = []
  for (const [index, address] of positionals.entries()) {
    const {page} = windows[index % 2]!
    await page.goto(address)
    pictures.push(`data:image/png;base64,${(await settledPicture(page)).toString('base64')}`)
  }
  const sheet = await browser.newPage({viewport: {width: 260 * pictures.length, height: 540}})
  await sheet.setContent(`
    <body style="margin: 0; display: flex; gap: 20px; padding: 20px; background: #dfe7e8">
      ${pictures.map(one => `<img src="${one}" style="width: 235px; border-radius: 16px">`).join('')}
    </body>`)
  await sheet.screenshot({path: file, type: 'jpeg', quality: 80})
}

/** Makes the window so high that nothing has to be scrolled. */
async function showWhole(page: Page) {
  await settledPicture(page)
  const hidden = await page.evaluate(() =>
    Math.max(...[...document.querySelectorAll('div')].map(one => one.scrollHeight - one.clientHeight)),
  )
  const {width, height} = page.viewportSize()!
  await page.setViewportSize({width, height: height + hidden})
}

/** The page once two pictures in a row are alike: by then all of it has been loaded. */
async function settledPicture(page: Page) {
  const take = () => page.screenshot({animations: 'disabled'})
  let picture = await take()
  for (let attempt = 0; attempt < 20; attempt++) {
    await page.waitForTimeout(400)
    const next = await take()
    if (next.equals(picture)) break
    picture = next
  }
  return picture
}
