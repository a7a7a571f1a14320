import {useRef, useState} from 'react'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useTexts} from '#/shell/texts/useTexts'
import {runSingleFlight} from '#/state/runSingleFlight'
import {type PageScope, usePage} from '#/state/useHolder'

/** Whether something is under way for one row, while the others stay as they are. */
export function useBusy() {
  const [isBusy, setIsBusy] = useState(false)
  const whileBusy = async <Result,>(action: () => Promise<Result>): Promise<Result> => {
    setIsBusy(true)
    try {
      return await action()
    } finally {
      setIsBusy(false)
    }
  }
  return [isBusy, whileBusy] as const
}

/** Asks what a point is for, and gives it. A note that could not be saved is there again at the next try. */
export function useAwardPoint(
  /** Who gets it, and where. */
  id: string,
  /** What the row is called on which it was asked for: next to it there are others. */
  rowName: string,
  whileBusy: <Result>(action: () => Promise<Result>) => Promise<Result>,
  save: (note: string | undefined) => Promise<unknown>,
) {
  const page = usePage()
  const unsaved = useRef('')
  return () =>
    runSingleFlight('challenge-award', id, async () => {
      const note = await askForNote(page, id, rowName, unsaved.current)
      if (note === undefined) return
      unsaved.current = note
      const award = async () => {
        await save(note || undefined)
        unsaved.current = ''
      }
      await whileBusy(() => saveOnce('challenge-point', id, award))
    })
}

const askForNote = (page: PageScope, id: string, rowName: string, note: string) =>
  openSheet<string>(page, close => <ChallengePointNoteDialog {...{id, rowName, note}} onClose={close} />)

interface ChallengePointNoteDialogProps {
  id: string
  rowName: string
  note: string
  onClose: (note?: string) => void
}

function ChallengePointNoteDialog({id, rowName, note, onClose}: ChallengePointNoteDialogProps) {
  const {t} = useTexts()
  const [text, setText] = useState(note)
  return (
    <FormSheet
      title={t('challenge.roster.noteTitle')}
      saveLabel={t('Save')}
      flight={['challenge-note', id]}
      onSave={async () => onClose(text.trim())}
      onCancel={onClose}
    >
      <Text tone="muted">{rowName}</Text>
      <TextField
        label={t('challenge.roster.note')}
        value={text}
        onChange={setText}
        lines={2}
        maxLength={500}
      />
    </FormSheet>
  )
}
