import type {Browser, Page} from '@playwright/test'
import type {SchoolServer} from '../school-server/SchoolServer'
import {TestClient} from '../school-server/testClient'
import {slowDown} from '../scripts/slowDown'
import {button} from './button'
import {connect} from './connect'
import {hold} from './hold'
import {letPass} from './letPass'
import {signIn as signInPage} from './signIn'
import {expect, test} from './test'

const owner = '0911000001'
const head = '0911000002'
const teacher = '0911000003'

test.use({locale: 'en'})

/** The page on the screen: the one below it has the same texts. */
const shown = (page: Page) => page.getByRole('main')
const field = (page: Page) => page.getByRole('textbox', {name: 'Type a message'})

const answerTo = (page: Page, operation: string) =>
  page.waitForResponse(answer => answer.request().postDataJSON()?.operationName === operation)

async function write(page: Page, text: string) {
  await field(page).fill(text)
  await button(page, 'Send message').click()
}

/** Another window of somebody who is signed in. */
async function openWindow(browser: Browser, school: SchoolServer, phone: string) {
  const page = await browser.newPage({locale: 'en', viewport: {width: 412, height: 892}})
  await connect(page, school)
  await signInPage(page, school, phone)
  return page
}

async function openChat(page: Page, home: 'supervisor' | 'teacher', name: RegExp) {
  await page.goto(`/${home}/messages`)
  await page.getByRole('radio', {name: /^Staff/}).click()
  await page.getByRole('main').getByRole('button', {name}).click()
  await expect(field(page)).toBeVisible()
  await expect(page.getByText('Sending')).toBeHidden()
}

/** Two people have written to each other for years: one has the page, the other the returned client. */
async function openLongChat(page: Page, school: SchoolServer, browser: Browser) {
  await school.control('writeForYears', {count: 200})
  await signInPage(page, school, owner)
  await openChat(page, 'supervisor', /سامر الحلبي/)
  const other = await openWindow(browser, school, head)
  await openChat(other, 'supervisor', /هدى الخطيب/)
  await expect(shown(other).getByText(/^200: /)).toBeVisible()
  return other
}

/** Older pages come in above, without end. */
async function scrollTo(page: Page, number: number) {
  const messages = shown(page).getByText(/^\d+: /)
  const message = shown(page).getByText(new RegExp(`^${number}: `))
  await page.mouse.move(200, 400)
  await expect(async () => {
    const inView = await messages.evaluateAll(all =>
      all
        .filter(one => {
          const {top, bottom} = one.getBoundingClientRect()
          return top > 0 && bottom < innerHeight
        })
        .map(one => Number.parseInt(one.textContent, 10)),
    )
    // A slow machine draws nothing on the way, and has gone past the number.
    const isPast = inView.length > 0 && inView.every(each => each < number)
    await page.mouse.wheel(0, isPast ? 300 : -700)
    await expect(message).toBeInViewport({timeout: 300})
  }).toPass({intervals: [50]})
  return message
}

const photo = async (page: Page, name: string) => {
  const encoded = await page.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), {width: 60, height: 60})
    return canvas.toDataURL('image/jpeg').split(',')[1]!
  })
  return {name, mimeType: 'image/jpeg', buffer: Buffer.from(encoded, 'base64')}
}

async function sendPhoto(page: Page, name: string, caption: string) {
  await button(page, 'Add photos or files').click()
  const chooser = page.waitForEvent('filechooser')
  await button(page, /^Photos and videos/).click()
  await (await chooser).setFiles([await photo(page, name)])
  await page.getByPlaceholder('Add a caption').fill(caption)
  await button(page, 'Send').click()
}

