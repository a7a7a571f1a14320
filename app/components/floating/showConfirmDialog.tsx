import {Button} from '#/components/Button'
import {DialogBody} from '#/components/floating/DialogBody'
import {openDialog} from '#/components/floating/openSheet'
import {Text} from '#/components/Text'
import {useTexts} from '#/shell/texts/useTexts'
import type {PageScope} from '#/state/useHolder'

export interface Question {
  title: string
  /** The name of the record or person in question. */
  subject?: string | undefined
  message?: string
  /** "Confirm" unless told otherwise. */
  confirmLabel?: string
  /** "Cancel" unless told otherwise. */
  cancelLabel?: string
  isDestructive?: boolean
}

/** Asks before something is done; true only when the user pressed the confirm button. */
export async function showConfirmDialog(page: PageScope, question: Question): Promise<boolean> {
  return (await openDialog<boolean>(page, close => <ConfirmDialog {...question} onAnswer={close} />)) === true
}

function ConfirmDialog({
  title,
  subject,
  message,
  confirmLabel,
  cancelLabel,
  isDestructive = false,
  onAnswer,
}: Question & {onAnswer: (isConfirmed: boolean) => void}) {
  const {t} = useTexts()
  return (
    <DialogBody
      buttons={
        <>
          <Button look="plain" label={cancelLabel ?? t('Cancel')} onPress={() => onAnswer(false)} />
          <Button
            look="plain"
            label={confirmLabel ?? t('Confirm')}
            isDestructive={isDestructive}
            onPress={() => onAnswer(true)}
          />
        </>
      }
    >
      <Text role="heading" variant="title">
        {title}
      </Text>
      {subject ? <Text weight="bold">{subject}</Text> : null}
      {message ? <Text tone="muted">{message}</Text> : null}
    </DialogBody>
  )
}
