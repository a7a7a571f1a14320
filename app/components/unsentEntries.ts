import {useEffect, useState} from 'react'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {useToday} from '#/components/format/useNow'
import {preferences} from '#/platform/preferences'
import {onSessionEnd} from '#/session/onSessionEnd'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'

/** Marks and the like, entered one by one for a class. */
interface Entered<Entry> {
  readonly entries: ReadonlyMap<string, Entry>
}

interface EntriesHolder<Entry> {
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
 * What was entered and is not sent yet. It outlasts a phone call that ends the program, and a session that runs out,
 * until the day ends. Only whoever entered it gets it back.
 */
export class UnsentEntries<Place, Entry> {
  constructor(private readonly key: string) {}

  read(today: string): Unsent<Place, Entry> | undefined {
    try {
      const kept: Unsent<Place, Entry> | null = JSON.parse(preferences.get(this.key) ?? 'null')
      return kept?.userId === currentUserId() && kept?.today === today ? kept : undefined
    } catch {
      return undefined
    }
  }

  keep(unsent: Unsent<Place, Entry>): void {
    preferences.set(this.key, JSON.stringify(unsent)).catch(() => {})
  }

  forget = (): void => void preferences.remove(this.key).catch(() => {})
}

/** Gives back what was not sent earlier today, and says for what it was entered. */
export function useUnsentEntries<Place, Entry>(
  unsent: UnsentEntries<Place, Entry>,
  holder: EntriesHolder<Entry>,
  isFor: (place: Place) => boolean = () => true,
): Place | undefined {
  const today = useToday()
  const [kept] = useState(() => {
    const found = unsent.read(today)
    return found && isFor(found.place) ? found : undefined
  })
  useEffect(() => {
    if (!kept) return
    holder.restore(kept.entries)
    showAppSnackbar(translate('form.inputIsBack'), 'info')
  }, [])
  return kept?.place
}

/** Keeps what is entered for `place` until it is sent or given up. */
export function useKeepUnsentEntries<Place, Entry>(
  unsent: UnsentEntries<Place, Entry>,
  holder: EntriesHolder<Entry>,
  place: Place | undefined,
  isSending: () => boolean,
): void {
  const today = useToday()
  const [userId] = useState(currentUserId)
  const placeKey = JSON.stringify(place)
  useEffect(() => {
    if (!place) return
    return holder.listen(({entries}, before) => {
      if (entries === before.entries) return
      if (entries.size === 0) unsent.forget()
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
      if (!hasSessionEnded && !isSending()) unsent.forget()
    }
  }, [])
}
