import {AnnouncementRepository} from '#/features/announcements/AnnouncementRepository'
import {BadgeCountsCubit} from '#/features/notifications/BadgeCountsCubit'
import {NotificationsRepository} from '#/features/notifications/NotificationsRepository'
import {
  type NotificationSubject,
  type NotificationTarget,
  notificationTargetFor,
} from '#/features/notifications/notificationTarget'
import {SessionBloc} from '#/session/SessionBloc'
import {SessionCubit} from '#/session/SessionCubit'
import {withTimeLimit} from '#/session/withTimeLimit'
import {reportError} from '#/shell/crashReporting'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {equalValues} from '#/state/equalValues'
import {runSingleFlight} from '#/state/runSingleFlight'

/** What a notification says about the page that it leads to. Only texts that are not empty count. */
export type DeepLinkPayload = {readonly [key: string]: unknown}

/** In milliseconds: a second tap within it was meant for the first one's page. */
const doubleTap = 2000

/** Of these it depends on how the school is set up, and on its year, where they lead. */
const dependOnSchool = ['FEES', 'HOME_POSITIVE']

/** Opens what a notification is about, once there is somebody to open it for. */
export class DeepLinkService {
  #pending: DeepLinkPayload | undefined
  #last: {readonly target: NotificationTarget; readonly at: number} | undefined

  constructor(
    private readonly session = service(SessionCubit),
    private readonly progress = service(SessionBloc),
    private readonly router = service(Router),
    private readonly announcements = service(AnnouncementRepository),
    private readonly notifications = service(NotificationsRepository),
    private readonly badges = service(BadgeCountsCubit),
  ) {
    progress.listen(() => this.#openPending())
  }

  handle(payload: DeepLinkPayload): void {
    // Whoever signs in next has nothing to do with it.
    if (this.progress.state.status === 'signingOut') return
    this.#pending = payload
    this.#openPending()
  }

  #openPending(): void {
    if (this.progress.state.status !== 'authenticated' || !this.#pending) return
    // A sign-in and a change of school lead to a page of their own first.
    setTimeout(() => {
      const payload = this.#pending
      if (this.progress.state.status !== 'authenticated' || !payload) return
      this.#pending = undefined
      const key = payload.notification_id ?? subjectIn(payload)
      runSingleFlight('deep-link', JSON.stringify(key), () => this.#open(payload)).catch(error =>
        reportError(error, 'DeepLinkService'),
      )
    })
  }

  async #open(payload: DeepLinkPayload): Promise<void> {
    const reader = this.session.state.user?.id
    const id = textOf(payload.notification_id)
    const given = subjectIn(payload)
    const subject = !given.category && id ? {...(await this.#findPost(id)), ...given} : given
    // A server that does not answer must not keep the rest from opening.
    if (dependOnSchool.includes(subject.category ?? '')) {
      await withTimeLimit(5, this.#whenSchoolIsKnown()).catch(() => {})
    }
    const target = notificationTargetFor(subject, this.session.state)
    // Somebody else may be signed in by now.
    if (!target || this.session.state.user?.id !== reader) return
    if (id) this.notifications.markSchoolNotificationRead(id).catch(() => {})
    this.#navigate(target)
  }

  /** Right after the sign-in it is still on its way. */
  #whenSchoolIsKnown(): Promise<void> {
    const isKnown = () => this.session.state.schoolContextLoaded && this.session.state.academicContextLoaded
    return new Promise(resolve => {
      if (isKnown()) return resolve()
      const stop = this.session.listen(() => {
        if (!isKnown()) return
        stop()
        resolve()
      })
    })
  }

  /** Older notifications say only which announcement they are about. */
  async #findPost(id: string): Promise<NotificationSubject> {
    try {
      await this.announcements.getAnnouncement(id)
      return {category: 'ANNOUNCEMENT', entityType: 'announcement', entityId: id}
    } catch {
      return {}
    }
  }

  async #navigate(target: NotificationTarget): Promise<void> {
    const isRepeated = this.#last && equalValues(this.#last.target, target)
    if (isRepeated && Date.now() - this.#last!.at < doubleTap) return
    this.#last = {target, at: Date.now()}
    await this.router.follow(target.location, target.extra)
    void this.badges.refresh()
  }
}

const textOf = (value: unknown) => (typeof value === 'string' && value ? value : undefined)

/** Leaves out what the payload does not say. */
function subjectIn(payload: DeepLinkPayload): NotificationSubject {
  const subject = {
    category: textOf(payload.category) ?? (payload.event === 'MESSAGE_NEW' ? 'MESSAGE' : undefined),
    studentUserId: textOf(payload.target_student_user_id) ?? textOf(payload.student_user_id),
    entityType: textOf(payload.entity_type),
    entityId: textOf(payload.entity_id),
  }
  return Object.fromEntries(Object.entries(subject).filter(([, value]) => value !== undefined))
}
