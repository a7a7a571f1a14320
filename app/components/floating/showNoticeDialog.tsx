import {Button} from '#/components/Button'
import {DialogBody} from '#/components/floating/DialogBody'
import {openDialog} from '#/components/floating/openSheet'
import {Text} from '#/components/Text'
import {useTexts} from '#/shell/texts/useTexts'
import type {PageScope} from '#/state/useHolder'

interface Notice {
  title: string
  message: string
}

/** For a message that is too long, or too important, for the bar at the screen's foot. */
export const showNoticeDialog = (page: PageScope, notice: Notice): Promise<unknown> =>
  openDialog(page, close => <NoticeDialog {...notice} onClose={close} />)

function NoticeDialog({title, message, onClose}: Notice & {onClose: () => void}) {
  const {t} = useTexts()
  return (
    <DialogBody buttons={<Button look="plain" label={t('OK')} onPress={() => onClose()} />}>
      <Text role="heading" variant="title">
        {title}
      </Text>
      <Text>{message}</Text>
    </DialogBody>
  )
}
