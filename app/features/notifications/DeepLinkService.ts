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

/** What a notification says about the page that it leads to. Only texts that are not empty count. */
export type DeepLinkPayload = {readonly [key: string]: unknown}

interface Link {
  readonly payload: DeepLinkPayload
  /** Whom it concerns, where that is known; nobody else is led there. */
  readonly reader?: string | undefined
}

/** In milliseconds: a second tap within it was meant for the first one's page. */
const doubleTap = 2000

/** In milliseconds: so long it may take until the server has said that a session is over. */
const expiryTakes = 60_000

/** Of these it depends on how the school is set up, and on its year, where they lead. */
const dependOnSchool = ['FEES', 'HOME_POSITIVE']

const tripPage = '/supervisor/transport-trip'

/** Opens what a notification is about, once there is somebody to open it for. */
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
    // Whoever signs in next has nothing to do with it.
    if (this.progress.state.status === 'signingOut') return
    // During a change of school it is still news of the one before.
    this.#pending = {payload, reader: this.session.state.user?.id}
    this.#openPending()
  }

  /** Whoever taps on news after a long time may find only then that they have to sign in again. */
  #keepForReturn(): void {
    if (!this.#opened || Date.now() - this.#opened.at > expiryTakes) return
    this.#pending = this.#opened
    this.#last = undefined
  }

  #openPending(): void {
    if (this.progress.state.status !== 'authenticated' || !this.#pending) return
    // A sign-in and a change of school lead to a page of their own first.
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
    // A server that does not answer must not keep the rest from opening.
    if (dependOnSchool.includes(subject.category ?? '')) {
      await withTimeLimit(5, this.#whenSchoolIsKnown()).catch(() => {})
    }
    const target = notificationTargetFor(subject, this.session.state)
    // Somebody else may be signed in by now.
    if (!target || this.session.state.user?.id !== reader) return
    if (id) this.marks.add(id)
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

  /** A driver has his trip before his eyes; a page more for each child's news would each hold a map. */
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
