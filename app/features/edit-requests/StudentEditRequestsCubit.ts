import {StudentCustomFieldRepository} from '#/features/custom-fields/StudentCustomFieldRepository'
import type {CustomFieldDefinition} from '#/features/custom-fields/StudentCustomFieldsCubit'
import type {StudentUpdateRequestReviewInput} from '#/features/edit-requests/operations.generated'
import type {StudentEditRequest} from '#/features/edit-requests/records'
import {
  type EditRequestFilter,
  StudentUpdateRequestRepository,
} from '#/features/edit-requests/StudentUpdateRequestRepository'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {decideOnce} from '#/school/users/decideOnce'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

interface StudentEditRequestsState {
  readonly requests: ListPage<StudentEditRequest>
  /** The school's own fields, of which some requests speak. */
  readonly customFields: readonly CustomFieldDefinition[]
}

/** What parents ask to have changed, and what the office says to it. */
export class StudentEditRequestsCubit extends LoadingHolder<StudentEditRequestsState> {
  constructor(
    private readonly repository = service(StudentUpdateRequestRepository),
    private readonly fields = service(StudentCustomFieldRepository),
  ) {
    super({requests: noPages, customFields: []})
    this.own(reloadOnNews(this, ['ENROLLMENT'], ['requests']))
  }

  loadRequests(filter: EditRequestFilter) {
    return this.loadPages(
      'requests',
      (...page) => this.repository.listRequests(filter, ...page),
      JSON.stringify(filter),
    )
  }

  loadCustomFields() {
    return this.load('customFields', () => this.fields.loadStudentCustomFields(true))
  }

  /** The parent may have sent a newer request since. */
  reviewRequest(decision: StudentUpdateRequestReviewInput) {
    const save = () => this.repository.reviewRequest(decision)
    const readDecision = async () => {
      void this.reload('requests')
      const request = (await this.latest('requests'))?.items.find(({id}) => id === decision.id)
      if (!request) return undefined
      const {status, reviewed_by, reviewed_at: at} = request
      const text = status === 'SUPERSEDED' ? 'studentEditReq.newerCame' : 'studentEditReq.alreadyDecided'
      return {status, by: reviewed_by?.id, at, text} as const
    }
    return this.change(() => decideOnce(decision.status, save, readDecision), 'requests')
  }
}
