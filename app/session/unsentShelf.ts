import {preferences} from '#/platform/preferences'
import {SealedShelf} from '#/session/SealedShelf'
import {SessionCubit} from '#/session/SessionCubit'
import {isSchoolClockKnown, schoolNow} from '#/session/schoolNow'
import {service} from '#/shell/service'

/** A text or other input that the school does not have yet. */
export interface Kept<Place = unknown, Content = unknown> {
  /** The class, announcement or form of the text. */
  readonly place: Place
  /** The text's name where a page lists those that wait. */
  readonly title?: string | undefined
  readonly content: Content
  /** When it was typed, or sent without an answer. */
  readonly time: number
  /** When it is forgotten. */
  readonly end: number
  /** It was sent, and its answer was lost. */
  readonly mayHaveArrived?: boolean
}

/** A store for texts. Their keys name the feature and the user. */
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
  // A full device keeps nothing; the page has the text all the same.
  set: (key, item) => preferences.set(key, JSON.stringify(item)).catch(() => {}),
  delete: key => preferences.get(key) !== undefined && preferences.remove(key).catch(() => {}),
}

/** For texts that nobody else may read on a device: people's data, and notes about a child. */
export const sealed = new SealedShelf()

/** Call it at the start, before a page can ask for its text. */
export async function loadUnsent(): Promise<void> {
  await sealed.load()
  readShelf(sealed)
}

export const keyOf = (feature: string, userId: string | undefined, id = '') =>
  `unsent.${feature}.${userId}.${id}`

const isOf = (userIds: readonly string[], key: string) => userIds.includes(key.split('.')[2]!)

/**
 * All texts in a store. Old and unreadable ones are removed, since their writer may never come back for them; but not
 * by this device's clock alone, which may be wrong.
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

/** Whether these users have texts that are still to be sent. */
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
  // The other windows store their texts before they sign out as well: those are removed, too.
  const stop = preferences.listen(() => (session.state.user ? stop() : forget()))
}
