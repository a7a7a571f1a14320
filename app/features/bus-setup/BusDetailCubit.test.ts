import {expect, test, vi} from 'vitest'
import {BusDetailCubit} from '#/features/bus-setup/BusDetailCubit'
import type {BusRepository} from '#/school/transport/BusRepository'
import type {UsersRepository} from '#/school/users/UsersRepository'
import {StateHolder} from '#/state/StateHolder'

test('a form that made the way there, but no way back, is done: a second try would make another', async () => {
  const told = vi.spyOn(StateHolder, 'onChangeFailed').mockImplementation(() => {})
  const failure = new Error('No way back')
  const repository = {
    createTripTemplate: vi.fn(async () => ({id: 'there'})),
    createTripTemplatePair: vi.fn().mockRejectedValue(failure),
  }
  const bus = new BusDetailCubit(
    repository as unknown as BusRepository,
    {} as UsersRepository,
    {} as ConstructorParameters<typeof BusDetailCubit>[2],
  )
  await bus.createTemplateWithPair('bus', 'Mezzeh', undefined)
  expect(repository.createTripTemplatePair).toHaveBeenCalledWith('there')
  expect(told.mock.calls).toEqual([[failure]])
})
