import {StudentCustomFieldRepository} from '#/features/custom-fields/StudentCustomFieldRepository'
import type {CustomFieldDefinition} from '#/features/custom-fields/StudentCustomFieldsCubit'
import type {StudentUpdateRequestReviewInput} from '#/features/edit-requests/operations.generated'
import type {StudentEditRequest} from '#/features/edit-requests/records'
import {
  type EditRequestFilter,
  StudentUpdateRequestRepository,
} from '#/features/edit-requests/StudentUpdateRequestRepository'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {AppException, leavesDoubt} from '#/session/AppException'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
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
    const request = (offset: number) => this.repository.listRequests(filter, offset)
    return this.loadPages('requests', request, JSON.stringify(filter))
  }

  loadCustomFields() {
    return this.load('customFields', () => this.fields.loadStudentCustomFields(true))
  }

  /** Who comes second is told so, and sees what the first has decided, or what the parent has sent since. */
  reviewRequest(decision: StudentUpdateRequestReviewInput) {
    return this.change(async () => {
      try {
        await this.repository.reviewRequest(decision)
      } catch (error) {
        if (!leavesDoubt(error)) throw error
        await this.reload('requests')
        // News of the decision may have them loaded once more.
        const saved = (await this.latest('requests'))?.items.find(({id}) => id === decision.id)
        if (!saved || saved.status === 'PENDING') throw error
        const isOwn = saved.reviewed_by?.id === service(SessionCubit).state.user?.id
        // It had arrived, though the answer was lost.
        if (isOwn && saved.status === decision.status) return
        const isReplaced = saved.status === 'SUPERSEDED'
        throw new AppException(
          translate(isReplaced ? 'studentEditReq.newerCame' : 'studentEditReq.alreadyDecided'),
        )
      }
    }, 'requests')
  }
}
