import {AbsenceExcuseRepository} from '#/features/excuses/AbsenceExcuseRepository'
import type {AbsenceExcuse} from '#/features/excuses/records'
import {reloadOnNews} from '#/school/notifications/reloadOnNews'
import {tellOwnNews} from '#/school/notifications/tellOwnNews'
import {decideOnce} from '#/school/users/decideOnce'
import {service} from '#/shell/service'
import type {ListPage} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

interface AbsenceExcusesState {
  readonly excuses: ListPage<AbsenceExcuse>
}

/** The parents' excuses, and the school's decisions on them. */
export class AbsenceExcusesBloc extends LoadingHolder<AbsenceExcusesState> {
  constructor(private readonly repository = service(AbsenceExcuseRepository)) {
    super({excuses: {items: [], total: 0}})
    this.own(reloadOnNews(this, ['EXCUSE'], ['excuses']))
  }

  /** The excuses of one student, or of all; with any status, unless one is given. */
  loadAbsenceExcuses(student_user_id?: string, status?: AbsenceExcuse['status']) {
    const filter = {...(student_user_id && {student_user_id}), ...(status && {statuses: [status]})}
    return this.loadPages(
      'excuses',
      (...page) => this.repository.listExcuses(filter, ...page),
      JSON.stringify(filter),
    )
  }

  reviewAbsenceExcuse(id: string, status: 'APPROVED' | 'REJECTED', review_notes: string) {
    const save = () => this.repository.reviewExcuse({id, status, ...(review_notes && {review_notes})})
    return this.change(async () => {
      await decideOnce(status, save, async () => {
        void this.reload('excuses')
        const excuse = (await this.latest('excuses'))?.items.find(excuse => excuse.id === id)
        if (!excuse) return undefined
        const {status, reviewed_by_user_id: by, reviewed_at: at} = excuse
        return {status, by, at, text: 'excuse.alreadyReviewed'}
      })
      // With an excuse an absence is an excused one.
      tellOwnNews('ATTENDANCE')
    }, 'excuses')
  }

  deleteAbsenceExcuse(id: string) {
    return this.remove(() => this.repository.deleteExcuse(id), 'excuses')
  }
}
