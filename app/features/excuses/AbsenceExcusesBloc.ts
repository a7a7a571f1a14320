import {AbsenceExcuseRepository} from '#/features/excuses/AbsenceExcuseRepository'
import type {AbsenceExcuse} from '#/features/excuses/records'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {tellOwnNews} from '#/school/notifications/tellOwnNews'
import {reviewedText} from '#/school/users/reviewedText'
import {AppException, leavesDoubt} from '#/session/AppException'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import type {ListPage} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

interface AbsenceExcusesState {
  readonly excuses: ListPage<AbsenceExcuse>
}

/** The excuses that parents have sent, and what the school says to them. */
export class AbsenceExcusesBloc extends LoadingHolder<AbsenceExcusesState> {
  constructor(private readonly repository = service(AbsenceExcuseRepository)) {
    super({excuses: {items: [], total: 0}})
    this.own(reloadOnNews(this, ['EXCUSE'], ['excuses']))
  }

  /** Those of one student, or of all; in whatever state, unless one is asked for. */
  loadAbsenceExcuses(student_user_id?: string, status?: AbsenceExcuse['status']) {
    const filter = {...(student_user_id && {student_user_id}), ...(status && {statuses: [status]})}
    const request = (offset: number) => this.repository.listExcuses(filter, offset)
    return this.loadPages('excuses', request, JSON.stringify(filter))
  }

  /** Who comes second is told who was first and when, and sees what was decided. */
  reviewAbsenceExcuse(id: string, status: 'APPROVED' | 'REJECTED', review_notes: string) {
    return this.change(async () => {
      try {
        await this.repository.reviewExcuse({id, status, ...(review_notes && {review_notes})})
      } catch (error) {
        if (!leavesDoubt(error)) throw error
        await this.reload('excuses')
        // News of the decision may have it loaded once more.
        const decided = (await this.latest('excuses'))?.items.find(excuse => excuse.id === id)
        if (!decided || decided.status === 'PENDING') throw error
        const isOwn = decided.reviewed_by_user_id === service(SessionCubit).state.user?.id
        // It had arrived, though the answer was lost.
        if (!(isOwn && decided.status === status)) {
          const {reviewed_by_user_id, reviewed_at} = decided
          throw new AppException(
            await reviewedText('excuse.alreadyReviewed', reviewed_by_user_id, reviewed_at),
          )
        }
      }
      // With an excuse an absence is an excused one.
      tellOwnNews('ATTENDANCE')
    }, 'excuses')
  }

  deleteAbsenceExcuse(id: string) {
    return this.remove(() => this.repository.deleteExcuse(id), 'excuses')
  }
}
