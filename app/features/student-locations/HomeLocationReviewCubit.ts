import type {LocationReviewRequestItem} from '#/features/student-locations/LocationReviewRequestsCubit'
import type {HomeLocationReview, LocationDecision} from '#/features/student-locations/locationReview'
import {BusRepository} from '#/school/transport/BusRepository'
import type {StudentLocation} from '#/school/transport/records'
import {AppException} from '#/session/AppException'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {LoadingHolder} from '#/state/LoadingHolder'

/** The staff's decision on a home location. */
export class HomeLocationReviewCubit extends LoadingHolder<{
  /** With the newest suggestion that was loaded. */
  readonly location: StudentLocation
}> {
  constructor(
    private readonly review: HomeLocationReview,
    private readonly repository = service(BusRepository),
  ) {
    super({location: review.location})
  }

  /**
   * Saves a decision, unless a colleague has made one, or the parents have corrected their suggestion since: then that
   * is shown first.
   */
  resolve({home, returnPoint, outcome}: LocationDecision): Promise<void> {
    const {studentUserId, onReviewed} = this.review
    const {location} = this.state
    return this.change(async () => {
      const request = location.location_review_pending ? await this.#findRequest() : location
      if (!request) {
        onReviewed?.()
        throw new AppException(translate('transport.review.decided'))
      }
      if (request.parent_location_changed_at !== location.parent_location_changed_at) {
        this.emit({location: request})
        throw new AppException(translate('studentEditReq.newerCame'))
      }
      await this.repository.setStudentHomeLocation(studentUserId, home, {returnPoint, outcome})
      onReviewed?.()
    })
  }

  /** Undefined once somebody has decided on it. The newest come first: it does not stand behind older ones. */
  async #findRequest(): Promise<LocationReviewRequestItem | undefined> {
    const known = this.state.location.parent_location_changed_at ?? ''
    for (let offset = 0; ; ) {
      // Without a filter by enrollment: a rider may have lost his, and still have a request.
      const {items, total} = await this.repository.listLocationReviewRequests({}, offset)
      const request = items.find(({user_id}) => user_id === this.review.studentUserId)
      const isPast = items.some(({parent_location_changed_at: time}) => time && time < known)
      offset += items.length
      if (request || isPast || items.length === 0 || offset >= total) return request
    }
  }
}
