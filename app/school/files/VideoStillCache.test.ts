/*
 * Checks the cache's queue and its files together, with a maker of pictures that finishes or fails
 * only when the test says so.
 */
import {expect, test} from 'vitest'
import {MemoryFolder} from '#/platform/file-folder/MemoryFolder'
import type {LocalFile} from '#/platform/local-files/LocalFile'
import {VideoStillCache} from '#/school/files/VideoStillCache'

const settled = () => new Promise(resolve => setTimeout(resolve))

test('two pictures are made at a time, each once; half a one from an earlier run is made again', async () => {
  // One finished picture, one empty file and one leftover under a temporary name; only the first
  // counts as made.
  const folder = new MemoryFolder({
    'made.jpg': {text: 'made'},
    'a.jpg': {text: ''},
    'b.jpg.new': {text: 'half'},
  })
  const making: {
    name: string
    finish: (bytes: Uint8Array<ArrayBuffer>) => void
    fail: (error: Error) => void
  }[] = []
  const make = ({name}: LocalFile) =>
    new Promise<Uint8Array<ArrayBuffer>>((finish, fail) => making.push({name, finish, fail}))
  const cache = new VideoStillCache(make, folder)
  const want = (fileId: string) => void cache.want(fileId, {name: fileId} as LocalFile)

  for (const fileId of ['made', 'a', 'b', 'c', 'a']) want(fileId)
  await settled()
  // The second wish for 'a' adds nothing, and 'c' waits until one of the two places is free.
  expect(making.map(({name}) => name)).toEqual(['a', 'b'])
  making[0]!.fail(new Error('no video'))
  making[1]!.finish(new TextEncoder().encode('still of b'))
  await settled()
  // Its picture has failed before, so asking again does not start another try.
  want('a')
  await settled()
  expect(making.map(({name}) => name)).toEqual(['a', 'b', 'c'])
  expect([...cache.state.stills.keys()]).toEqual(['made', 'b'])
  expect(folder.texts['b.jpg']).toBe('still of b')
})
