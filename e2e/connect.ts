import type {Page} from '@playwright/test'
import type {SchoolServer} from '../school-server/SchoolServer'

/** Gives the page its school service, and returns the list that the page's errors go to. */
export async function connect(page: Page, school: SchoolServer): Promise<readonly string[]> {
  const errors: string[] = []
  page.on('pageerror', error => errors.push(error.stack ?? error.message))
  page.on('console', message => {
    const {url} = message.location()
    // The browser itself reports what the service refused or dropped, and that there is no network:
    // tests do that on purpose.
    const isMeant = url.startsWith(school.url) || message.text().includes('ERR_INTERNET_DISCONNECTED')
    if (message.type() === 'error' && !isMeant) errors.push(`${message.text()} (${url})`)
  })
  await page.addInitScript(apiUrl => Object.assign(globalThis, {SCHOOL_SETTINGS: {apiUrl}}), school.url)
  return errors
}
