import {useEffect, useRef, useState} from 'react'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {useToday} from '#/components/format/useNow'
import {preferences} from '#/platform/preferences'
import {onSessionEnd} from '#/session/onSessionEnd'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'
import {allSaved} from '#/state/unsavedChanges'

/** Marks and the like, entered one by one for a class. */
interface Entered<Entry> {
  readonly entries: ReadonlyMap<string, Entry>
}

interface EntriesHolder<Entry> {
  readonly isClosed: boolean
  listen(listener: (state: Entered<Entry>, previous: Entered<Entry>) => void): () => void
  restore(entries: readonly (readonly [id: string, Entry])[]): void
}

interface Unsent<Place, Entry> {
  readonly userId: string | undefined
  readonly today: string
  readonly place: Place
  readonly entries: readonly (readonly [id: string, Entry])[]
}

const currentUserId = () => service(SessionCubit).state.user?.id

/**
 * What was entered and is not sent yet: for several classes, where one was interrupted by the next. It outlasts a phone
 * call that ends the program, and a session that runs out, until the day ends. Only whoever entered it gets it back.
 */
export class UnsentEntries<Place, Entry> {
  constructor(private readonly key: string) {}

  /** The latest first. */
  read(today: string): readonly Unsent<Place, Entry>[] {
    const userId = currentUserId()
    return this.#readAll().filter(kept => kept.userId === userId && kept.today === today)
  }

  keep(unsent: Unsent<Place, Entry>): void {
    const others = this.#readAll().filter(kept => kept.today === unsent.today && !isSamePlace(kept, unsent))
    this.#write([unsent, ...others])
  }

  forget(sent: Pick<Unsent<Place, Entry>, 'userId' | 'place'>): void {
    this.#write(this.#readAll().filter(kept => !isSamePlace(kept, sent)))
  }

  #readAll(): readonly Unsent<Place, Entry>[] {
    try {
      const kept = JSON.parse(preferences.get(this.key) ?? '[]')
      return Array.isArray(kept) ? kept : []
    } catch {
      return []
    }
  }

  #write(kept: readonly Unsent<Place, Entry>[]): void {
    const written =
      kept.length > 0 ? preferences.set(this.key, JSON.stringify(kept)) : preferences.remove(this.key)
    written.catch(() => {})
  }
}

type Owned = Pick<Unsent<unknown, unknown>, 'userId' | 'place'>

const isSamePlace = (one: Owned, other: Owned) =>
  one.userId === other.userId && JSON.stringify(one.place) === JSON.stringify(other.place)

/**
 * Gives back what was not sent earlier today, and says for what it was entered. Where it was still on its way, `reload`
 * asks what has become of it.
 */
export function useUnsentEntries<Place, Entry>(
  unsent: UnsentEntries<Place, Entry>,
  holder: EntriesHolder<Entry>,
  reload: () => void,
  isFor: (place: Place) => boolean = () => true,
): Place | undefined {
  const today = useToday()
  const [kept] = useState(() => unsent.read(today).find(({place}) => isFor(place)))
  useEffect(() => {
    if (!kept) return
    holder.restore(kept.entries)
    showAppSnackbar(translate('form.inputIsBack'), 'info')
    void allSaved().then(() => holder.isClosed || reload())
  }, [])
  return kept?.place
}

/** Keeps what is entered for `place` until it is sent or given up. Returns how to say that it has been sent. */
export function useKeepUnsentEntries<Place, Entry>(
  unsent: UnsentEntries<Place, Entry>,
  holder: EntriesHolder<Entry>,
  place: Place | undefined,
  isSending: () => boolean,
): () => void {
  const today = useToday()
  const [userId] = useState(currentUserId)
  const placeKey = JSON.stringify(place)
  const forget = () => place && unsent.forget({userId, place})
  const forgetPresent = useRef(forget)
  useEffect(() => {
    forgetPresent.current = forget
  })
  useEffect(() => {
    if (!place) return
    return holder.listen(({entries}, before) => {
      if (entries === before.entries) return
      if (entries.size === 0) forget()
      else unsent.keep({userId, today, place, entries: [...entries]})
    })
  }, [placeKey, today])
  useEffect(() => {
    let hasSessionEnded = false
    const stop = onSessionEnd(() => {
      hasSessionEnded = true
    })
    return () => {
      stop()
      // Whoever left the page was asked; but not when the session ended, or while it is on its way.
      if (!hasSessionEnded && !isSending()) forgetPresent.current()
    }
  }, [])
  return forget
}
