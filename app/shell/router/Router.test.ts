import {beforeEach, expect, test, vi} from 'vitest'
import type {AddressBar} from '#/platform/address-bar/AddressBar'
import {Router} from '#/shell/router/Router'

/** A browser's history in memory; moving answers later, as in a browser. */
class FakeHistory implements AddressBar {
  places: string[]
  now = 0
  listener: (location: string, entry: number | undefined) => void = () => {}
  entry: number | undefined = undefined
  constructor(readonly initial = '/') {
    this.places = [initial]
  }
  show(location: string, entry: number, isNew: boolean) {
    if (isNew) this.places = this.places.slice(0, entry)
    this.places[entry] = location
    this.now = entry
  }
  move(steps: number) {
    this.now += steps
    // Nobody hears of the step that leaves the program.
    queueMicrotask(() => this.places[this.now] && this.listener(this.places[this.now]!, this.now))
  }
  listen(listener: typeof this.listener) {
    this.listener = listener
    return () => {}
  }
  pressBack = () => false
  listenToBackButton(goBack: () => boolean) {
    this.pressBack = goBack
    return () => {}
  }
}

const tabs = ['/supervisor/home', '/supervisor/calendar']
let browser: FakeHistory
let router: Router
let signedIn: boolean

function start(initial?: string) {
  browser = new FakeHistory(initial)
  router = new Router(browser)
  router.start(
    {
      redirect: location => (!signedIn && location !== '/login' ? '/login' : undefined),
      pageOf: path => (tabs.includes(path) ? 'home tabs' : path),
    },
    '/supervisor/home',
  )
}

const shown = () => router.state.pages.map(page => page.location)
const browserDone = () => new Promise(resolve => setTimeout(resolve))

beforeEach(() => {
  signedIn = true
  start()
})

test('a page that was pushed answers when it is left, with what it was left with', async () => {
  const answer = router.follow('/supervisor/subjects?year=1', {gradeId: '1'})
  expect(shown()).toEqual(['/supervisor/home', '/supervisor/subjects?year=1'])
  router.pop('saved')
  expect(await answer).toBe('saved')
  await browserDone()
  expect([shown(), browser.now]).toEqual([['/supervisor/home'], 0])
})

test('the browser’s back and forward keep what a page was opened with', async () => {
  const answer = router.push('/supervisor/subjects', {gradeId: '7'})
  browser.move(-1)
  expect(await answer).toBeUndefined()
  expect(shown()).toEqual(['/supervisor/home'])
  browser.move(1)
  await browserDone()
  expect(router.current).toMatchObject({location: '/supervisor/subjects', extra: {gradeId: '7'}})
})

test('tabs of one home share their page, and going elsewhere replaces the stack', () => {
  const home = router.current!.key
  void router.push('/supervisor/subjects')
  router.go('/supervisor/calendar')
  expect(router.state.pages).toMatchObject([{location: '/supervisor/calendar', key: home}])
  router.go('/supervisor/subjects')
  expect(shown()).toEqual(['/supervisor/subjects'])
})

test('going to the place that is shown adds no step to go back', () => {
  router.go('/supervisor/calendar')
  router.go('/supervisor/calendar')
  expect(browser.places).toEqual(['/supervisor/home', '/supervisor/calendar'])
})

test('a redirect takes the place of the whole stack, also when it is asked again', () => {
  void router.push('/supervisor/subjects')
  signedIn = false
  router.refresh()
  expect(shown()).toEqual(['/login'])
  void router.push('/supervisor/subjects')
  expect(shown()).toEqual(['/login'])
})

test('a page can keep the back button to itself, in the program and in the browser', async () => {
  void router.push('/supervisor/students/create')
  const ask = vi.fn()
  const stop = router.interceptBack(ask)
  browser.pressBack()
  browser.move(-1)
  await browserDone()
  expect(ask).toHaveBeenCalledTimes(2)
  expect([shown(), browser.now]).toEqual([['/supervisor/home', '/supervisor/students/create'], 1])
  stop()
  expect(browser.pressBack()).toBe(true)
  expect(browser.pressBack()).toBe(false)
})

test('on a window’s first page, back closes what is open, and only then leaves the program', async () => {
  const close = vi.fn()
  const stop = router.interceptBack(close)
  browser.move(-1)
  await browserDone()
  expect(close).toHaveBeenCalledOnce()
  stop()
  browser.move(-1)
  await browserDone()
  expect([shown(), browser.now]).toEqual([['/supervisor/home'], -1])
})

test('what a menu has opened is one step from the page with the menu', async () => {
  router.interceptBack(() => {})()
  router.replace('/supervisor/calendar')
  void router.push('/downloads')
  browser.move(-1)
  await browserDone()
  expect([shown(), browser.places[browser.now]]).toEqual([['/supervisor/calendar'], '/supervisor/calendar'])
})

test('after a reload in the middle of the history, back still leads somewhere', async () => {
  browser = new FakeHistory('/supervisor/subjects')
  browser.entry = 3
  browser.places = ['/login', '/supervisor/home', '/supervisor/calendar', '/supervisor/subjects']
  browser.now = 3
  router = new Router(browser)
  router.start({redirect: () => undefined, pageOf: path => path}, '/supervisor/home')
  browser.move(-1)
  await browserDone()
  expect(shown()).toEqual(['/supervisor/calendar'])
})
