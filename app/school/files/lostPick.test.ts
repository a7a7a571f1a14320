import {expect, test} from 'vitest'
import type {LocalFile} from '#/platform/local-files/LocalFile'
import {pickFor, takeLostPick} from '#/school/files/lostPick'
import type {Page} from '#/shell/router/Router'

const chat = (id: string): Page => ({key: 1, path: '/chat', location: '/chat', extra: {id}})
const photo = {name: 'trip.jpg'} as LocalFile

test('a photo that was taken after the phone had ended the program goes to whom it was meant for, once', async () => {
  // The program ends while the camera is open.
  void pickFor(chat('a'), () => new Promise(() => {}))
  const photos = [photo]
  const device = {takeLost: async () => photos.splice(0)}
  expect(await takeLostPick(chat('b'), device)).toBeUndefined()
  expect(await takeLostPick(chat('a'), device)).toEqual([photo])

  photos.push(photo)
  expect(await takeLostPick(chat('a'), device)).toBeUndefined()
  await pickFor(chat('a'), async () => undefined)
  expect(await takeLostPick(chat('a'), device)).toBeUndefined()
})
