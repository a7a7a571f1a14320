import {preferences} from '#/platform/preferences'
import {SealedShelf} from '#/session/SealedShelf'
import {SessionCubit} from '#/session/SessionCubit'
import {isSchoolClockKnown, schoolNow} from '#/session/schoolNow'
import {service} from '#/shell/service'

/** What somebody has typed and the school does not have yet. */
export interface Kept<Place = unknown, Content = unknown> {
  /** What it was typed for: a class, an announcement. */
  readonly place: Place
  /** What its user calls that place, where a page lists what is kept. */
  readonly title?: string | undefined
  readonly content: Content
  /** When it was typed, or sent without hearing what became of it. */
  readonly time: number
  /** When it is forgotten. */
  readonly end: number
  /** It was sent, and nobody has heard what became of it. */
  readonly mayHaveArrived?: boolean
}

/** Where it is kept. Keys say of which feature it is, and whose. */
export interface Shelf {
  keys(): Iterable<string>
  get(key: string): Kept | undefined
  set(key: string, item: Kept): unknown
  delete(key: string): unknown
}

/** Outlasts the program. */
export const device: Shelf = {
  keys: () => preferences.keys().filter(key => key.startsWith('unsent.')),
  get(key) {
    try {
      return JSON.parse(preferences.get(key) ?? 'null') ?? undefined
    } catch {
      return undefined
    }
  },
  // A device that is full keeps nothing; the page has it all the same.
  set: (key, item) => preferences.set(key, JSON.stringify(item)).catch(() => {}),
  delete: key => preferences.get(key) !== undefined && preferences.remove(key).catch(() => {}),
}

/** For what nobody else may read on a device: people's data, and what is written about a child. */
export const sealed = new SealedShelf()

/** At the start, before a page can ask for what was typed. */
export async function loadUnsent(): Promise<void> {
  await sealed.load()
  readShelf(sealed)
}

export const keyOf = (feature: string, userId: string | undefined, id = '') =>
  `unsent.${feature}.${userId}.${id}`

const isOf = (userIds: readonly string[], key: string) => userIds.includes(key.split('.')[2]!)

/**
 * All that is kept there. What is too old or cannot be read is removed: its writer may never come back for it. By the
 * clock of this device alone nothing is: it may be put right.
 */
export function readShelf(shelf: Shelf): readonly (readonly [key: string, kept: Kept])[] {
  const now = schoolNow()
  return [...shelf.keys()].flatMap(key => {
    const kept = shelf.get(key)
    if (kept && kept.end > now) return [[key, kept] as const]
    if (!kept?.end || isSchoolClockKnown()) shelf.delete(key)
    return []
  })
}

/** Whether these users have typed something that is still to be sent. */
export const hasUnsent = (userIds: readonly string[]): boolean =>
  [device, sealed].some(shelf =>
    readShelf(shelf).some(([key, {content}]) => content !== undefined && isOf(userIds, key)),
  )

/** For users who have signed out: others may use the device. */
export function forgetUnsent(userIds: readonly string[], session = service(SessionCubit)): void {
  const forget = () => {
    for (const shelf of [device, sealed])
      for (const key of [...shelf.keys()]) if (isOf(userIds, key)) shelf.delete(key)
  }
  forget()
  // Before another window goes too, it writes down what was typed there.
  const stop = preferences.listen(() => (session.state.user ? stop() : forget()))
}
