/*
 * Checks the list of recent documents through the real preferences, first by recording files and
 * then by planting damaged text under the store's key.
 */
import {expect, test} from 'vitest'
import '#/platform/testBrowser'
import type {LocalFile} from '#/platform/local-files/LocalFile'
import {preferences} from '#/platform/preferences'
import {RecentDocumentsStore} from '#/school/files/RecentDocumentsStore'

const store = new RecentDocumentsStore()
/**
 * Only the address and the name are filled in, as record() reads nothing else.
 */
const picked = (...names: string[]) => names.map(name => ({uri: `file:///${name}`, name}) as LocalFile)
const names = () => store.list().map(({filename}) => filename)

test('the last thirty documents are kept, each once, without photos and videos', async () => {
  await store.record(picked(...Array.from({length: 30}, (_, index) => `${index}.pdf`)))
  // Two documents are new at the front and 29 others remain without the old 5.pdf. That makes 31,
  // so 29.pdf drops out.
  await store.record(picked('new.docx', 'photo.jpg', '5.pdf', 'video.mp4'))
  expect(names().slice(0, 4)).toEqual(['new.docx', '5.pdf', '0.pdf', '1.pdf'])
  expect(names()).toHaveLength(30)
  expect(Date.now() - store.list()[0]!.pickedAt.getTime()).toBeLessThan(1000)
})

test('a damaged list gives what can still be read', () => {
  // The empty text counts as an empty list, the second does not parse, and the last two parse to
  // something other than a list.
  for (const text of ['', '{', '{"path": "a"}', 'null']) {
    preferences.set('recent_documents', text)
    expect(store.list()).toEqual([])
  }
  const stored = [
    null,
    5,
    {path: '', filename: 'a.pdf'},
    {path: '/b.pdf', filename: 'b.pdf', pickedAt: 'soon'},
  ]
  preferences.set('recent_documents', JSON.stringify(stored))
  expect(store.list()).toEqual([
    {path: '/b.pdf', filename: 'b.pdf', mimeType: 'application/pdf', pickedAt: new Date(1970, 0, 1)},
  ])
})
