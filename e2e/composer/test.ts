import {mkdtempSync, rmSync} from 'node:fs'
import {tmpdir} from 'node:os'
import path from 'node:path'
import type {Page} from '@playwright/test'
import {test as base, expect} from '../test'

/** The program with a composer page of its own, and a folder with files to pick. */
export const test = base.extend<object, {readonly folder: string}>({
  baseURL: process.env.COMPOSER_URL,
  folder: [
    // biome-ignore lint/correctness/noEmptyPattern: the test runner reads here which fixtures are needed
    async ({}, use) => {
      const folder = mkdtempSync(path.join(tmpdir(), 'picked-files-'))
      await use(folder)
      rmSync(folder, {recursive: true})
    },
    {scope: 'worker'},
  ],
})

/** Picks files for the composer's message, from where the user would. */
export async function attach(page: Page, source: string, files: Parameters<Page['setInputFiles']>[1]) {
  await page.getByRole('button', {name: 'Attach'}).click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', {name: source}).click()
  await (await chooser).setFiles(files as string[])
}

export {expect}