test('two people in two windows each see every message once, however bad the network is', async ({
  page,
  school,
  browser,
  signIn,
}) => {
  test.slow()
  await signIn(owner)
  const second = await openWindow(browser, school, owner)
  const [third, fourth] = await Promise.all([
    openWindow(browser, school, teacher),
    openWindow(browser, school, teacher),
  ])
  await Promise.all([
    openChat(page, 'supervisor', /رنا النجار/),
    openChat(second, 'supervisor', /رنا النجار/),
    openChat(third, 'teacher', /هدى الخطيب/),
    openChat(fourth, 'teacher', /هدى الخطيب/),
  ])
  const windows = [page, second, third, fourth]
  const texts: string[] = []
  const say = async (window: Page, text: string) => {
    texts.push(text)
    await write(window, text)
  }

  // The answer is lost; the message is not, and is not sent again.
  await school.control('addFault', {on: 'MessageSend', drop: 'reply', times: 1})
  await say(page, 'First, its answer is lost')
  await say(third, 'Second, at the same time')
  for (const window of windows)
    await expect(shown(window).getByText('First, its answer is lost')).toHaveCount(1)
  // The message never got there: it is back in the field, with the text that was written meanwhile.
  await school.control('addFault', {on: 'MessageSend', status: 503, times: 1})
  await write(second, 'Third, never arrived')
  await field(second).pressSequentially('and more')
  await expect(field(second)).toHaveValue('Third, never arrived\nand more', {timeout: 30_000})
  await button(second, 'Send message').click()
  texts.push('Third, never arrived\nand more')
  // Before the message goes out again, the program looks whether it has arrived after all.
  await expect(shown(third).getByText('Third, never arrived')).toHaveCount(1)

  await school.control('addFault', {on: 'MessageList', status: 503, times: 3})
  await school.control('addFault', {on: 'MessageSend', drop: 'reply', times: 1})
  texts.push('Our garden')
  await sendPhoto(fourth, 'garden.jpg', 'Our garden')
  await expect(shown(page).getByText('Our garden')).toBeVisible({timeout: 30_000})
  await third.context().setOffline(true)
  await write(third, 'Written in a tunnel')
  await expect(field(third)).toHaveValue('Written in a tunnel')
  await say(page, 'Last')
  await third.context().setOffline(false)
  await expect(shown(third).getByText('Last')).toHaveCount(1)
  texts.push('Written in a tunnel')
  await button(third, 'Send message').click()

  for (const window of windows) {
    await expect(window.getByText('Sending')).toBeHidden({timeout: 30_000})
    for (const text of texts) {
      await expect(shown(window).getByText(text.split('\n')[0]!)).toHaveCount(1)
    }
    await expect(button(window, /^Photo: .*Our garden/)).toHaveCount(1)
    await expect(field(window)).toHaveValue('')
  }
  const order = (window: Page) =>
    shown(window)
      .getByText(new RegExp(texts.map(text => text.split('\n')[0]).join('|')))
      .allTextContents()
  const orders = await Promise.all(windows.map(order))
  expect(new Set(orders.map(list => JSON.stringify(list))).size).toBe(1)
  for (const window of [second, third, fourth]) await window.close()
})

test('a draft waits in its conversation, and its refused file is not left out', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(owner)
  await openChat(page, 'supervisor', /رنا النجار/)
  await school.control('addFault', {on: 'POST /files/upload-url', status: 500})
  await button(page, 'Add photos or files').click()
  const chooser = page.waitForEvent('filechooser')
  await button(page, /^File/).click()
  await (await chooser).setFiles([
    {name: 'plan.pdf', mimeType: 'application/pdf', buffer: Buffer.from('The plan')},
  ])
  await expect(button(page, 'plan.pdf: Retry')).toBeVisible({timeout: 30_000})
  await write(page, 'Here is the plan')
  await expect(page.getByRole('alert')).toContainText('An attachment was not uploaded')
  await expect(field(page)).toHaveValue('Here is the plan')

  await page.goBack()
  await page
    .getByRole('main')
    .getByRole('button', {name: /رنا النجار/})
    .click()
  await expect(field(page)).toHaveValue('Here is the plan')
  await school.control('clearFaults')
  await button(page, 'plan.pdf: Retry').click()
  await expect(button(page, 'plan.pdf: Retry')).toBeHidden()
  await expect(async () => {
    await button(page, 'Send message').click()
    await expect(field(page)).toHaveValue('', {timeout: 1000})
  }).toPass()
  await expect(button(page, /^File PDF: .*Here is the plan/)).toBeVisible()
})

