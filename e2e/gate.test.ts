import type {Page} from '@playwright/test'
import type {SchoolServer} from '../school-server/SchoolServer'
import {TestClient} from '../school-server/testClient'
import {expect, test} from './composer/test'
import {connect} from './connect'
import {signIn as signInPage} from './signIn'

test.use({locale: 'en'})

const hold = (page: Page, card: string) =>
  page.evaluate(id => (globalThis as unknown as {cards: {hold: (id: string) => void}}).cards.hold(id), card)

async function openGate(page: Page) {
  await page.goto('/supervisor/attendance-gate')
  await page.getByRole('button', {name: 'Scan cards'}).click()
  await expect(page.getByText('No cards scanned yet')).toBeVisible()
}

interface Card {
  value: string
  student_user_id: string
}

/** Cards of students whom nobody has marked today. */
async function cardsOfNewcomers(school: SchoolServer, count: number): Promise<Card[]> {
  const owner = await TestClient.signIn(school, '0911000001')
  const {studentCredentialList, attendanceList} = await owner.ask(
    `query ($today: String) {
      studentCredentialList(input: {is_active: true, limit: 500}) {items {value student_user_id}}
      attendanceList(input: {filter: {date_from: $today}, limit: 500}) {items {student_user_id}}
    }`,
    {today: new Intl.DateTimeFormat('en-CA', {timeZone: 'Asia/Damascus'}).format(new Date())},
  )
  const marked = new Set(attendanceList.items.map((record: Card) => record.student_user_id))
  return studentCredentialList.items.filter((card: Card) => !marked.has(card.student_user_id)).slice(0, count)
}

test('two phones at the gate lose no card and count none twice, though the answers are slow', async ({
  page,
  signIn,
  browser,
  school,
}) => {
  const cards = await cardsOfNewcomers(school, 60)
  expect(cards).toHaveLength(60)
  await signIn('0911000001')
  await openGate(page)
  const other = await browser.newPage({locale: 'en', baseURL: process.env.COMPOSER_URL})
  await connect(other, school)
  await signInPage(other, school, '0911000002')
  await openGate(other)

  await school.control('addFault', {on: 'AttendanceScanRecord', times: 100, delayMs: 1200})
  const phones = [page, other]
  for (const [index, {value}] of cards.entries()) {
    const phone = phones[index % 2]!
    await hold(phone, value)
    // The card stays there for a moment.
    await hold(phone, value)
  }
  for (const phone of phones) await expect(phone.getByText('Recorded so far 30').first()).toBeVisible()
  await hold(page, cards[1]!.value)
  await expect(page.getByText('Already recorded')).toBeVisible()
  await expect(page.getByText('Recorded so far 30').first()).toBeVisible()
  await other.close()
})

test('the gate tells a card’s fault from the network’s', async ({page, signIn, school, context}) => {
  const [card] = await cardsOfNewcomers(school, 1)
  await signIn('0911000001')
  await openGate(page)
  await hold(page, '08123456')
  await expect(page.getByText('A phone or bank card — not a student card')).toBeVisible()
  await context.setOffline(true)
  await hold(page, card!.value)
  await expect(page.getByText('Hold the card to the phone again')).toBeVisible()
  await context.setOffline(false)
  // A card that is held on for a while is read once.
  await expect(async () => {
    await hold(page, card!.value)
    await expect(page.getByText('Recorded so far 1').first()).toBeVisible({timeout: 1000})
  }).toPass()
})

test('a phone that stays at the gate overnight begins anew in the morning', async ({
  page,
  signIn,
  school,
}) => {
  const [card] = await cardsOfNewcomers(school, 1)
  await page.clock.install()
  await signIn('0911000001')
  await openGate(page)
  await hold(page, card!.value)
  const count = page.getByRole('heading', {name: 'Recorded so far 1'})
  await expect(count).toBeVisible()
  const day = 24 * 60 * 60
  await school.control('moveClock', {seconds: day})
  await page.clock.fastForward(day * 1000)
  await expect(count).toBeHidden()
})

/** Opens the first student's cards. */
async function openCards(page: Page) {
  await page.goto('/supervisor/students')
  await page
    .getByRole('button')
    .filter({hasText: /\b10\d{3}\b/})
    .first()
    .click()
  await page.getByRole('button', {name: /^Student cards/}).click()
}

test('a card is given to one student, and cancelled', async ({page, signIn}) => {
  await signIn('0911000011')
  await openCards(page)
  await page.getByRole('button', {name: 'Issue a card'}).click()
  await expect(page.getByText('Tap the new card on the phone')).toBeVisible()
  await hold(page, '04ABCDEF012345')
  await expect(page.getByRole('dialog')).toBeHidden()
  const tile = page.getByRole('main').getByText('04ABCDEF…2345')
  await expect(tile).toBeVisible()

  await page.getByRole('button', {name: 'Issue a card'}).click()
  await expect(page.getByText('Tap the new card on the phone')).toBeVisible()
  await hold(page, '04ABCDEF012345')
  await expect(page.getByText('This card is already issued to this student')).toBeVisible()
  await page.getByRole('button', {name: 'Close'}).click()
  // An older card is cancelled already.
  const cancelled = page.getByText('Cancelled', {exact: true})
  await expect(cancelled).toHaveCount(1)
  await page.getByRole('button', {name: /^Cancel card.*2345/}).click()
  await page.getByRole('dialog').getByRole('button', {name: 'Cancel card'}).click()
  await expect(cancelled).toHaveCount(2)
})

test('students get on the bus with their cards', async ({page, signIn, school}) => {
  const driver = await TestClient.signIn(school, '0911000004')
  const {busTemplateStudentList} = await driver.ask(
    '{busTemplateStudentList(template_id: "bustriptemplate-1") {student_user_id}}',
  )
  const riders: readonly string[] = busTemplateStudentList.map(
    (rider: {student_user_id: string}) => rider.student_user_id,
  )
  const owner = await TestClient.signIn(school, '0911000001')
  const {studentCredentialList} = await owner.ask(
    '{studentCredentialList(input: {is_active: true, limit: 500}) {items {value student_user_id}}}',
  )
  const isRider = ({student_user_id}: Card) => riders.includes(student_user_id)
  const aboard: Card = studentCredentialList.items.find(isRider)
  const stranger: Card = studentCredentialList.items.find((card: Card) => !isRider(card))

  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation({latitude: 33.5, longitude: 36.3})
  await signIn('0911000004')
  await page.goto('/supervisor/transport-trip')
  await page.getByRole('button', {name: /^حافلة 1/}).click()
  await page.getByRole('button', {name: 'Start Trip'}).click()
  await page.getByRole('button', {name: 'Confirm the bus location and start the trip'}).click()
  await page.getByRole('button', {name: 'Scan cards'}).click()
  await expect(page.getByText('No cards scanned yet')).toBeVisible()
  await hold(page, stranger.value)
  await expect(page.getByText('Not on this trip')).toBeVisible()
  await hold(page, aboard.value)
  await expect(page.getByText(/ · Boarded$/)).toBeVisible()
  await page.getByRole('button', {name: 'Close'}).click()
  const stop = riders.indexOf(aboard.student_user_id) + 1
  await expect(page.getByRole('button', {name: new RegExp(`^${stop} `)})).toContainText('On the bus')
})
