import {ChallengeRepository} from '#/features/challenges/ChallengeRepository'
import type {StudentChallengeProgressItem} from '#/features/challenges/records'
import {ApiException} from '#/session/AppException'
import {RealtimeService} from '#/session/RealtimeService'
import {service} from '#/shell/service'
import {type ListPage, noPages} from '#/state/ListPage'
import {LoadingHolder} from '#/state/LoadingHolder'

interface StudentChallenges extends ListPage<StudentChallengeProgressItem> {
  /** The user may not see this student. */
  readonly notFound: boolean
}

/** One student's challenges, with the points in each. */
export class StudentChallengesHolder extends LoadingHolder<{readonly challenges: StudentChallenges}> {
  #studentUserId = ''

  constructor(
    private readonly repository = service(ChallengeRepository),
    realtime = service(RealtimeService),
  ) {
    super({challenges: {...noPages, notFound: false}})
    // Points make no notification, so there is no category for them.
    this.own(realtime.notifications.listen(this.reloader('challenges')))
  }

  loadChallenges(studentUserId: string) {
    this.#studentUserId = studentUserId
    return this.load('challenges', async () => {
      try {
        const items = await this.repository.loadStudentChallengeProgress(studentUserId)
        return {items, total: items.length, notFound: false}
      } catch (error) {
        if (error instanceof ApiException && error.code === 'NOT_FOUND') return {...noPages, notFound: true}
        throw error
      }
    })
  }

  addPoint(announcement_id: string, note: string | undefined) {
    const input = {announcement_id, student_user_id: this.#studentUserId, note}
    return this.change(() => this.repository.addChallengePoint(input), 'challenges')
  }

  pointsIn(announcementId: string) {
    return this.repository.loadStudentPointsInChallenge(announcementId, this.#studentUserId)
  }
}