test('a photo that was sent off goes out although its sender has left the conversation', async ({
  page,
  school,
  browser,
  signIn,
}) => {
  await signIn(owner)
  await openChat(page, 'supervisor', /رنا النجار/)
  const upload = await hold(page, '', 'files/upload-url')
  await sendPhoto(page, 'garden.jpg', 'On my way')
  await expect(field(page)).toHaveValue('On my way')
  await field(page).press('End')
  await field(page).pressSequentially(' And th')
  await button(page, 'Send message').click()
  await page.goBack()
  upload()
  const other = await openWindow(browser, school, teacher)
  await openChat(other, 'teacher', /هدى الخطيب/)
  await expect(button(other, /^Photo: .*On my way/)).toBeVisible()
  await expect(shown(other).getByText('And th')).toBeHidden()
  // The text in the field is the next message.
  await openChat(page, 'supervisor', /رنا النجار/)
  await expect(field(page)).toHaveValue('And th')
  await other.close()
})

test('an answer that did not get out is marked in the list until it is sent', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(owner)
  await page.goto('/supervisor/messages')
  const row = button(page, /تغيير موقف الحافلة/)
  await row.click()
  await school.control('addFault', {on: 'MessageSend', status: 503})
  await write(page, 'The bus comes at 7:30')
  await page.goBack()
  await expect(row).toContainText('Not sent', {timeout: 20_000})
  await page.reload()
  await expect(row).toContainText('Not sent')
  await school.control('clearFaults')
  await row.click()
  await expect(field(page)).toHaveValue('The bus comes at 7:30')
  await button(page, 'Send message').click()
  await expect(field(page)).toHaveValue('')
  await page.goBack()
  await expect(row).toContainText('The bus comes at 7:30')
  await expect(row).not.toContainText('Not sent')
})

test('what a parent writes while one reads back is told, and unread until it is in sight', async ({
  page,
  school,
  signIn,
}) => {
  await school.control('messageAsParent', {body: `First line\n${'and so on\n'.repeat(60)}`})
  await signIn(owner)
  await page.goto('/supervisor/messages')
  const row = button(page, /تغيير موقف الحافلة/)
  const unread = row.getByLabel('Unread')
  // The school marks as read all that it has by then.
  const markedRead = answerTo(page, 'ConversationMarkRead')
  await row.click()
  await markedRead
  const first = shown(page).getByText('First line')
  await expect(first).toBeVisible()
  await page.mouse.move(200, 400)
  await expect(async () => {
    await page.mouse.wheel(0, -700)
    await expect(button(page, 'Send message')).toBeVisible()
    expect((await first.boundingBox())!.y).toBeGreaterThan(0)
  }).toPass()
  await school.control('messageAsParent', {body: 'Come at once'})
  await expect(page.getByRole('alert')).toContainText('Come at once')
  await page.goBack()
  await expect(unread).toBeVisible()
  await row.click()
  await expect(field(page)).toBeVisible()
  await expect(shown(page).getByText('Come at once')).toBeInViewport()
  await page.goBack()
  await expect(unread).toBeHidden()
})

