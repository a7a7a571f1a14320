import {AbsenceExcuseRepository} from '#/features/excuses/AbsenceExcuseRepository'
import type {AbsenceExcuse} from '#/features/excuses/records'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {tellOwnNews} from '#/school/notifications/tellOwnNews'
import {ApiException, AppException} from '#/session/AppException'
import {changeOrLook, shortPauses} from '#/session/changeOrLook'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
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

  /** Those of one student, or of all. */
  loadAbsenceExcuses(studentUserId?: string) {
    const request = (offset: number) => this.repository.listExcuses(studentUserId, offset)
    return this.loadPages('excuses', request, studentUserId)
  }

  /** Who comes second is told so, and sees what the first has decided. */
  reviewAbsenceExcuse({id, student_user_id}: AbsenceExcuse, status: 'APPROVED' | 'REJECTED', notes: string) {
    const review_notes = notes.trim()
    const review = () => this.repository.reviewExcuse({id, status, ...(review_notes && {review_notes})})
    const isMade = async () => {
      const {items} = await this.repository.listExcuses(student_user_id, 0)
      const saved = items.find(excuse => excuse.id === id)
      return saved?.reviewed_by_user_id === service(SessionCubit).state.user?.id && saved?.status === status
    }
    return this.change(async () => {
      try {
        await changeOrLook(review, isMade, shortPauses)
        // With an excuse an absence is an excused one.
        tellOwnNews('ATTENDANCE')
      } catch (error) {
        if (!(error instanceof ApiException && error.code === 'CONFLICT')) throw error
        void this.reload('excuses')
        throw new AppException(translate('excuse.alreadyReviewed'))
      }
    }, 'excuses')
  }

  deleteAbsenceExcuse(id: string) {
    return this.remove(() => this.repository.deleteExcuse(id), 'excuses')
  }
}
