import type {HomeLocationReview, LocationDecision} from '#/features/student-locations/locationReview'
import {BusRepository} from '#/features/transport/BusRepository'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

/** Saves what staff decide on a home location. */
export class HomeLocationReviewCubit extends LoadingHolder<Record<never, never>> {
  constructor(private readonly repository = service(BusRepository)) {
    super({})
  }

  resolve(
    {studentUserId, onReviewed}: HomeLocationReview,
    {home, returnPoint, outcome}: LocationDecision,
  ): Promise<void> {
    return this.change(async () => {
      await this.repository.setStudentHomeLocation(studentUserId, home, {returnPoint, outcome})
      onReviewed?.()
    })
  }
}
