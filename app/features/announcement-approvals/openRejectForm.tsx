import {useState} from 'react'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {useTexts} from '#/shell/texts/useTexts'
import type {PageScope} from '#/state/useHolder'

type Reject = (reason: string) => Promise<unknown>

/** Rejects an announcement, with a reason for its writer. True once that is saved. */
export const openRejectForm = (page: PageScope, postId: string, reject: Reject) =>
  openSheet<boolean>(page, close => <RejectSheet postId={postId} reject={reject} onClose={close} />)

interface RejectSheetProps {
  postId: string
  reject: Reject
  onClose: (isRejected?: boolean) => void
}

function RejectSheet({postId, reject, onClose}: RejectSheetProps) {
  const {t} = useTexts()
  const form = useForm(['approval', postId], {reason: ''})
  const {reason} = form.fields
  const [isMissing, setIsMissing] = useState(false)
  const save = async () => {
    if (!reason.trim()) return setIsMissing(true)
    await reject(reason)
    onClose(true)
  }
  return (
    <FormSheet
      form={form}
      title={t('notif.approval.rejectTitle')}
      saveLabel={t('Reject')}
      onSave={save}
      onCancel={() => onClose()}
    >
      <Text variant="label" weight="regular" tone="muted">
        {t('notif.approval.rejectHint')}
      </Text>
      <TextField
        autoFocus
        isRequired
        lines={3}
        label={t('notif.approval.reason')}
        value={reason}
        onChange={text => {
          form.change({reason: text})
          setIsMissing(false)
        }}
        error={isMissing ? t('Please enter {field}', {field: t('notif.approval.reason')}) : undefined}
      />
    </FormSheet>
  )
}