test('a ticket is answered, questioned, closed and opened again, and others see it at once', async ({
  page,
  school,
  browser,
  signIn,
}) => {
  await signIn(owner)
  const office = await openWindow(browser, school, head)
  for (const window of [page, office]) {
    await window.goto('/supervisor/messages')
    const markedRead = answerTo(window, 'ConversationMarkRead')
    await button(window, /تغيير موقف الحافلة/).click()
    await markedRead
  }
  await office.context().setOffline(true)
  const sent = answerTo(page, 'MessageSend')
  await write(page, 'Which stop do you want?')
  await sent
  // The colleague does not see that yet.
  await school.control('addFault', {on: 'MessageList', status: 503})
  await office.context().setOffline(false)
  await write(office, 'Which stop?')
  await expect(office.getByRole('dialog')).toContainText('You have not read the reply yet')
  await button(office, 'Cancel').click()
  await expect(field(office)).toHaveValue('Which stop?')
  await school.control('clearFaults')

  await button(page, 'Change status').click()
  await page.getByRole('menuitem', {name: 'Close the ticket'}).click()
  for (const window of [page, office]) {
    await expect(window.getByText('Status is now: Closed')).toBeVisible()
    await expect(field(window)).toBeHidden()
  }
  // The colleague's text can still be read and copied.
  await expect(shown(office).getByText('Which stop?')).toBeVisible()
  await button(office, 'Change status').click()
  await office.getByRole('menuitem', {name: 'Reopen'}).click()
  await field(page).pressSequentially('Hello!\nWhich stop?')
  await expect(field(page)).toHaveValue('Hello!\nWhich stop?')
  await expect(field(office)).toHaveValue('Which stop?')
  await office.close()
})

test('nobody writes into a ticket before it is known whether it is closed', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(owner)
  await page.goto('/supervisor/messages')
  await school.control('addFault', {on: 'TicketGet', status: 503})
  await button(page, /تغيير موقف الحافلة/).click()
  await expect(page.getByRole('button', {name: 'Retry'})).toBeVisible()
  await expect(button(page, 'Send message')).toBeDisabled()
  await school.control('clearFaults')
  await page.getByRole('button', {name: 'Retry'}).click()
  await expect(button(page, 'Change status')).toBeVisible()
  await expect(button(page, 'Send message')).toBeEnabled()
})

test('parents are written to in one ticket though its answer is lost', async ({page, school, signIn}) => {
  await signIn(owner)
  await page.goto('/supervisor/messages')
  await button(page, 'New ticket').click()
  await button(page, /^Student/).click()
  await page.getByRole('dialog').getByRole('searchbox').fill('كريم')
  await page.getByRole('dialog').getByRole('button', {name: /^كريم/}).first().click()
  const text = page.getByRole('textbox', {name: 'Write to the student’s parents'})
  await text.fill('He forgot his coat')
  // Somebody who goes back while the ticket is refused can go on with it.
  await school.control('addFault', {on: 'TicketCreate', times: 1, refuse: 'CONFLICT'})
  const refuse = await hold(page, 'TicketCreate')
  await button(page, 'Send').click()
  await page.goBack()
  refuse()
  await expect(page.getByRole('alert')).toBeVisible()
  await button(page, 'New ticket').click()
  await button(page, 'Continue: He forgot his coat').click()
  await expect(text).toHaveValue('He forgot his coat')
  await expect(button(page, /^Student.*كريم/)).toBeVisible()
  await school.control('addFault', {on: 'TicketCreate', drop: 'reply', times: 1})
  await button(page, 'Send').click()
  await expect(button(page, 'Change status')).toBeVisible()
  await page.goBack()
  await expect(shown(page).getByText('He forgot his coat')).toHaveCount(1)
})

