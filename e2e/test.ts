import {test as base, expect, type Route} from '@playwright/test'
import {type SchoolServer, startSchoolServer} from '../school-server/SchoolServer'
import {connect} from './connect'
import {signIn} from './signIn'

interface Fixtures {
  /** A school service of the test's own, with a fresh sample school. */
  readonly school: SchoolServer
  /** Signs in with an account's phone number without the sign-in pages; open a page afterwards. */
  readonly signIn: (phone: string) => Promise<void>
}

const slowness = Number(process.env.SLOW_ANSWERS ?? 0)

const lag = Number(process.env.SLOW_PAGE ?? 0)

/** The page is behind the test that looks at it: a closed sheet is still there for so many milliseconds. */
function delayTimers(lag: number) {
  const {setTimeout} = window
  const later = (act: TimerHandler, wait = 0, ...given: unknown[]) =>
    setTimeout(act, Math.max(wait, lag), ...given)
  Object.assign(window, {setTimeout: later})
}

/** Answers come late, and in another order than their requests. */
async function delay(route: Route) {
  await new Promise(resolve => setTimeout(resolve, Math.random() * slowness))
  // The page may have been left meanwhile.
  await route.fallback().catch(() => {})
}

/**
 * The program in a browser: `page.goto('/login')` opens it at a path. Language and theme follow the device,
 * so a file or group of tests chooses them with `test.use({locale: 'en', colorScheme: 'dark'})`.
 * An error in the page or on its console fails the test.
 */
export const test = base.extend<Fixtures>({
  baseURL: process.env.PROGRAM_URL,

  // biome-ignore lint/correctness/noEmptyPattern: the test runner reads here which fixtures are needed
  school: async ({}, use) => {
    const school = await startSchoolServer()
    await use(school)
    await school.close()
  },

  page: async ({page, school}, use) => {
    if (slowness) await page.context().route('**/graphql', delay)
    const errors = await connect(page, school)
    if (lag) await page.addInitScript(delayTimers, lag)
    await use(page)
    expect(errors).toEqual([])
  },

  signIn: async ({page, school}, use) => use(phone => signIn(page, school, phone)),
})

export {expect}
