import {AnnouncementsRepository} from '#/features/announcements/AnnouncementsRepository'
import {ChallengeRepository} from '#/features/challenges/ChallengeRepository'
import type {ChallengeRosterModel, ChallengeRosterRow} from '#/features/challenges/records'
import {RealtimeService} from '#/session/RealtimeService'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

/** The points of all students in one challenge, and what is done with them. */
export class AnnouncementActionsCubit extends LoadingHolder<{readonly roster: ChallengeRosterModel}> {
  #announcementId = ''

  constructor(
    private readonly challenges = service(ChallengeRepository),
    private readonly announcements = service(AnnouncementsRepository),
    realtime = service(RealtimeService),
  ) {
    super({roster: {items: [], total: 0, maxPoints: 0, isActive: false}})
    // Points are no news to be told in words, so no category stands for them.
    this.own(realtime.notifications.listen(this.reloader('roster')))
  }

  get announcementId(): string {
    return this.#announcementId
  }

  loadRoster(announcementId: string) {
    this.#announcementId = announcementId
    return this.load('roster', () => this.challenges.loadChallengeRoster(announcementId), announcementId)
  }

  addPoint({student_user_id, points_count}: ChallengeRosterRow, note: string | undefined) {
    const input = {announcement_id: this.#announcementId, student_user_id, note}
    return this.#changeRoster(() => this.challenges.addChallengePoint(input, points_count))
  }

  deletePoint(pointId: string) {
    return this.#changeRoster(() => this.challenges.deleteChallengePoint(pointId))
  }

  pointsOf(studentUserId: string) {
    return this.challenges.loadStudentPointsInChallenge(this.#announcementId, studentUserId)
  }

  setChallengeActive(challenge_is_active: boolean) {
    const change = {id: this.#announcementId, challenge_is_active}
    return this.#changeRoster(() => this.announcements.updateAnnouncement(change))
  }

  /** Done once the roster shows it. What was refused somebody else has changed meanwhile, so that is shown too. */
  #changeRoster(action: () => Promise<unknown>) {
    return this.change(async () => {
      try {
        await action()
      } finally {
        await this.reload('roster')
      }
    })
  }
}
