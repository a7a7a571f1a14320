import {expect, test, vi} from 'vitest'
import {HomeLocationReviewCubit} from '#/features/student-locations/HomeLocationReviewCubit'
import type {LocationDecision} from '#/features/student-locations/locationReview'
import type {BusRepository} from '#/school/transport/BusRepository'
import type {StudentLocation} from '#/school/transport/records'

const suggestion = (user_id: string, second: number) =>
  ({
    user_id,
    location_review_pending: true,
    parent_location_changed_at: new Date(Date.UTC(2027, 0, 4, 7, 0, second)).toISOString(),
  }) as StudentLocation

const decision: LocationDecision = {
  home: {latitude: 33.5, longitude: 36.3},
  returnPoint: undefined,
  outcome: 'APPROVED',
}

test.each([
  ['waits among many others', true, 2, 1],
  ['was decided on by a colleague', false, 2, 0],
])('a suggestion that %s is looked for no further than it can stand', async (_, isOpen, asked, saved) => {
  // The newest come first, and this request stands on the second page.
  const open = Array.from({length: 500}, (_, index) => suggestion(`${index}`, 500 - index))
  const location = open[60]!
  const waiting = open.filter(one => isOpen || one !== location)
  const repository = {
    listLocationReviewRequests: vi.fn(async (_: object, offset: number) => ({
      items: waiting.slice(offset, offset + 50),
      total: waiting.length,
    })),
    setStudentHomeLocation: vi.fn(async () => {}),
  }
  const review = {studentUserId: location.user_id, name: 'Omar', location}
  const cubit = new HomeLocationReviewCubit(review, repository as unknown as BusRepository)
  await cubit.resolve(decision).catch(() => {})
  expect(repository.listLocationReviewRequests).toHaveBeenCalledTimes(asked)
  expect(repository.setStudentHomeLocation).toHaveBeenCalledTimes(saved)
})
