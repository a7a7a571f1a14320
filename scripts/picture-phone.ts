import {mkdirSync, readFileSync, writeFileSync} from 'node:fs'
import path from 'node:path'
import {parseArgs} from 'node:util'
import {chromium, type Page} from '@playwright/test'
import {findBrowser} from '../e2e/findBrowser'
import {serveFolder} from '../e2e/serveFolder'
import {startSchoolServer} from '../school-server/SchoolServer'
import {demoPassword} from '../school-server/sample/demoAccounts'
import {buildForPhone} from './phone/buildForPhone'
import {type PhoneSetup, usualPhone} from './phone/PhoneSetup'
import {type PhoneDrawing, preparePhoneDrawing} from './phone/phoneDrawing'
import {systems} from './phone/systems'
import {VirtualPhone} from './phone/VirtualPhone'
import type {View} from './phone/VirtualScreen'

/*
 * Takes pictures of the phone version's pages into dist/pictures, laid out as on phones:
 *   npm run pictures:phone -- /supervisor/home /supervisor/students --as 0911000001
 * With --text 1.6 it is a small one, and its text is set so many times as large; with --ios it is an iPhone. With
 * --whole it is as high as the page is long. With --catalogue the shared components are on show at /login.
 */
const font = (file: string) =>
  `data:font/ttf;base64,${readFileSync(`node_modules/@expo-google-fonts/${file}.ttf`, 'base64')}`
const fonts = {
  Tajawal: font('tajawal/400Regular/Tajawal_400Regular'),
  'Tajawal-Medium': font('tajawal/500Medium/Tajawal_500Medium'),
  'Tajawal-Bold': font('tajawal/700Bold/Tajawal_700Bold'),
  OpenSans: font('open-sans/400Regular/OpenSans_400Regular'),
  'OpenSans-Medium': font('open-sans/600SemiBold/OpenSans_600SemiBold'),
  'OpenSans-Bold': font('open-sans/700Bold/OpenSans_700Bold'),
}
declare const phoneDrawing: PhoneDrawing
/** In points: lists of hundreds go on beyond it. */
const longestPicture = 10_000

const {positionals, values} = parseArgs({
  allowPositionals: true,
  options: {
    as: {type: 'string', default: '0911000001'},
    catalogue: {type: 'boolean'},
    ios: {type: 'boolean'},
    whole: {type: 'boolean'},
    text: {type: 'string', default: '1'},
  },
})
if (positionals.length === 0) {
  console.error('Of which pages? npm run pictures:phone -- /supervisor/home')
  process.exit(1)
}
const system = values.ios ? 'ios' : 'android'
const textScale = Number(values.text)
const usual = {...usualPhone, textScale, ...(textScale > 1 ? {width: 360, height: 640} : {})}
const setups: {readonly [name: string]: PhoneSetup} = {
  'ar-light': usual,
  'ar-dark': {...usual, colors: 'dark'},
  'en-light': {...usual, language: 'en'},
  'en-dark': {...usual, language: 'en', colors: 'dark'},
  'ar-wide': {...usual, width: 800, height: 1200},
}
const folder = path.join('dist', 'pictures')
mkdirSync(folder, {recursive: true})

const program = await buildForPhone(system, values.catalogue ? 'e2e/catalogue/main.tsx' : undefined)
const school = await startSchoolServer()
const engine = await serveFolder('node_modules/yoga-layout/dist')
const browser = await chromium.launch(findBrowser())

for (const [name, setup] of Object.entries(setups)) {
  const phone = new VirtualPhone(program, school.url, system, setup)
  if (!values.catalogue) await phone.signIn(values.as, demoPassword)
  const page = await drawingPage(phone, setup)
  for (const address of positionals) {
    await phone.open(address)
    const file = path.join(folder, `${address.slice(1).replaceAll(/\W+/g, '-')}-${system}-${name}.png`)
    writeFileSync(file, await (values.whole ? wholePicture : settledPicture)(phone, page))
    console.log(file)
  }
  phone.endProgram()
}
process.exit()

/** Lays out what the phone shows from now on. */
async function drawingPage(phone: VirtualPhone, {width, height, textScale}: PhoneSetup): Promise<Page> {
  const page = await browser.newPage({viewport: {width, height}})
  await page.goto(`${engine.url}/src/index.js`)
  // The tool that runs this script has functions call `__name`.
  await page.evaluate('globalThis.__name = one => one')
  await page.evaluate(preparePhoneDrawing, {
    engine: `${engine.url}/src/index.js`,
    fonts,
    textScale,
    bars: systems[system].bars,
  })
  phone.screen.layOut = async views =>
    new Map(await page.evaluate(all => phoneDrawing.layOut(all), plain(views)))
  return page
}

/** A list draws its next rows only after the screen has grown. */
async function wholePicture(phone: VirtualPhone, page: Page): Promise<Buffer> {
  const size = page.viewportSize()!
  let picture = await settledPicture(phone, page)
  for (let height = size.height; height < longestPicture; ) {
    const hidden = await page.evaluate(() => phoneDrawing.hiddenHeight())
    if (hidden < 1) break
    height = Math.min(Math.ceil(height + hidden), longestPicture)
    await page.setViewportSize({...size, height})
    picture = await settledPicture(phone, page)
  }
  await page.setViewportSize(size)
  return picture
}

/** A page may measure itself and change once more. */
async function settledPicture(phone: VirtualPhone, page: Page): Promise<Buffer> {
  for (let before: Buffer = Buffer.alloc(0); ; await page.waitForTimeout(200)) {
    await phone.screen.tellFrames()
    await page.evaluate(all => phoneDrawing.draw(all), plain(phone.screen.roots))
    const picture = await page.screenshot()
    if (picture.equals(before)) return picture
    before = picture
  }
}

function plain(views: readonly View[]): readonly View[] {
  return JSON.parse(JSON.stringify(views, (name, part) => (name === 'handle' ? undefined : part)))
}
