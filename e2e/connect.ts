import type {Page} from '@playwright/test'
import type {SchoolServer} from '../school-server/SchoolServer'

/** Gives the page its school service, and returns the list that the page's errors go to. */
export async function connect(page: Page, school: SchoolServer): Promise<readonly string[]> {
  const errors: string[] = []
  page.on('pageerror', error => errors.push(error.stack ?? error.message))
  page.on('console', message => {
    // The browser itself reports requests that the service refused or dropped, which tests do on purpose.
    const {url} = message.location()
    if (message.type() === 'error' && !url.startsWith(school.url)) errors.push(`${message.text()} (${url})`)
  })
  await page.addInitScript(apiUrl => Object.assign(globalThis, {SCHOOL_SETTINGS: {apiUrl}}), school.url)
  return errors
}
