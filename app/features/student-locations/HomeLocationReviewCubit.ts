import type {HomeLocationReview, LocationDecision} from '#/features/student-locations/locationReview'
import {BusRepository} from '#/school/transport/BusRepository'
import {AppException} from '#/session/AppException'
import {changeOrLook} from '#/session/changeOrLook'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {LoadingHolder} from '#/state/LoadingHolder'

/** Saves what staff decide on a home location. */
export class HomeLocationReviewCubit extends LoadingHolder<Record<never, never>> {
  constructor(private readonly repository = service(BusRepository)) {
    super({})
  }

  /** A colleague may have been quicker: what he has decided is not undone by somebody who does not know it. */
  resolve(
    {studentUserId, location, onReviewed}: HomeLocationReview,
    {home, returnPoint, outcome}: LocationDecision,
  ): Promise<void> {
    const save = () => this.repository.setStudentHomeLocation(studentUserId, home, {returnPoint, outcome})
    const isDecided = async () =>
      location.location_review_pending && !(await this.#isStillOpen(studentUserId))
    return this.change(async () => {
      if (await isDecided()) {
        onReviewed?.()
        throw new AppException(translate('studentEditReq.alreadyDecided'))
      }
      await changeOrLook(save, isDecided, [0, 2])
      onReviewed?.()
    })
  }

  async #isStillOpen(studentUserId: string): Promise<boolean> {
    for (let offset = 0; ; ) {
      // Whoever rides need not be enrolled for it any more.
      const {items, total} = await this.repository.listLocationReviewRequests(offset, {})
      if (items.some(({user_id}) => user_id === studentUserId)) return true
      offset += items.length
      if (items.length === 0 || offset >= total) return false
    }
  }
}
