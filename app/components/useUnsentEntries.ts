import {useEffect, useRef, useState} from 'react'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {Unsent, type UnsentInput} from '#/session/Unsent'
import {translate} from '#/shell/texts/translate'
import {useLatest} from '#/state/useLatest'

type Entries<Entry> = readonly (readonly [id: string, entry: Entry, name?: string | undefined])[]

/** A holder's state with marks that are entered one by one for a class. */
interface Entered<Entry> {
  readonly entries: ReadonlyMap<string, Entry>
}

interface EntriesHolder<Entry> {
  readonly state: Entered<Entry>
  readonly isClosed: boolean
  /** The entries with their students' names, which the school may no longer have. */
  named?(): Entries<Entry>
  listen(listener: () => void): () => void
  restore(entries: Entries<Entry>): void
  clear(): void
}

export const unsentEntries = <Place, Entry>(name: string) => new Unsent<Place, Entries<Entry>>(name)

interface Entering<Place, Entry> {
  readonly unsent: Unsent<Place, Entries<Entry>>
  readonly holder: EntriesHolder<Entry>
  /** The class and day, or assessment, of the entries; undefined until it is known. */
  readonly place: Place | undefined
  /** The place's name in the list of entries that wait to be saved. */
  readonly title?: string
  /** Called when entries that were on their way have their answer: loads the lists again. */
  readonly reload: () => void
  /** The entries could not be sent: leaving the page keeps them. */
  readonly isForLater?: boolean
  /** Whether the school lacks any of them. */
  readonly isUnsaved: () => boolean
}

/** Puts back the entries for `place` that were not sent, and keeps the present ones. */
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
      // The entries are here already: the place was only hidden while its lists were loaded again.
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
    /** `save` answers with the students whose entry was not stored. */
    send(save: () => Promise<readonly string[]>): Promise<readonly string[]> {
      const isSent = (notStored: readonly string[]) => notStored.length === 0
      return present.current?.send(save, isSent) ?? save()
    },
    /** The place was deleted: the entries stay on the page, and belong to the place that is chosen next. */
    uproot(): void {
      present.current?.giveUp()
    },
    /** The user does not want the entries any more. */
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
