import {AnnouncementsRepository} from '#/features/announcements/AnnouncementsRepository'
import {ChallengeRepository} from '#/features/challenges/ChallengeRepository'
import type {ChallengeRosterModel} from '#/features/challenges/records'
import {RealtimeService} from '#/session/RealtimeService'
import {service} from '#/shell/service'
import {LoadingHolder} from '#/state/LoadingHolder'

/** The points of all students in one challenge. */
export class AnnouncementActionsCubit extends LoadingHolder<{readonly roster: ChallengeRosterModel}> {
  #announcementId = ''

  constructor(
    private readonly challenges = service(ChallengeRepository),
    private readonly announcements = service(AnnouncementsRepository),
    realtime = service(RealtimeService),
  ) {
    super({roster: {items: [], total: 0, maxPoints: 0, isActive: false}})
    // Points make no notification, so there is no category for them.
    this.own(realtime.notifications.listen(this.reloader('roster')))
  }

  get announcementId(): string {
    return this.#announcementId
  }

  loadRoster(announcementId: string) {
    this.#announcementId = announcementId
    return this.load('roster', () => this.challenges.loadChallengeRoster(announcementId), announcementId)
  }

  addPoint(student_user_id: string, note: string | undefined) {
    const input = {announcement_id: this.#announcementId, student_user_id, note}
    return this.change(() => this.challenges.addChallengePoint(input), 'roster')
  }

  /** Resolves once the roster shows it. */
  deletePoint(pointId: string) {
    return this.remove(() => this.#thenReload(this.challenges.deleteChallengePoint(pointId)))
  }

  pointsOf(studentUserId: string) {
    return this.challenges.loadStudentPointsInChallenge(this.#announcementId, studentUserId)
  }

  /** Resolves once the roster shows it. */
  setChallengeActive(challenge_is_active: boolean) {
    const change = {id: this.#announcementId, challenge_is_active}
    return this.change(() => this.#thenReload(this.announcements.updateAnnouncement(change)))
  }

  /** After a refusal the roster is loaded too, since somebody else has changed it. */
  #thenReload(change: Promise<unknown>) {
    return change.finally(() => this.reload('roster'))
  }
}
