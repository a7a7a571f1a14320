import {appendFileSync, truncateSync, writeFileSync} from 'node:fs'
import path from 'node:path'
import type {Page} from '@playwright/test'
import type {SchoolServer} from '../school-server/SchoolServer'
import {attach, expect, test} from './composer/test'

const MB = 1024 * 1024

test.use({locale: 'en'})

test.beforeEach(async ({page, signIn}) => {
  await signIn('0911000001')
  await page.goto('/composer')
})

const sendButton = (page: Page) => page.getByRole('button', {name: 'Send now'})

/** The school's ids for the attachments, once all are uploaded. */
async function uploadedIds(page: Page): Promise<readonly string[]> {
  await expect(sendButton(page)).toBeEnabled({timeout: 50_000})
  return (await page.getByTestId('ids').textContent())!.split(' ')
}

/** A file as the school has it now. */
async function storedFile(page: Page, school: SchoolServer, fileId: string, quality = '') {
  const token = await page.evaluate(() => localStorage.getItem('secure.auth_token'))
  const headers = {authorization: `Bearer ${token}`}
  const address = await fetch(`${school.url}/files/${fileId}/url${quality}`, {headers})
  const answer = await fetch((await address.json()).url)
  return {type: answer.headers.get('content-type'), bytes: Buffer.from(await answer.arrayBuffer())}
}

/** A photo as a browser's canvas makes it, with the place where it was taken written into it. */
async function takePhoto(page: Page, width: number, height: number) {
  const encoded = await page.evaluate(
    ([width, height]) => {
      const canvas = Object.assign(document.createElement('canvas'), {width, height})
      const context = canvas.getContext('2d')!
      for (let stripe = 0; stripe < 4000; stripe++) {
        context.fillStyle = `hsl(${stripe * 47} 80% 50%)`
        context.fillRect((stripe * 7919) % width!, (stripe * 104729) % height!, 40, 40)
      }
      return canvas.toDataURL('image/jpeg', 0.95).split(',')[1]!
    },
    [width, height],
  )
  const photo = Buffer.from(encoded, 'base64')
  const place = Buffer.from('\xff\xe1\x00\x1eExif\0\0MM\0*GPS 33.51 36.29', 'latin1')
  return Buffer.concat([photo.subarray(0, 20), place, photo.subarray(20)])
}

test('photos are looked at, captioned and sent without their place', async ({page, school}) => {
  const photo = await takePhoto(page, 3000, 2000)
  const noPhoto = Buffer.from('<script>alert(1)</script>')
  await attach(page, 'Photos and videos', [
    {name: 'trip.jpg', mimeType: 'image/jpeg', buffer: photo},
    {name: 'wrong.jpg', mimeType: 'image/jpeg', buffer: photo},
    {name: 'renamed.jpg', mimeType: 'image/jpeg', buffer: noPhoto},
  ])
  await expect(page.getByRole('heading', {name: '1 of 3'})).toBeVisible()
  await expect(page.getByRole('alert')).toHaveText(
    'One picture cannot be shown. Remove it or choose another.',
  )
  await page.getByRole('button', {name: 'wrong.jpg'}).click()
  await expect(page.getByRole('heading', {name: '2 of 3'})).toBeVisible()
  await page.getByRole('button', {name: 'Delete'}).click()
  const caption = page.getByPlaceholder('Add a caption')
  await caption.fill('  Our trip')
  await caption.press('Enter')
  await caption.pressSequentially('to the lake ')
  await page.getByRole('button', {name: 'Send', exact: true}).click()

  await expect(page.getByLabel('Message')).toHaveValue('Our trip\nto the lake')
  const [tripId, renamedId] = await uploadedIds(page)
  const standard = await storedFile(page, school, tripId!)
  const high = await storedFile(page, school, tripId!, '?quality=high')
  expect(standard.bytes.length).toBeLessThan(high.bytes.length / 1.3)
  for (const {type, bytes} of [standard, high]) {
    expect(type).toBe('image/jpeg')
    expect(bytes.includes('GPS')).toBe(false)
  }
  // Others may be able to open a picture that cannot be shown here: it arrives unchanged, with its own name.
  expect(await storedFile(page, school, renamedId!)).toEqual({type: 'image/jpeg', bytes: noPhoto})
})

test('twenty-five files go one after another; more are not taken', async ({page, school}) => {
  const files = Array.from({length: 27}, (_, index) => ({
    name: `marks ${index}.csv`,
    mimeType: 'text/csv',
    buffer: Buffer.from(`marks of class ${index}`),
  }))
  await attach(page, 'File', files)
  await expect(page.getByRole('alert')).toHaveText('You can attach up to 25 files')
  const ids = await uploadedIds(page)
  expect(new Set(ids).size).toBe(25)
  expect((await storedFile(page, school, ids[24]!)).bytes.toString()).toBe('marks of class 24')

  await page.getByRole('button', {name: 'Attach'}).click()
  await expect(page.getByRole('button', {name: 'Photos and videos'})).toBeHidden()
})

test('a long video survives a cut connection, and does not say where it was recorded', async ({
  page,
  school,
  folder,
}) => {
  const video = path.join(folder, 'match.mp4')
  const place = '+33.5138+036.2765/'
  const details = Buffer.from(`\0\0\0\u002Amoov\0\0\0\u0022udta\0\0\0\u001A\u00A9xyz${place}`, 'latin1')
  const picture = Buffer.from('\0\0\0\0mdat')
  picture.writeUInt32BE(50 * MB - details.length)
  writeFileSync(video, picture)
  truncateSync(video, 50 * MB - details.length)
  appendFileSync(video, details)
  await school.control('addFault', {on: 'PUT /storage', cutAfterBytes: 25 * MB, times: 1})
  await attach(page, 'Photos and videos', [video])
  await page.getByRole('button', {name: 'Send', exact: true}).click()
  await expect(page.getByRole('img', {name: /^Uploading .\d+%.$/})).toBeVisible()
  await expect(sendButton(page)).toBeDisabled()
  const [id] = await uploadedIds(page)
  const {bytes} = await storedFile(page, school, id!)
  expect(bytes.length).toBe(50 * MB)
  expect(bytes.includes(place)).toBe(false)
})

test('a file that failed can be sent again or taken out, and holds up no other', async ({page, school}) => {
  const file = (name: string) => ({name, mimeType: 'application/pdf', buffer: Buffer.from(name)})
  await school.control('addFault', {on: 'PUT /storage', status: 500, times: 1})
  await school.control('addFault', {on: 'POST /files/upload-url', delayMs: 300})
  await attach(page, 'File', [file('first.pdf'), file('second.pdf'), file('third.pdf'), file('last.pdf')])
  await page.getByRole('button', {name: 'Remove third.pdf'}).click()
  await page.getByRole('button', {name: 'first.pdf: Retry'}).click()
  const stored = (await uploadedIds(page)).map(id => storedFile(page, school, id))
  const texts = (await Promise.all(stored)).map(({bytes}) => bytes.toString())
  expect(texts).toEqual(['first.pdf', 'second.pdf', 'last.pdf'])
})

test('leaving the page ends what is on its way', async ({page, school}) => {
  await school.control('addFault', {on: 'PUT /storage', delayMs: 20_000})
  const ended = page.waitForEvent('requestfailed', request => request.method() === 'PUT')
  const started = page.waitForRequest(request => request.method() === 'PUT')
  await attach(page, 'File', [{name: 'a.pdf', mimeType: 'application/pdf', buffer: Buffer.from('a')}])
  await started
  await page.evaluate(() => history.back())
  await ended
})
