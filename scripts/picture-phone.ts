import {mkdirSync, readFileSync, writeFileSync} from 'node:fs'
import path from 'node:path'
import {parseArgs} from 'node:util'
import {chromium} from '@playwright/test'
import {findBrowser} from '../e2e/findBrowser'
import {serveFolder} from '../e2e/serveFolder'
import {startSchoolServer} from '../school-server/SchoolServer'
import {demoPassword} from '../school-server/sample/demoAccounts'
import {buildForPhone} from './phone/buildForPhone'
import {type PhoneDrawing, preparePhoneDrawing} from './phone/phoneDrawing'
import {VirtualPhone} from './phone/VirtualPhone'
import {screenSize, type View} from './phone/VirtualScreen'

/*
 * Takes pictures of the phone version's pages into dist/pictures, laid out as on phones:
 *   npm run pictures:phone -- /supervisor/home /supervisor/students --as 0911000001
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

const {positionals, values} = parseArgs({
  allowPositionals: true,
  options: {as: {type: 'string', default: '0911000001'}, ios: {type: 'boolean'}},
})
const system = values.ios ? 'ios' : 'android'
const folder = path.join('dist', 'pictures')
mkdirSync(folder, {recursive: true})

const school = await startSchoolServer()
const phone = new VirtualPhone(await buildForPhone(system), school.url, system)
const engine = await serveFolder('node_modules/yoga-layout/dist')
const browser = await chromium.launch(findBrowser())
const page = await browser.newPage({viewport: screenSize})

await phone.tap('الدخول بكلمة المرور')
await phone.signIn(values.as, demoPassword)

await page.goto(`${engine.url}/src/index.js`)
// What runs this script gives functions their names by it.
await page.evaluate('globalThis.__name = one => one')
await page.evaluate(preparePhoneDrawing, {engine: `${engine.url}/src/index.js`, fonts})
phone.screen.layOut = async views =>
  new Map(await page.evaluate(all => phoneDrawing.layOut(all), plain(views)))

for (const address of positionals) {
  await phone.open(address)
  const file = path.join(folder, `${address.slice(1).replaceAll(/\W+/g, '-')}-${system}.png`)
  writeFileSync(file, await settledPicture())
  console.log(file)
}
process.exit()

/** What a page measures of itself may change it once more. */
async function settledPicture(): Promise<Buffer> {
  for (let before: Buffer = Buffer.alloc(0); ; await page.waitForTimeout(200)) {
    await page.evaluate(all => phoneDrawing.draw(all), plain(phone.screen.roots))
    const picture = await page.screenshot()
    if (picture.equals(before)) return picture
    before = picture
  }
}

function plain(views: readonly View[]): readonly View[] {
  return JSON.parse(JSON.stringify(views, (name, part) => (name === 'handle' ? undefined : part)))
}
