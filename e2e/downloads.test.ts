import {truncateSync, writeFileSync} from 'node:fs'
import path from 'node:path'
import type {Page} from '@playwright/test'
import {attach, expect, test} from './composer/test'
import {connect} from './connect'
import {listKeptFiles} from './listKeptFiles'

const MB = 1024 * 1024

test.use({locale: 'en'})

test.beforeEach(async ({page, signIn}) => {
  await signIn('0911000001')
  await page.goto('/composer')
  await expect(page.getByRole('button', {name: 'Attach'})).toBeVisible()
})

/** The part of a file for which each download asks; undefined for all of it. */
function watchRanges(page: Page): readonly (string | undefined)[] {
  const ranges: (string | undefined)[] = []
  page.on('request', async request => {
    const isDownload = request.method() === 'GET' && request.url().includes('/storage/')
    if (isDownload) ranges.push((await request.allHeaders()).range)
  })
  return ranges
}

function writeVideo(folder: string, megabytes: number): string {
  const video = path.join(folder, `${megabytes} MB.mp4`)
  writeFileSync(video, '')
  truncateSync(video, megabytes * MB)
  return video
}

/** Attaches files and sends them, so that they show below as the attachments of a message do. */
async function send(page: Page, files: Parameters<typeof attach>[2]) {
  await attach(page, 'Photos and videos', files)
  await page.getByRole('button', {name: 'Send', exact: true}).click()
  const sendNow = page.getByRole('button', {name: 'Send now'})
  await expect(sendNow).toBeEnabled({timeout: 50_000})
  await sendNow.click()
}

test('a long download that is cut goes on where it stopped, and the file then opens offline', async ({
  page,
  school,
  folder,
  context,
}) => {
  test.slow()
  const ranges = watchRanges(page)
  await school.control('addFault', {on: 'GET /storage', cutAfterBytes: 25 * MB, times: 1})
  await send(page, [writeVideo(folder, 50)])
  await expect(page.getByRole('button', {name: 'Cancel download'})).toBeVisible()
  await expect(page.getByRole('button', {name: 'Cancel download'})).toBeHidden({timeout: 50_000})
  expect(ranges).toEqual([undefined, expect.stringMatching(/^bytes=\d{7,}-$/)])

  await context.setOffline(true)
  await page.getByRole('button', {name: 'Video'}).last().click()
  await expect(page.getByRole('button', {name: /^Save to/})).toBeVisible()
})

test('what the user waits for goes on after a reload; a file that has changed comes anew', async ({
  page,
  school,
  folder,
}) => {
  await school.control('addFault', {on: 'GET /storage', cutAfterBytes: 6 * MB, times: 1})
  await send(page, [writeVideo(folder, 12)])
  await page.getByRole('button', {name: 'Video'}).last().click()
  const [fileId] = (await page.getByTestId('ids').textContent())!.split(' ')
  await school.control('replaceFile', {file_id: fileId, text: 'new'})
  // The file's address is good for a quarter of an hour.
  await school.control('moveClock', {seconds: 20 * 60})
  await page.goto('/downloads')
  await expect(page.getByText('1 file')).toContainText('3 B')
})

/** A video of one red picture. */
const video = Buffer.from(
  'GkXfo59ChoEBQveBAULygQRC84EIQoKEd2VibUKHgQJChYECGFOAZwEAAAAAAAG/EU2bdLpNu4tTq4QVSalmU6yBoU27i1OrhBZUrmtTrIHGTbuMU6uEElTDZ1OsggEMTbuMU6uEHFO7a1OsggGp7AEAAAAAAABZAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAAVSalmoCrXsYMPQkBNgIRMYXZmV0GETGF2ZkSJiECPQAAAAAAAFlSua8GuAQAAAAAAADjXgQFzxYgAAAAAAAAAAZyBACK1nIN1bmSIgQCGhVZfVlA4g4EBI+ODhDuaygDgibCBELqBEJqBAhJUw2fRc3POY8CLY8WIAAAAAAAAAAFnyJhFo4dFTkNPREVSRIeLTGF2YyBsaWJ2cHhnyKJFo4hEVVJBVElPTkSHlDAwOjAwOjAxLjAwMDAwMDAwMAAAH0O2dcLngQCjvYEAAIDwAgCdASoQABAAAEcIhYWImYSIAgICdaoD+AP6Ag1N7gD+/W7z/+Rv4+dG/8jj//xKnuOJ4//8RoAcU7trkbuPs4EAt4r3gQHxggFi8IED',
  'base64',
)

test('kept files are sorted by their kind, and deleted one by one or all at once', async ({page}) => {
  const file = (name: string) => ({name, mimeType: '', buffer: Buffer.from(name)})
  await send(page, [{name: 'a.webm', mimeType: '', buffer: video}, file('b.gif'), file('c.gif')])
  await expect(page.getByRole('button', {name: /^Photo:/})).toHaveCount(2)
  await expect(page.getByRole('button', {name: /^(Cancel d|D)ownload/})).toHaveCount(0)
  await expect.poll(() => listKeptFiles(page)).toContainEqual(expect.stringContaining('video_stills'))
  await page.goto('/downloads')
  await page.getByRole('button', {name: 'Videos (1)'}).click()
  await expect(page.getByRole('button', {name: /^Photo:/})).toHaveCount(0)
  await page.getByRole('button', {name: 'More options'}).click()
  await page.getByRole('menuitem', {name: 'Delete'}).click()
  await page.getByRole('dialog').getByRole('button', {name: 'Delete', exact: true}).click()
  await expect(page.getByRole('button', {name: /^Photo:/})).toHaveCount(2)
  await expect.poll(() => listKeptFiles(page)).toHaveLength(2)

  await page.getByRole('button', {name: 'Delete all'}).click()
  await page.getByRole('dialog').getByRole('button', {name: 'Delete', exact: true}).click()
  await expect(page.getByText('No downloaded files yet')).toBeVisible()
  await page.reload()
  await expect(page.getByText('No downloaded files yet')).toBeVisible()
})

