import {useEffect, useRef, useState} from 'react'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {Unsent, type UnsentInput} from '#/session/Unsent'
import {translate} from '#/shell/texts/translate'
import {useLatest} from '#/state/useLatest'

type Entries<Entry> = readonly (readonly [id: string, entry: Entry, name?: string | undefined])[]

/** Marks and the like, entered one by one for a class. */
interface Entered<Entry> {
  readonly entries: ReadonlyMap<string, Entry>
}

interface EntriesHolder<Entry> {
  readonly state: Entered<Entry>
  readonly isClosed: boolean
  /** The entries with their students' names, which the school may not tell any more. */
  named?(): Entries<Entry>
  listen(listener: () => void): () => void
  restore(entries: Entries<Entry>): void
  clear(): void
}

export const unsentEntries = <Place, Entry>(name: string) => new Unsent<Place, Entries<Entry>>(name)

interface Entering<Place, Entry> {
  readonly unsent: Unsent<Place, Entries<Entry>>
  readonly holder: EntriesHolder<Entry>
  /** Undefined until it is known what is entered for. */
  readonly place: Place | undefined
  /** The place's name in the list of entries that wait to be saved. */
  readonly title?: string
  /** Asks what has become of entries that were still on their way when their page was opened again. */
  readonly reload: () => void
  /** The entries are kept for later: the page is left without saving them. */
  readonly isForLater?: boolean
  /** Whether the school lacks any of them. */
  readonly isUnsaved: () => boolean
}

/** Gives back what was entered for `place` and not sent, and keeps what is entered now. */
export function useUnsentEntries<Place, Entry>({
  unsent,
  holder,
  place,
  title,
  reload,
  isForLater = false,
  isUnsaved,
}: Entering<Place, Entry>) {
  const present = useRef<UnsentInput<Place, Entries<Entry>>>(undefined)
  const stays = useLatest(isForLater)
  const latestIsUnsaved = useLatest(isUnsaved)
  const latestTitle = useLatest(title)
  const [visit, setVisit] = useState(0)
  useEffect(() => {
    if (!place) return
    const input = unsent.open(place)
    present.current = input
    const entered = () =>
      holder.state.entries.size > 0 && latestIsUnsaved.current()
        ? (holder.named?.() ?? [...holder.state.entries])
        : undefined
    const keep = () => input.keep(entered, latestTitle.current)
    if (holder.state.entries.size > 0) {
      // Lists that were loaded again had hidden the place for a moment.
      keep()
    } else if (input.found) {
      holder.restore(input.found)
      showAppSnackbar(translate('form.inputIsBack'), 'info')
      const look = () => holder.isClosed || reload()
      input.sending?.then(look, look)
    }
    const stop = holder.listen(keep)
    return () => {
      stop()
      keep()
      input.close()
    }
  }, [JSON.stringify(place), visit])
  return {
    /** `save` answers with those whose entry was not stored. */
    send(save: () => Promise<readonly string[]>): Promise<readonly string[]> {
      const isSent = (notStored: readonly string[]) => notStored.length === 0
      return present.current?.send(save, isSent) ?? save()
    },
    /** The place is no more: what was entered stays with the page, and goes to the place that is chosen next. */
    uproot(): void {
      present.current?.giveUp()
    },
    /** Its user does not want them any more. */
    giveUp(): void {
      if (!stays.current) present.current?.giveUp()
    },
    /** Call it before another place is chosen. */
    leave(): void {
      if (stays.current) present.current?.close()
      else present.current?.giveUp()
      holder.clear()
      setVisit(visit + 1)
    },
  }
}
