import {expect, test, vi} from 'vitest'
import {BusDetailCubit} from '#/features/bus-setup/BusDetailCubit'
import type {BusRepository} from '#/school/transport/BusRepository'
import type {UsersRepository} from '#/school/users/UsersRepository'
import {ApiException, AppException} from '#/session/AppException'
import {StateHolder} from '#/state/StateHolder'

const lost = new AppException('No answer', {isNetwork: true, mayHaveArrived: true})
const conflict = new ApiException('This trip has a counterpart already', {code: 'CONFLICT'})
const gone = new ApiException('Not found', {code: 'NOT_FOUND'})
const refused = new ApiException('This trip is under way', {code: 'CONFLICT'})

const cubitOf = (repository: object) =>
  new BusDetailCubit(
    repository as unknown as BusRepository,
    {} as UsersRepository,
    {} as ConstructorParameters<typeof BusDetailCubit>[2],
  )

test.each([
  ['whose answer was lost, but is there', lost, 'back', []],
  ['that was sent twice by the browser', conflict, 'back', []],
  ['that never arrived', lost, null, [[lost]]],
] as const)('a way back %s is told as it is', async (_, failure, paired_template_id, told) => {
  const tell = vi.spyOn(StateHolder, 'onChangeFailed').mockReset()
  const bus = cubitOf({
    createTripTemplatePair: () => Promise.reject(failure),
    getBus: async () => ({trip_templates: [{id: 'there', paired_template_id}]}),
  })
  await bus.createPairFor({id: 'there', bus_id: 'bus'}).catch(() => {})
  expect(tell.mock.calls).toEqual(told)
})

test.each([
  ['the first is gone by then', gone, ['there', 'back']],
  ['the answer about the first is lost', lost, ['there', 'back']],
  ['the first stays', refused, ['there']],
] as const)('what becomes of both trips when %s', async (_, failure, asked) => {
  vi.spyOn(StateHolder, 'onChangeFailed').mockReset()
  const deleteTripTemplate = vi.fn().mockRejectedValueOnce(failure).mockResolvedValue({})
  await cubitOf({deleteTripTemplate})
    .deleteTemplates(['there', 'back'])
    .catch(() => {})
  expect(deleteTripTemplate.mock.calls.flat()).toEqual(asked)
})

test('both trips stay while one of them is under way', async () => {
  vi.spyOn(StateHolder, 'onChangeFailed').mockReset()
  const deleted: string[] = []
  const bus = cubitOf({
    getBus: async () => ({active_trip: {template_id: 'back'}}),
    async deleteTripTemplate(id: string) {
      if (id === 'back') throw refused
      deleted.push(id)
    },
  })
  await bus.loadBus('bus')
  await expect(bus.deleteTemplates(['there', 'back'])).rejects.toThrow(refused)
  expect(deleted).toEqual([])
})
