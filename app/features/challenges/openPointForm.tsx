import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import type {ChallengePointEntry} from '#/features/challenges/records'
import {fullNameOf} from '#/session/fullNameOf'
import {useTexts} from '#/shell/texts/useTexts'
import type {PageScope} from '#/state/useHolder'

interface PointRequest {
  /** The student and the challenge. */
  id: string
  /** The name of the student's row, which tells the form from those of others. */
  rowName: string
  add: (note: string | undefined) => Promise<ChallengePointEntry>
  /** The points that the student has in the challenge. */
  list: () => Promise<readonly ChallengePointEntry[]>
}

/** Asks for the reason of a point, and gives it. */
export const openPointForm = (page: PageScope, request: PointRequest): Promise<unknown> =>
  openSheet(page, close => <PointForm {...request} onClose={close} />)

function PointForm({id, rowName, add, list, onClose}: PointRequest & {onClose: () => void}) {
  const {t} = useTexts()
  const form = useForm(
    ['challenge-point', id],
    {note: ''},
    {
      isNew: true,
      list,
      describe: ({note, awarded_by}) => [
        note || t('studentChallenges.point.title'),
        awarded_by && fullNameOf(awarded_by),
      ],
    },
  )
  const {note} = form.fields
  const save = async () => {
    await form.add(() => add(note.trim() || undefined))
    onClose()
  }
  return (
    <FormSheet form={form} title={t('challenge.roster.noteTitle')} onSave={save} onCancel={onClose}>
      <Text tone="muted">{rowName}</Text>
      <TextField
        label={t('challenge.roster.note')}
        value={note}
        onChange={note => form.change({note})}
        lines={2}
        maxLength={500}
      />
    </FormSheet>
  )
}
