import {useContext, useState} from 'react'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {listText} from '#/components/format/listText'
import {dayHeaderLabel, messageTimeLabel} from '#/components/format/relativeTime'
import {Resuming} from '#/components/Resuming'
import {UnsentRow} from '#/components/UnsentRow'
import {schoolNow} from '#/session/schoolNow'
import type {Unsent, UnsentInput} from '#/session/Unsent'
import {useTexts} from '#/shell/texts/useTexts'

/** Where a form finds the texts that were begun in it earlier. */
export interface Beginnings {
  readonly unsent: Pick<Unsent<unknown, unknown>, 'waiting' | 'giveUp'>
  readonly place: unknown
  /** The text that is being written now. */
  readonly present: Pick<UnsentInput<unknown, unknown>, 'close'>
  /** A file of the present text is on its way, and would not be kept. */
  readonly isUploading?: boolean
}

/** Stands above a new form: the texts that were begun earlier and are not finished. */
export function BeginningRows({
  unsent,
  place,
  present,
  isUploading = false,
  isSaving,
}: Beginnings & {readonly isSaving: boolean}) {
  const texts = useTexts()
  const {t} = texts
  const {resume} = useContext(Resuming)
  const [waiting] = useState(() => unsent.waiting(place))
  const goOn = (key: string) => {
    // A saved form leaves its page, also when that shows another one by then.
    if (isSaving) return
    if (isUploading) return showAppSnackbar(t('notif.attach.busy'), 'warning')
    // The text in the form now waits as well.
    present.close()
    resume(key)
  }
  return waiting.map(({key, title = '', time, mayHaveArrived}) => {
    const written = new Date(time).toISOString()
    const when = listText([dayHeaderLabel(written, schoolNow(), texts), messageTimeLabel(written)], texts)
    return (
      <UnsentRow
        key={key}
        name={shortened(title)}
        state={`${t(mayHaveArrived ? 'form.begun.mayBeSaved' : 'form.begun')} · ${when}`}
        onContinue={() => goOn(key)}
        onDelete={() => unsent.giveUp(key)}
      />
    )
  })
}

/** A letter without a title is called by its text. */
const shortened = (title: string) => title.replace(/^([\s\S]{60}\S*)[\s\S]+/u, '$1…')
