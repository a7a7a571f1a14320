import {AnnouncementsRepository} from '#/features/announcements/AnnouncementsRepository'
import {
  type NotificationSubject,
  type NotificationTarget,
  notificationTargetFor,
} from '#/features/notifications/notificationTarget'
import {ReadMarks} from '#/features/notifications/ReadMarks'
import {BadgeCountsCubit} from '#/school/notifications/BadgeCountsCubit'
import {SessionBloc} from '#/session/SessionBloc'
import {SessionCubit} from '#/session/SessionCubit'
import {TrackedTrip} from '#/session/TrackedTrip'
import {withTimeLimit} from '#/session/withTimeLimit'
import {reportError} from '#/shell/crashReporting'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {equalValues} from '#/state/equalValues'
import {runSingleFlight} from '#/state/runSingleFlight'

/** A notification's data about its page. Only texts that are not empty count. */
export type DeepLinkPayload = {readonly [key: string]: unknown}

interface Link {
  readonly payload: DeepLinkPayload
  /** The user for whom it is meant, where that is known; it opens for nobody else. */
  readonly reader?: string | undefined
}

/** In milliseconds: a second tap within this time was meant for the first one's page. */
const doubleTap = 2000

/** In milliseconds: how long it may take until the server has said that a session is over. */
const expiryTakes = 60_000

/** Categories whose page depends on the school's settings and year. */
const dependOnSchool = ['FEES', 'HOME_POSITIVE']

const tripPage = '/supervisor/transport-trip'

/** Opens the page of a notification, as soon as somebody is signed in. */
export class DeepLinkService {
  #pending: Link | undefined
  #opened: (Link & {readonly at: number}) | undefined
  #last: {readonly target: NotificationTarget; readonly at: number} | undefined

  constructor(
    private readonly session = service(SessionCubit),
    private readonly progress = service(SessionBloc),
    private readonly router = service(Router),
    private readonly announcements = service(AnnouncementsRepository),
    private readonly marks = service(ReadMarks),
    private readonly badges = service(BadgeCountsCubit),
  ) {
    progress.listen((now, before) => {
      if (now.status === 'unauthenticated' && before.status === 'authenticated') this.#keepForReturn()
      this.#openPending()
    })
  }

  handle(payload: DeepLinkPayload): void {
    // The notification must not open for the next user.
    if (this.progress.state.status === 'signingOut') return
    // During a change of school it still belongs to the school before.
    this.#pending = {payload, reader: this.session.state.user?.id}
    this.#openPending()
  }

  /** Somebody who taps after a long time may find only then that they have to sign in again. */
  #keepForReturn(): void {
    if (!this.#opened || Date.now() - this.#opened.at > expiryTakes) return
    this.#pending = this.#opened
    this.#last = undefined
  }

  #openPending(): void {
    if (this.progress.state.status !== 'authenticated' || !this.#pending) return
    // After a sign-in or a change of school, another page opens first.
    setTimeout(() => {
      if (this.progress.state.status !== 'authenticated' || !this.#pending) return
      const {payload, reader} = this.#pending
      this.#pending = undefined
      if (reader && reader !== this.session.state.user?.id) return
      const key = payload.notification_id ?? subjectIn(payload)
      runSingleFlight('deep-link', JSON.stringify(key), () => this.#open(payload)).catch(error =>
        reportError(error, 'DeepLinkService'),
      )
    })
  }

  async #open(payload: DeepLinkPayload): Promise<void> {
    const reader = this.session.state.user?.id
    this.#opened = {payload, reader, at: Date.now()}
    const id = textOf(payload.notification_id)
    const given = subjectIn(payload)
    const subject = !given.category && id ? {...(await this.#findPost(id)), ...given} : given
    // A server that does not answer must not keep other notifications from opening.
    if (dependOnSchool.includes(subject.category ?? '')) {
      await withTimeLimit(5, this.#whenSchoolIsKnown()).catch(() => {})
    }
    const target = notificationTargetFor(subject, this.session.state)
    // Somebody else may be signed in by now.
    if (!target || this.session.state.user?.id !== reader) return
    if (id) this.marks.add(id)
    this.#navigate(target)
  }

  /** Right after the sign-in the school's settings are still on their way. */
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

  /** Older notifications only have the id of their announcement. */
  async #findPost(id: string): Promise<NotificationSubject> {
    try {
      await this.announcements.getAnnouncement(id)
      return {category: 'ANNOUNCEMENT', entityType: 'announcement', entityId: id}
    } catch {
      return {}
    }
  }

  /** A driver is on his trip's page already; a further page for each student's news would each hold a map. */
  #isDriving({location}: NotificationTarget): boolean {
    const isShown = location === tripPage && this.router.current?.path === tripPage
    return isShown && service(TrackedTrip).isRunning()
  }

  async #navigate(target: NotificationTarget): Promise<void> {
    const isRepeated = this.#last && equalValues(this.#last.target, target)
    if (isRepeated && Date.now() - this.#last!.at < doubleTap) return
    this.#last = {target, at: Date.now()}
    if (!this.#isDriving(target)) await this.router.follow(target.location, target.extra)
    void this.badges.refresh()
  }
}

const textOf = (value: unknown) => (typeof value === 'string' && value ? value : undefined)

/** Leaves out values that the payload lacks. */
function subjectIn(payload: DeepLinkPayload): NotificationSubject {
  const subject = {
    category: textOf(payload.category) ?? (payload.event === 'MESSAGE_NEW' ? 'MESSAGE' : undefined),
    studentUserId: textOf(payload.target_student_user_id) ?? textOf(payload.student_user_id),
    entityType: textOf(payload.entity_type),
    entityId: textOf(payload.entity_id),
  }
  return Object.fromEntries(Object.entries(subject).filter(([, value]) => value !== undefined))
}
