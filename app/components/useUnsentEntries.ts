import {useEffect, useRef} from 'react'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {Unsent, type UnsentInput} from '#/session/Unsent'
import {translate} from '#/shell/texts/translate'

type Entries<Entry> = readonly (readonly [id: string, entry: Entry])[]

/** Marks and the like, entered one by one for a class. */
interface Entered<Entry> {
  readonly entries: ReadonlyMap<string, Entry>
}

interface EntriesHolder<Entry> {
  readonly isClosed: boolean
  listen(listener: (state: Entered<Entry>, previous: Entered<Entry>) => void): () => void
  restore(entries: Entries<Entry>): void
}

/** What is entered for a class is worth something until the day ends. */
export const unsentEntries = <Place, Entry>(name: string) =>
  new Unsent<Place, Entries<Entry>>(name, {days: 1})

/**
 * Gives back what was entered for `place` and not sent, and keeps what is entered now. Where it was still on its way,
 * `reload` asks what has become of it. Returns how to send it; that answers with those whose entry was not stored.
 */
export function useUnsentEntries<Place, Entry>(
  unsent: Unsent<Place, Entries<Entry>>,
  holder: EntriesHolder<Entry>,
  place: Place | undefined,
  reload: () => void,
) {
  const present = useRef<UnsentInput<Place, Entries<Entry>>>(undefined)
  useEffect(() => {
    if (!place) return
    const input = unsent.open(place, {joinsSending: true})
    present.current = input
    if (input.found) {
      holder.restore(input.found)
      showAppSnackbar(translate('form.inputIsBack'), 'info')
      const look = () => holder.isClosed || reload()
      input.sending?.then(look, look)
    }
    const stop = holder.listen(({entries}) => input.keep(entries.size > 0 ? [...entries] : undefined))
    return () => {
      stop()
      input.close()
    }
  }, [JSON.stringify(place)])
  return (save: () => Promise<readonly string[]>) => {
    const isSent = (notStored: readonly string[]) => notStored.length === 0
    return present.current?.send(save, isSent) ?? save()
  }
}
