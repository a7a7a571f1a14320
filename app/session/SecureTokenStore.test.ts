import {expect, test, vi} from 'vitest'
import {secureStorage} from '#/platform/secure-storage'
import {SecureTokenStore} from '#/session/SecureTokenStore'

const read = vi.spyOn(secureStorage, 'read')

test('a storage that cannot be read now is asked again, and loses nothing', async () => {
  await new SecureTokenStore().write('mine')
  const afterRestart = new SecureTokenStore()
  read.mockRejectedValueOnce(new Error('The device is locked'))
  expect(await afterRestart.read()).toBeUndefined()
  expect(await afterRestart.read()).toBe('mine')
})

test('whoever signs out while the token is being read is signed out', async () => {
  await new SecureTokenStore().write('mine')
  const afterRestart = new SecureTokenStore()
  const reading = afterRestart.read()
  await afterRestart.clear()
  expect(await reading).toBeUndefined()
  expect(await new SecureTokenStore().read()).toBeUndefined()
})

test('the device keeps the last change, however slow the ones before it were', async () => {
  const store = new SecureTokenStore()
  const write = secureStorage.write
  vi.spyOn(secureStorage, 'write').mockImplementationOnce(async (...entry) => {
    await new Promise(resolve => setTimeout(resolve, 5))
    await write(...entry)
  })
  store.write('mine')
  await store.clear()
  expect(await new SecureTokenStore().read()).toBeUndefined()
})
