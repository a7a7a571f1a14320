import {beforeEach, expect, test, vi} from 'vitest'
import type {AddressBar, Entry} from '#/platform/address-bar/AddressBar'
import {Router} from '#/shell/router/Router'

/** A browser's history in memory; moving answers later, as in a browser. */
class FakeHistory implements AddressBar {
  places: string[]
  now = 0
  /** What the browser keeps of each entry, as text. */
  kept: string[] = []
  listener: (location: string, entry: Entry | undefined) => void = () => {}
  constructor(readonly initial = '/') {
    this.places = [initial]
  }
  get entry() {
    const text = this.kept[this.now]
    return text ? (JSON.parse(text) as Entry) : undefined
  }
  show(location: string, entry: Entry, isNew: boolean) {
    this.now = entry.number
    if (isNew) this.places = this.places.slice(0, this.now)
    this.places[this.now] = location
    this.kept[this.now] = JSON.stringify(entry)
  }
  move(steps: number) {
    this.now += steps
    // A browser does not tell of the step that leaves the program.
    queueMicrotask(() => this.places[this.now] && this.listener(this.places[this.now]!, this.entry))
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
  startIn(browser)
}

function startIn(browser: FakeHistory) {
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

test('a link from outside opens on top, and takes nobody’s page away', () => {
  void router.push('/supervisor/bus-edit')
  const typed = router.current
  const pages = () => router.state.pages.slice(1)
  browser.listener('/', undefined)
  expect(pages()).toEqual([typed])
  browser.listener('/supervisor/students', undefined)
  expect(pages()).toMatchObject([typed, {location: '/supervisor/students'}])
  signedIn = false
  browser.listener('/supervisor/buses', undefined)
  expect(pages()).toHaveLength(2)
})

test('a "#" behind the address is no page of its own', async () => {
  void router.push('/supervisor/bus-edit')
  const {pages} = router.state
  browser.places.push('/supervisor/bus-edit')
  browser.move(1)
  await browserDone()
  expect([router.state.pages, browser.now]).toEqual([pages, 1])
})

test('what a menu has opened is one step from the page with the menu', async () => {
  router.interceptBack(() => {})()
  router.replace('/supervisor/calendar')
  void router.push('/downloads')
  browser.move(-1)
  await browserDone()
  expect([shown(), browser.places[browser.now]]).toEqual([['/supervisor/calendar'], '/supervisor/calendar'])
})

/** The window's history stays; the program begins anew. */
function reload() {
  const {places, kept, now} = browser
  browser = Object.assign(new FakeHistory(places[now]), {places, kept, now})
  startIn(browser)
}

test('after a reload the pages are there again, each with the ids that it was opened with', async () => {
  router.go('/supervisor/calendar')
  const student = {id: 's1', user: {id: 'u1', name: 'Huda'}, name: 'Huda', custom_id: 'Huda 7'}
  router.follow('/supervisor/students/detail', student)
  router.follow('/supervisor/bus-trips', 'bus-2')
  const keys = router.state.pages.map(({key}) => key)
  reload()
  expect(router.state.pages.map(({key}) => key)).toEqual(keys)
  expect(JSON.stringify(browser.kept)).not.toContain('Huda')
  expect(shown()).toEqual(['/supervisor/calendar', '/supervisor/students/detail', '/supervisor/bus-trips'])
  expect(router.current?.kept?.ids).toBe('bus-2')
  router.pop()
  await browserDone()
  expect(router.current?.kept?.ids).toEqual({id: 's1', userId: 'u1'})
  expect(browser.now).toBe(2)
  reload()
  browser.move(-2)
  await browserDone()
  expect(shown()).toEqual(['/supervisor/home'])
  browser.move(2)
  await browserDone()
  expect(router.current?.kept?.ids).toEqual({id: 's1', userId: 'u1'})
})

test('after a reload by somebody who may not see the pages, they are gone', () => {
  router.follow('/supervisor/students/detail', {id: 's1'})
  signedIn = false
  reload()
  expect(router.state.pages).toMatchObject([{location: '/login', extra: undefined}])
  expect(router.current?.kept?.ids).toBeUndefined()
})

test('whoever signs in next does not get back to what somebody else has looked at', async () => {
  router.follow('/supervisor/students/detail', {id: 's1'})
  router.follow('/supervisor/subjects')
  vi.useFakeTimers({toFake: ['Date'], now: Date.now() + 1000})
  router.restart('/supervisor/home')
  vi.useRealTimers()
  reload()
  browser.move(-1)
  await browserDone()
  expect(router.current).toMatchObject({location: '/supervisor/students/detail', extra: undefined})
  expect(router.current?.kept).toBeUndefined()
})
