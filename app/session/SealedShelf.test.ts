/*
 * Checks that SealedShelf brings form contents back after a restart, without passwords and without
 * unreadable data. A restart is played by making a second shelf that loads what the first one
 * wrote. The sealed text is removed before each test.
 */
import {beforeEach, expect, test, vi} from 'vitest'
import '#/platform/testBrowser'
import {sealedText} from '#/platform/sealed-text'
import {SealedShelf} from '#/session/SealedShelf'

const key = 'unsent.form.huda.1'
const kept = (content: unknown) => ({place: ['bus-save', null], content, time: 1, end: Date.now() + 1000})

/** What the next start of the program finds. */
async function findAfterRestart() {
  // A new shelf has nothing from the one that wrote, so whatever it finds was read from storage.
  const shelf = new SealedShelf()
  await shelf.load()
  return shelf.get(key)?.content
}

beforeEach(async () => {
  localStorage.setItem('secure.auth_token', 'token')
  await sealedText.remove()
})

test('what a field holds comes back as it was', async () => {
  const place = {id: 'grade-1', capacity: undefined, days: [0, undefined, null, 2.5]}
  const entries = [
    ['Name', 'الأمل "1"\n'],
    ['Section', undefined],
    ['Grade', place],
  ]
  new SealedShelf().set(key, kept(entries))
  // `set` is not awaited, so the reading is repeated until the text is written. The strict
  // comparison also tells an undefined `capacity` from a missing one.
  await vi.waitFor(async () => expect(await findAfterRestart()).toStrictEqual(entries))
})

test('no password is written down', async () => {
  const parent = {phone: '0933000000', password: 'secret'}
  // The second password lies inside a list, so looking at the top level alone would not be enough.
  new SealedShelf().set(key, kept({first_name: 'Karim', password: 'secret', parentDrafts: [parent]}))
  const found = {first_name: 'Karim', password: '', parentDrafts: [{...parent, password: ''}]}
  await vi.waitFor(async () => expect(await findAfterRestart()).toEqual(found))
})

test('what cannot be read is dropped, and nothing of it stays', async () => {
  // The first and third texts are broken JSON; the other two parse, but do not hold usable
  // entries.
  for (const text of ['{', 'null', '[["a"', '[[1, null]]']) {
    await sealedText.write(text)
    expect(await findAfterRestart()).toBeUndefined()
  }
})
