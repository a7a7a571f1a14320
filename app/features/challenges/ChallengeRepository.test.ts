import {expect, test, vi} from 'vitest'
import {ChallengeRepository} from '#/features/challenges/ChallengeRepository'
import type {ChallengePointEntry} from '#/features/challenges/records'
import {AppException} from '#/session/AppException'
import type {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import type {SessionCubit} from '#/session/SessionCubit'

const point = (id: string, by: string, minute: number, note: string | null = null) =>
  ({
    id,
    note,
    awarded_by: {id: by},
    awarded_at: `2026-03-01T08:0${minute}:00Z`,
  }) as ChallengePointEntry

const earlier = point('earlier', 'me', 1)

// What the child has when the answer to "one more point" is lost, and which of them that point is.
test.each([
  ['arrived', [point('new', 'me', 5), earlier], 'new'],
  ['did not arrive', [earlier], undefined],
  ['is another teacher’s', [earlier, point('other', 'rana', 5)], undefined],
  ['arrived beside another teacher’s', [earlier, point('new', 'me', 4), point('other', 'rana', 5)], 'new'],
  ['is an older one of mine, with another note', [earlier, point('older', 'me', 3, 'Well read')], undefined],
])('a point whose answer is lost: it %s', async (_, points, found) => {
  vi.useFakeTimers()
  const lost = new AppException('Cut off', {mayHaveArrived: true})
  const api = {
    runGraphQLMutation: () => Promise.reject(lost),
    runGraphQLQuery: async () => [{announcement: {id: 'reading'}, points}],
  }
  const session = {state: {user: {id: 'me'}}}
  const repository = new ChallengeRepository(
    api as unknown as GraphQLApiEndpoint,
    session as unknown as SessionCubit,
  )
  const given = repository
    .addChallengePoint({announcement_id: 'reading', student_user_id: 'sana'}, 1)
    .catch(error => error)
  await vi.runAllTimersAsync()
  expect(await given).toEqual(found ? expect.objectContaining({id: found}) : lost)
  vi.useRealTimers()
})