test('a ticket that never left is not taken for an older one that reads alike', async ({
  page,
  school,
  signIn,
}) => {
  await signIn(owner)
  await page.goto('/supervisor/messages')
  const text = page.getByRole('textbox', {name: 'Write to the student’s parents'})
  const writeTicket = async (words: string) => {
    await button(page, 'New ticket').click()
    await button(page, /^Student/).click()
    await page.getByRole('dialog').getByRole('searchbox').fill('كريم')
    await page.getByRole('dialog').getByRole('button', {name: /^كريم/}).first().click()
    await text.fill(words)
    await button(page, 'Send').click()
  }
  await writeTicket('He forgot his coat')
  await expect(button(page, 'Change status')).toBeVisible()
  await page.goBack()

  await school.control('addFault', {on: 'TicketCreate', status: 503, times: 1})
  await writeTicket('He forgot his coat')
  await expect(page.getByRole('alert')).toContainText('may have been saved anyway', {timeout: 20_000})
  await expect(text).toHaveValue('He forgot his coat')
  await button(page, 'Send').click()
  await expect(button(page, 'Change status')).toBeVisible()
  await page.goBack()
  await expect(shown(page).getByText('He forgot his coat')).toHaveCount(2)

  // The ticket has arrived, but neither its answer nor the list has: after a change, its writer says which one it is.
  await school.control('addFault', {on: 'TicketCreate', drop: 'reply', times: 1})
  await school.control('addFault', {on: 'TicketList', status: 503})
  await writeTicket('Her cap is here')
  await expect(page.getByRole('alert')).toContainText('may have been saved anyway', {timeout: 20_000})
  await school.control('clearFaults')
  await text.fill('Her cap is in the office')
  await button(page, 'Send').click()
  const question = page.getByRole('dialog', {name: 'Is it one of these?'})
  await expect(question).not.toContainText('He forgot his coat')
  await question.getByRole('button', {name: /Her cap is here/}).click()
  await expect(button(page, 'Change status')).toBeVisible()
  await expect(shown(page).getByText('Her cap is here')).toBeVisible()
})

test('a ticket whose page was loaded again meanwhile is sent all the same, and shown', async ({
  page,
  signIn,
}) => {
  await signIn(owner)
  await page.goto('/supervisor/messages/new-ticket')
  await button(page, /^Student/).click()
  await page.getByRole('dialog').getByRole('searchbox').fill('كريم')
  await page.getByRole('dialog').getByRole('button', {name: /^كريم/}).first().click()
  await page.getByRole('textbox', {name: 'Write to the student’s parents'}).fill('He forgot his coat')
  await page.reload()
  await button(page, 'Continue: He forgot his coat').click()
  await button(page, 'Send').click()
  await expect(button(page, 'Change status')).toBeVisible()
  await expect(shown(page).getByText('He forgot his coat')).toHaveCount(1)
})

test('a ticket to one parent stays one when its page is loaded again, whatever was begun before', async ({
  page,
  signIn,
}) => {
  await signIn(owner)
  await page.goto('/supervisor/messages/new-ticket')
  const text = page.getByRole('textbox', {name: 'Write to the student’s parents'})
  await text.fill('He forgot his coat')
  await expect.poll(() => page.evaluate(() => JSON.stringify(sessionStorage))).toContain('He forgot his coat')
  await page.goto('/supervisor/announcements')
  await button(page, /^Planting day/).click()
  await button(page, 'More options: مازن العلي').click()
  await page.getByText('Message this parent').click()
  await button(page.getByRole('dialog'), 'باسل العلي').click()
  await expect(text).toHaveValue('')
  await page.reload()
  await expect(button(page, /^Student, باسل العلي/)).toBeVisible()
  await expect(text).toHaveValue('')
})

test('whoever reads what was written long ago stays there when something new comes', async ({
  page,
  school,
  browser,
}) => {
  const other = await openLongChat(page, school, browser)

  const old = await scrollTo(page, 120)
  const placeOf = async () => (await old.boundingBox())!.y
  await expect(async () => {
    const before = await placeOf()
    await letPass(page, 300)
    expect(await placeOf()).toBe(before)
  }).toPass()
  const place = await placeOf()
  const isTold = answerTo(page, 'MessageList')
  await write(other, 'Something new\nin two lines')
  await isTold
  await letPass(page, 500)
  expect(Math.abs((await placeOf()) - place)).toBeLessThan(2)
  // The keyboard pushes up the messages above it.
  await page.setViewportSize({width: 412, height: 592})
  await expect.poll(async () => Math.abs((await placeOf()) + 300 - place)).toBeLessThan(2)

  // Writing leads back to the newest, also when the field shrinks again.
  await write(page, 'Here I am again\nwith\nfour\nlines')
  await expect(shown(page).getByText('Here I am again')).toBeInViewport()
  await expect(shown(page).getByText('Something new')).toBeInViewport()
  await other.close()
})

