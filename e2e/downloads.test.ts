import {truncateSync, writeFileSync} from 'node:fs'
import path from 'node:path'
import type {Page} from '@playwright/test'
import {attach, expect, test} from './composer/test'

const MB = 1024 * 1024

test.use({locale: 'en'})

test.beforeEach(async ({page, signIn}) => {
  await signIn('0911000001')
  await page.goto('/composer')
})

/** Attaches files and sends them, so that they show below as the attachments of a message do. */
async function send(page: Page, files: Parameters<typeof attach>[2]) {
  await attach(page, 'Photos and videos', files)
  await page.getByRole('button', {name: 'Send', exact: true}).click()
  const sendNow = page.getByRole('button', {name: 'Send now'})
  await expect(sendNow).toBeEnabled({timeout: 20_000})
  await sendNow.click()
}

test('a long download that is cut goes on where it stopped, and the file then opens offline', async ({
  page,
  school,
  folder,
  context,
}) => {
  const video = path.join(folder, 'match.mp4')
  writeFileSync(video, '')
  truncateSync(video, 50 * MB)
  const ranges: (string | undefined)[] = []
  page.on('request', async request => {
    const isDownload = request.method() === 'GET' && request.url().includes('/storage/')
    if (isDownload) ranges.push((await request.allHeaders()).range)
  })
  await school.control('addFault', {on: 'GET /storage', cutAfterBytes: 25 * MB, times: 1})
  await send(page, [video])
  await expect(page.getByRole('button', {name: 'Cancel download'})).toBeVisible()
  await expect(page.getByRole('button', {name: 'Cancel download'})).toBeHidden({timeout: 20_000})
  expect(ranges).toEqual([undefined, expect.stringMatching(/^bytes=\d{7,}-$/)])

  await context.setOffline(true)
  await page.getByRole('button', {name: 'Video'}).last().click()
  await expect(page.getByRole('button', {name: /^Save to/})).toBeVisible()
})
