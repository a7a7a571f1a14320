import {StudentCustomFieldRepository} from '#/features/custom-fields/StudentCustomFieldRepository'
import type {CustomFieldDefinition} from '#/features/custom-fields/StudentCustomFieldsCubit'
import type {StudentUpdateRequestReviewInput} from '#/features/edit-requests/operations.generated'
import {
  presentValue,
  type StudentEditRequest,
  type StudentEditRequestChange,
} from '#/features/edit-requests/records'
import {
  type EditRequestFilter,
  StudentUpdateRequestRepository,
} from '#/features/edit-requests/StudentUpdateRequestRepository'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {decideOnce} from '#/school/users/decideOnce'
import {AppException} from '#/session/AppException'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

interface StudentEditRequestsState {
  readonly requests: ListPage<StudentEditRequest>
  /** The school's own fields, which some requests change. */
  readonly customFields: readonly CustomFieldDefinition[]
}

/** The parents' requests for changes, and the office's decisions. */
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

  /** The parent may have sent a newer request, or a colleague changed a value that the user has `seen`. */
  reviewRequest(seen: StudentEditRequest, decision: Omit<StudentUpdateRequestReviewInput, 'id'>) {
    const readRequest = async () => {
      void this.reload('requests')
      return (await this.latest('requests'))?.items.find(({id}) => id === seen.id)
    }
    const save = async () => {
      const now = decision.status === 'APPROVED' ? await readRequest() : undefined
      const isOther = (change: StudentEditRequestChange) =>
        now?.status === 'PENDING' && presentValue(now, change) !== presentValue(seen, change)
      if (seen.changes.some(isOther)) throw new AppException(translate('studentEditReq.recordChanged'))
      return this.repository.reviewRequest({id: seen.id, ...decision})
    }
    const readDecision = async () => {
      const request = await readRequest()
      if (!request) return undefined
      const {status, reviewed_by, reviewed_at: at} = request
      const text = status === 'SUPERSEDED' ? 'studentEditReq.newerCame' : 'studentEditReq.alreadyDecided'
      return {status, by: reviewed_by?.id, at, text} as const
    }
    return this.change(() => decideOnce(decision.status, save, readDecision), 'requests')
  }
}
