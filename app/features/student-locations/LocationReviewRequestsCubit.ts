import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import type {LocationReviewStudentFields} from '#/school/students/fragments.generated'
import {BusRepository} from '#/school/transport/BusRepository'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

/** A student whose parents have suggested another home location. */
export type LocationReviewRequestItem = LocationReviewStudentFields

interface LocationReviewRequestsState {
  readonly requests: ListPage<LocationReviewRequestItem>
}

/** Home locations that parents have suggested and nobody has decided on, the newest first. */
export class LocationReviewRequestsCubit extends LoadingHolder<LocationReviewRequestsState> {
  constructor(private readonly repository = service(BusRepository)) {
    super({requests: noPages})
    this.own(reloadOnNews(this, ['BUS'], ['requests']))
  }

  loadRequests(): Promise<void> {
    return this.loadPages('requests', (...page) =>
      this.repository.listLocationReviewRequests({bus_enrolled: true}, ...page),
    )
  }

  /** Takes a student off the list after a decision. */
  removeReviewed(studentUserId: string): void {
    const {items, total} = this.state.requests
    const left = items.filter(({user_id}) => user_id !== studentUserId)
    this.emit({requests: {items: left, total: total - (items.length - left.length)}})
    void this.reload('requests')
  }
}
