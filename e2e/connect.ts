import type {Page} from '@playwright/test'
import type {SchoolServer} from '../school-server/SchoolServer'

/** Connects the page with its school service, and returns the list to which the page's errors are added. */
export async function connect(page: Page, school: SchoolServer): Promise<readonly string[]> {
  const errors: string[] = []
  page.on('pageerror', error => errors.push(error.stack ?? error.message))
  page.on('console', message => {
    const {url} = message.location()
    // Browsers also report refused and lost answers, and that there is no network: tests cause these on purpose.
    const isMeant = url.startsWith(school.url) || message.text().includes('ERR_INTERNET_DISCONNECTED')
    if (message.type() === 'error' && !isMeant) errors.push(`${message.text()} (${url})`)
  })
  await page.addInitScript(apiUrl => Object.assign(globalThis, {SCHOOL_SETTINGS: {apiUrl}}), school.url)
  return errors
}
