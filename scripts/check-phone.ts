import assert from 'node:assert/strict'
import {readdirSync, readFileSync} from 'node:fs'
import path from 'node:path'
import {setTimeout as wait} from 'node:timers/promises'
import texts from '../assets/language/ar.json'
import {startSchoolServer} from '../school-server/SchoolServer'
import {demoPassword} from '../school-server/sample/demoAccounts'
import {TestClient} from '../school-server/testClient'
import {buildForPhone} from './phone/buildForPhone'
import {findBarriers} from './phone/findBarriers'
import type {Members} from './phone/idle'
import type {System} from './phone/systems'
import {VirtualPhone} from './phone/VirtualPhone'

const system: System = process.argv.includes('ios') ? 'ios' : 'android'
const program = await buildForPhone(system)
const school = await startSchoolServer()
const phone = new VirtualPhone(program, school.url, system)

await phone.see(texts['Sign in with your phone'])
assertNoBarriers('The first page')
if (system === 'ios') {
  await phone.tap(texts['Sign in with password'])
  await phone.goBack()
  await phone.see(texts['Sign in with your phone'])
}
await phone.tap(texts['Sign in with password'])
assert.equal(await phone.pressEnter(texts['Email or phone number']), texts.Password)
await phone.tap(texts['Sign in with an SMS code'])
await phone.signIn('owner@school.example', demoPassword)
await phone.see(texts.Overview)
const trip = drive()

const pages = supervisorPages()
for (const page of pages) {
  await phone.open(page)
  assertNoBarriers(page)
  await phone.goBack()
}

// What has come when the line breaks may look like a whole answer.
await school.control('addFault', {on: 'StudentList', times: 1, cutAfterBytes: 900})
await phone.open('/supervisor/students')
await phone.see('باسل العلي')

// Letters were lost here once: a phone tells of each letter and of the caret behind it in the same moment.
await phone.open('/supervisor/notifications/create')
assert.equal(await phone.type(texts['Body (required)'], 'مرحباً بكم'), 'مرحباً بكم')

// An Arabic iPhone turns its sliders round by itself.
await phone.open('/supervisor/school-settings')
assert.equal((await phone.seeView('RNCSlider')).props.inverted, system === 'android')

// A link from outside has opened that page on top: the text that was typed before is still there.
await phone.goBack()
assert.equal(await phone.type(texts['Body (required)'], ''), 'مرحباً بكم')

// Below this field there are only buttons.
await phone.open('/supervisor/excuses')
await phone.tap(new RegExp(`.${texts.Pending}`))
await phone.type(texts['Review Notes'], 'نعم')

// The phone draws a map's markers first.
await phone.open('/supervisor/student-distribution')
await phone.seeView('MLRNLayer')

// A photo's way to a colleague, and from there among one's own, leads through most of what only phones have.
await attachToMessage()
await phone.tap(/^صور وفيديو/)
await phone.tap(texts.Send)
await phone.tap('صورة: 1 من 1')
await phone.enlargePicture()
await phone.tap(texts['attach.saveToGallery'])
await phone.hear(texts['attach.saveToGallery.done'])
assert.equal(phone.photos.held, 0, 'Decoded photos stay in the memory.')

if (system === 'android') {
  // An old phone needs all of its memory for the camera.
  await attachToMessage()
  await phone.tap(/^الكاميرا/)
  phone.endProgram()
  phone.photos.takeWhileEnded()
  phone.start()
  await phone.see(texts.Overview)
  await attachToMessage()
  await phone.tap(texts.Send)
}

// A phone that needs its memory takes the window away, or ends the whole program. What was begun is offered again.
const firstName = texts['First name']
await phone.open('/supervisor/users/create')
await phone.type(firstName, 'هدى')
phone.swipeAway()
phone.start()
await phone.tap('متابعة: هدى')
assert.equal(await phone.type(firstName, ''), 'هدى')
phone.endProgram()
await phone.openMessage({title: 'عذر جديد', body: 'حمّى', event: 'NOTIFICATION_NEW', category: 'EXCUSE'})
await phone.see(texts['Absence Excuses'])
await phone.open('/supervisor/users/create')
await phone.tap('متابعة: هدى')
assert.equal(await phone.type(firstName, ''), 'هدى')
await phone.showWhileLocked({title: 'وصلت الحافلة', event: 'NOTIFICATION_NEW', event_key: 'bus.at_stop'})
await trip

phone.installAnew()
await phone.signIn('0911000003', demoPassword)
await phone.see('رنا النجار')

console.log(
  `The phone version starts, signs in, keeps what is typed, sends a photo, opens ${pages.length} pages and brings to the school what is recorded without a network.`,
)
process.exit()

function assertNoBarriers(page: string): void {
  const barriers = phone.screen.roots.flatMap(root => findBarriers(root))
  assert.deepEqual(barriers, [], page)
}

async function attachToMessage(): Promise<void> {
  await phone.open('/supervisor/messages')
  await phone.tap(/^الكادر/)
  await phone.tap(/رنا النجار/)
  await phone.tap(texts['notif.attach.add'])
}

/** Through a place without a network; then the phone needs its memory, and loads the program again for the next position. */
async function drive(): Promise<void> {
  const driver = '0911000004'
  const phone = new VirtualPhone(program, school.url, system)
  await phone.signIn(driver, demoPassword)
  await phone.see(texts['transport.tripsPage.title'])
  await phone.open('/supervisor/transport-trip')
  await phone.tap(/^حافلة 1/)
  await phone.tap(texts['Start Trip'])
  await phone.tap(texts['Confirm the bus location and start the trip'])
  await phone.see(texts['End Trip'])
  const client = await TestClient.signIn(school, driver)
  const schoolHears = async (what: string, isKnown: (trip: Members) => boolean) => {
    for (const end = Date.now() + 30_000; ; await wait(200)) {
      const trips = '{busTripList(input: {limit: 1}) {items {last_latitude events {event_type}}}}'
      const {busTripList} = await client.ask(trips)
      if (isKnown(busTripList.items[0])) return
      assert(Date.now() < end, `The school does not hear ${what}`)
    }
  }

  phone.hasReception = false
  await phone.tap(new RegExp(`^${texts.Boarded}`))
  await phone.see(texts['Waiting for the network'])
  phone.hasReception = true
  await schoolHears(
    'who got on where there was no network',
    ({events}) => events[0]?.event_type === 'BOARDED',
  )
  if (system === 'ios') return

  await phone.open('/supervisor/notifications')
  phone.swipeAway()
  phone.start()
  await phone.see(texts['End Trip'])

  phone.endProgram()
  phone.moveTo(33.501, 36.3)
  await schoolHears(
    'where the bus is once the phone has ended the program',
    ({last_latitude}) => last_latitude === 33.501,
  )
  phone.start()
  await phone.see(texts['End Trip'])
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