test('older messages come in also after new ones could not be looked for', async ({
  page,
  school,
  browser,
}) => {
  const other = await openLongChat(page, school, browser)
  await school.control('addFault', {on: 'MessageList', refuse: 'CONFLICT'})
  await write(other, 'Something new')
  await expect(shown(page).getByRole('button', {name: 'Retry'})).toBeVisible()
  await school.control('clearFaults')
  await scrollTo(page, 120)
  await other.close()
})

test('messages stay where they are while others are still drawn around them', async ({
  page,
  school,
  signIn,
}) => {
  await school.control('writeForYears', {count: 100})
  await signIn(owner)
  await openChat(page, 'supervisor', /سامر الحلبي/)
  await scrollTo(page, 3)
  // As the scrollbar does it: no row is drawn there yet.
  const farthest = await shown(page).evaluate(async main => {
    const list = [...main.querySelectorAll('div')].findLast(
      one => getComputedStyle(one).overflowY === 'auto' && one.scrollHeight > 5000,
    )!
    list.scrollTop = -6000
    const places = new Map<Element, number[]>()
    for (let frame = 0; frame < 60; frame++) {
      await new Promise(requestAnimationFrame)
      for (const one of list.querySelectorAll('div')) {
        if (one.children.length > 0 || !/^\d+: /.test(one.textContent)) continue
        const {top} = one.getBoundingClientRect()
        if (top > 100 && top < 700) places.set(one, [...(places.get(one) ?? []), top])
      }
    }
    return Math.max(...[...places.values()].map(tops => Math.max(...tops) - Math.min(...tops)))
  })
  expect(farthest).toBeLessThan(5)
})

test('each message is drawn once while one scrolls up and older ones come in', async ({
  page,
  school,
  signIn,
}) => {
  await school.control('writeForYears', {count: 400})
  await signIn(owner)
  await openChat(page, 'supervisor', /سامر الحلبي/)
  await page.evaluate(() => {
    const drawn: string[] = []
    new MutationObserver(changes => {
      for (const {addedNodes} of changes)
        for (const {textContent} of addedNodes) drawn.push(...(textContent?.match(/^\d+(?=: )/) ?? []))
    }).observe(document.body, {childList: true, subtree: true})
    Object.assign(window, {drawn})
  })
  // The device is so slow that messages come in while others are being drawn.
  const devtools = await slowDown(page)
  let drawn: readonly string[] = []
  while (drawn.length <= 40) {
    await devtools.send('Input.synthesizeScrollGesture', {
      x: 200,
      y: 400,
      yDistance: 15_000,
      speed: 3000,
      gestureSourceType: 'mouse',
      preventFling: true,
    })
    drawn = await page.evaluate(() => (window as unknown as {drawn: string[]}).drawn)
  }
  await devtools.detach()
  expect(drawn.length - new Set(drawn).size).toBeLessThan(10)
})

test('a conversation of several people is found by each of them', async ({page, school, signIn}) => {
  const participant_user_ids = await Promise.all(
    [head, teacher].map(async phone => (await TestClient.signIn(school, phone)).ownId()),
  )
  const client = await TestClient.signIn(school, owner)
  await client.change('conversationCreate', {participant_user_ids})
  await signIn(owner)
  await page.goto('/supervisor/messages')
  await page.getByRole('radio', {name: /^Staff/}).click()
  await page.getByRole('searchbox', {name: 'Search for a person'}).fill('رنا')
  await expect(button(shown(page), /سامر الحلبي .* ago/)).toBeHidden()
  await expect(button(shown(page), 'سامر الحلبي')).toBeVisible()
  await expect(button(shown(page), /رنا النجار/)).toBeVisible()
})
