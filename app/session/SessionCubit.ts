import {preferences} from '#/platform/preferences'
import {initialSessionState, type SessionState} from '#/session/SessionState'
import {StateHolder} from '#/state/StateHolder'

/** Values that the device keeps, and their names there: with them the program opens the right page at once. */
const kept: {readonly [Name in keyof SessionState]?: string} = {
  user: 'session_user',
  isSchoolUncertain: 'session_school_uncertain',
  memberships: 'memberships_cache',
  permissions: 'user_permissions',
  isSchoolOwner: 'is_school_owner',
  busFeatureEnabled: 'feature_tag_bus',
  schoolManagementEnabled: 'feature_tag_school_management',
  homePositivesEnabled: 'ctx_home_positives_enabled',
  studentCardsEnabled: 'ctx_student_cards_enabled',
  saveToGalleryEnabled: 'ctx_save_to_gallery_enabled',
  photoQuality: 'ctx_photo_high_quality',
  videoQuality: 'ctx_video_high_quality',
  studentNumberAuto: 'ctx_student_number_auto',
  busNotifyMode: 'ctx_bus_notify_mode',
  announcementCommentsEnabled: 'ctx_announcement_comments',
  parentStudentEditEnabled: 'ctx_parent_student_edit',
  tuitionPerSubjectEnabled: 'ctx_tuition_per_subject',
  schoolType: 'ctx_school_type',
  timeZone: 'ctx_time_zone',
  weekendDays: 'ctx_weekend_days',
  bellSchedule: 'ctx_period_schedule',
}
const keptEntries = Object.entries(kept)

/** On the device from a press on "Logout" until the user's data is forgotten. */
const leftKey = 'session_left'

/** What the device keeps for the signed-in user. */
const isPersonal = (key: string) =>
  ['recent_documents', 'device_seen_trip', leftKey].includes(key) || key.startsWith('file_url_cache.')

/** Who is signed in and what they may do, as every screen reads it. `SessionBloc` decides when that changes. */
export class SessionCubit extends StateHolder<SessionState> {
  protected override readonly comparesByValue = true
  #contentRulesAcceptedThisRun = false
  /** Kept here as well: another window may have removed `leftKey`. */
  #isLeft = false

  constructor() {
    super(initialSessionState)
  }

  /** Takes over what is newly known; what a start without a network needs is kept on the device. */
  update(change: Partial<SessionState>): void {
    this.emit(change)
    for (const [name, key] of keptEntries) {
      if (name in change) keep(key, change[name as keyof SessionState])
    }
  }

  /** True as soon as the user agrees, before the server knows: nobody is asked twice. */
  get contentRulesAccepted(): boolean {
    return this.#contentRulesAcceptedThisRun || Boolean(this.state.user?.content_rules_accepted_at)
  }

  markContentRulesAccepted(): void {
    this.#contentRulesAcceptedThisRun = true
    const {user} = this.state
    if (user?.content_rules_accepted_at === null) {
      this.update({user: {...user, content_rules_accepted_at: new Date().toISOString()}})
    }
  }

  /** Calls back when another window of the program has gone to another school; returns how to stop. */
  listenToOtherWindows(onLeft: () => void): () => void {
    return preferences.listen(key => {
      const {user} = this.state
      if (key !== kept.user || !user) return
      const there = parse(preferences.get(key)) as SessionState['user']
      if (there && there.id !== user.id) onLeft()
    })
  }

  /** Resolves once no other window of the program is in the middle of a change of school. */
  whenSettledElsewhere(): Promise<void> {
    const isSettled = () => this.state.isSchoolUncertain || !parse(preferences.get(kept.isSchoolUncertain!))
    return new Promise(resolve => {
      if (isSettled()) return resolve()
      const stop = preferences.listen(() => {
        if (!isSettled()) return
        stop()
        resolve()
      })
    })
  }

  /** Whether somebody was signed in when the program was last open. */
  get remembersUser(): boolean {
    return preferences.get(kept.user!) !== undefined
  }

  /** Should the program end before the sign-out is done, its next start signs out. */
  markLeft(): void {
    this.#isLeft = true
    keep(leftKey, true)
  }

  /** Whether the user has signed out, though not all of it may be done. */
  get isLeft(): boolean {
    return this.#isLeft || preferences.get(leftKey) !== undefined
  }

  /** At start: what was known when the program was last open. */
  restoreRoleContext(): void {
    const stored = keptEntries.map(([name, key]) => [name, parse(preferences.get(key))] as const)
    const known = Object.fromEntries(stored.filter(([, value]) => value !== undefined))
    const [permissionsLoaded, schoolContextLoaded] = ['permissions' in known, 'schoolType' in known]
    this.emit({...known, permissionsLoaded, schoolContextLoaded})
  }

  /** Forgets everything but `rest`, here and on the device. */
  reset(rest: Partial<SessionState> = {}): void {
    this.#contentRulesAcceptedThisRun = false
    this.#isLeft = false
    this.emit({...initialSessionState, ...rest})
    for (const [name, key] of keptEntries) keep(key, rest[name as keyof SessionState])
    if (!rest.user) for (const key of preferences.keys().filter(isPersonal)) keep(key, undefined)
  }
}

function keep(key: string, value: unknown): void {
  const kept = value === undefined ? preferences.remove(key) : preferences.set(key, JSON.stringify(value))
  // The value holds here all the same; only the next start lacks it.
  kept.catch(() => {})
}

function parse(text: string | undefined): unknown {
  try {
    return text === undefined ? undefined : JSON.parse(text)
  } catch {
    return undefined
  }
}
