import assert from 'node:assert/strict'
import {readdirSync, readFileSync} from 'node:fs'
import path from 'node:path'
import {setTimeout as wait} from 'node:timers/promises'
import {startSchoolServer} from '../school-server/SchoolServer'
import {demoPassword} from '../school-server/sample/demoAccounts'
import {TestClient} from '../school-server/testClient'
import {buildForPhone} from './phone/buildForPhone'
import {findBarriers} from './phone/findBarriers'
import type {System} from './phone/systems'
import {VirtualPhone} from './phone/VirtualPhone'

const system: System = process.argv.includes('ios') ? 'ios' : 'android'
const program = await buildForPhone(system)
const school = await startSchoolServer()
const phone = new VirtualPhone(program, school.url, system)

await phone.see('الدخول برقم الهاتف')
if (system === 'ios') {
  await phone.tap('الدخول بكلمة المرور')
  // An iPhone has no button for it.
  await phone.swipeBack()
  await phone.see('الدخول برقم الهاتف')
}
await phone.signIn('owner@school.example', demoPassword)
await phone.see('نظرة عامة')
// Only Android phones go on with it by themselves.
const trip = system === 'android' ? driveUnseen() : undefined

const pages = supervisorPages()
for (const page of pages) {
  await phone.open(page)
  assert.deepEqual(
    phone.screen.roots.flatMap(root => findBarriers(root)),
    [],
    page,
  )
}

// Letters were lost here once: a phone tells of each one and of the caret behind it in the same moment.
await phone.open('/supervisor/notifications/create')
assert.equal(await phone.type('النص', 'مرحباً بكم'), 'مرحباً بكم')

// The phone draws a map's markers first.
await phone.open('/supervisor/student-distribution')
await phone.seeView('MLRNLayer')

// A photo's way to a colleague, and from there among one's own, leads through most of what only phones have.
await attachToMessage()
await phone.tap(/^صور وفيديو/)
await phone.tap('إرسال')
await phone.tap('صورة: 1 من 1')
await phone.tap('حفظ في معرض الجهاز')
await phone.hear('تم الحفظ في معرض الجهاز')
assert.equal(phone.photos.held, 0, 'Decoded photos stay in the memory.')

if (system === 'android') {
  // An old phone needs all of its memory for the camera.
  await attachToMessage()
  await phone.tap(/^الكاميرا/)
  phone.endProgram()
  phone.photos.takeWhileEnded()
  phone.start()
  await phone.see('نظرة عامة')
  await attachToMessage()
  await phone.tap('إرسال')
}

// A phone that needs its memory takes the window away, or ends the whole program.
const isBack = 'استُعيد ما أدخلته سابقاً ولم يُحفظ'
await phone.open('/supervisor/bus-edit')
await phone.type('اسم الحافلة', 'الأمل')
phone.swipeAway()
phone.start()
await phone.see(isBack)
phone.endProgram()
await phone.openMessage({title: 'عذر جديد', body: 'حمّى', event: 'NOTIFICATION_NEW', category: 'EXCUSE'})
await phone.see('أعذار الغياب')
await phone.open('/supervisor/bus-edit')
await phone.see(isBack)
assert.equal(await phone.type('اسم الحافلة', ''), 'الأمل')
await trip

phone.installAnew()
await phone.signIn('0911000003', demoPassword)
await phone.see('رنا النجار')

console.log(
  `The phone version starts, signs in, keeps what is typed, sends a photo, opens ${pages.length} pages and goes on unseen.`,
)
process.exit()

async function attachToMessage(): Promise<void> {
  await phone.open('/supervisor/messages')
  await phone.tap(/^الكادر/)
  await phone.tap(/رنا النجار/)
  await phone.tap('إضافة صور أو ملفات')
}

/** A phone that needs its memory ends the program in the middle of a trip, and loads it again for the next position. */
async function driveUnseen(): Promise<void> {
  const driver = '0911000004'
  const phone = new VirtualPhone(program, school.url, system)
  await phone.signIn(driver, demoPassword)
  await phone.see('الرحلات')
  await phone.open('/supervisor/transport-trip')
  await phone.tap(/^حافلة 1/)
  await phone.tap('بدء الرحلة')
  await phone.tap('تأكيد الموقع وبدء الرحلة')
  await phone.see('إنهاء الرحلة')
  await phone.open('/supervisor/notifications')
  phone.swipeAway()
  phone.start()
  await phone.see('إنهاء الرحلة')

  phone.endProgram()
  phone.moveTo(33.501, 36.3)
  const client = await TestClient.signIn(school, driver)
  const findBus = () => client.ask('{busTripList(input: {limit: 1}) {items {last_latitude}}}')
  for (const end = Date.now() + 30_000; ; await wait(200)) {
    const {busTripList} = await findBus()
    if (busTripList.items[0].last_latitude === 33.501) break
    assert(Date.now() < end, 'The school does not hear where the bus is once the phone has ended the program')
  }
  phone.start()
  await phone.see('إنهاء الرحلة')
}

/** A page that needs a record leads to the one where it is chosen. */
function supervisorPages(): readonly string[] {
  const files = readdirSync('app/features', {recursive: true, encoding: 'utf8'})
  return files
    .filter(file => path.basename(file) === 'routes.ts')
    .flatMap(
      file =>
        readFileSync(path.join('app/features', file), 'utf8').match(/(?<=path: ')\/supervisor\S+(?=')/g) ??
        [],
    )
}