test('an opened file can be saved from its window for as long as that is there', async ({page}) => {
  await page.clock.install()
  await send(page, [{name: 'plan.txt', mimeType: 'text/plain', buffer: Buffer.from('the plan')}])
  const opening = page.waitForEvent('popup')
  await page.getByRole('button', {name: /^File/}).last().click()
  const address = (await opening).url()
  await page.clock.runFor('05:00')
  expect(await page.evaluate(async address => (await fetch(address)).text(), address)).toBe('the plan')
})

test('files open where the browser keeps no blobs, as in a private window of Safari', async ({page}) => {
  await page.addInitScript(() => {
    const {put} = IDBObjectStore.prototype
    IDBObjectStore.prototype.put = function (value, key) {
      if (!(value instanceof Blob)) return put.call(this, value, key)
      put.call(this, 'what makes the next one fail', key)
      return this.add(value, key)
    }
  })
  await page.reload()
  await send(page, [{name: 'a.webm', mimeType: '', buffer: video}])
  await expect.poll(() => listKeptFiles(page)).toContainEqual(expect.stringContaining('video_stills'))
})

test('a file that has come opens also where the browser stores none', async ({page}) => {
  await page.addInitScript(() => {
    const {put} = IDBObjectStore.prototype
    IDBObjectStore.prototype.put = function (value, key) {
      if (this.name === 'pieces') throw new DOMException('Not here', 'QuotaExceededError')
      return put.call(this, value, key)
    }
  })
  await page.reload()
  await send(page, [{name: 'a.gif', mimeType: '', buffer: Buffer.from('a')}])
  await page
    .getByRole('button', {name: /^Photo/})
    .last()
    .click()
  await expect(page).toHaveURL(/media-viewer/)
})

test('windows that are open side by side show what any of them keeps or deletes', async ({
  page,
  context,
  school,
}) => {
  const other = await context.newPage()
  await connect(other, school)
  await other.goto('/downloads')
  await expect(other.getByText('No downloaded files yet')).toBeVisible()
  await page.bringToFront()
  await send(page, [{name: 'a.gif', mimeType: '', buffer: Buffer.from('a')}])
  const photo = other.getByRole('button', {name: /^Photo:/})
  await expect(photo).toBeVisible()

  await page.goto('/downloads')
  await page.getByRole('button', {name: 'Delete all'}).click()
  await page.getByRole('dialog').getByRole('button', {name: 'Delete', exact: true}).click()
  await expect(photo).toBeHidden()
})

test('signing out stops what is on its way for good', async ({page, school, signIn, folder}) => {
  await school.control('addFault', {on: 'GET /storage', cutAfterBytes: 6 * MB, times: 1})
  await send(page, [writeVideo(folder, 12)])
  await page.getByRole('button', {name: 'Video'}).last().click()
  await school.control('addFault', {on: 'GET /storage', status: 503})
  await page.goto('/supervisor/home')
  await page.getByRole('button', {name: 'Menu', exact: true}).click()
  await page.getByRole('button', {name: 'Logout'}).click()
  await expect(page).toHaveURL('/login')
  await school.control('clearFaults')

  const ranges = watchRanges(page)
  await signIn('0911000001')
  await page.goto('/downloads')
  await expect(page.getByText('No downloaded files yet')).toBeVisible()
  expect(ranges).toEqual([])
})

test('a full device is named as the reason', async ({page, folder}) => {
  // How much a browser counts as used changes from one moment to the next: it is full after the first piece.
  await page.addInitScript(() => {
    const {put} = IDBObjectStore.prototype
    IDBObjectStore.prototype.put = function (value, key) {
      if (this.name === 'pieces' && (key as [string, number])[1] > 0)
        throw new DOMException('Full', 'QuotaExceededError')
      return put.call(this, value, key)
    }
  })
  await page.reload()
  await send(page, [writeVideo(folder, 12)])
  await page.getByRole('button', {name: 'Video'}).last().click()
  await expect(page.getByRole('alert')).toHaveText('Not enough space on this device')
})

test.describe('on an iPhone, which never tells Wi-Fi from mobile data', () => {
  test.use({
    userAgent:
      'Mozilla/5.0 (iPhone; CPU iPhone OS 15_8 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/15.6 Mobile/15E148 Safari/604.1',
  })

  test('photos come by themselves, and nobody speaks of Wi-Fi', async ({page}) => {
    const file = (name: string) => ({name, mimeType: '', buffer: Buffer.from(name)})
    await send(page, [file('a.gif'), file('b.mp4')])
    await expect.poll(() => listKeptFiles(page)).toEqual([expect.stringMatching(/^attachments.*gif$/)])
    await page.goto('/downloads')
    await page.getByRole('button', {name: /^Download attachments automatically: Photos always/}).click()
    await expect(page.getByRole('radio')).toHaveCount(2)
    await expect(page.getByText('Wi-Fi')).toHaveCount(0)
    await page.getByRole('radio', {name: /^Only when I ask/}).click()
    await page.reload()
    await expect(page.getByRole('button', {name: /Only when I ask/})).toBeVisible()
  })
})
