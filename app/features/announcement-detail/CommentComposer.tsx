import {useState} from 'react'
import {View} from 'react-native'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {IconButton} from '#/components/IconButton'
import {PageFoot} from '#/components/PageFoot'
import {Spinner} from '#/components/Spinner'
import {saveOnce} from '#/components/saveOnce'
import {TextField} from '#/components/TextField'
import {useAskBeforeLeaving} from '#/components/useAskBeforeLeaving'
import {NotificationDetailBloc} from '#/features/announcement-detail/NotificationDetailBloc'
import {AttachmentUploadCubit, isBusy} from '#/features/files/AttachmentUploadCubit'
import {ComposerAttachmentStrip} from '#/features/files/ComposerAttachmentStrip'
import {pickComposerAttachments} from '#/features/files/pickComposerAttachments'
import {ensureContentRulesAccepted} from '#/features/safety/ensureContentRulesAccepted'
import {paperclipIcon} from '#/icons/paperclipIcon'
import {paperPlaneTiltIcon} from '#/icons/paperPlaneTiltIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useOwnHolder, usePage} from '#/state/useHolder'

const mostFiles = 5

/** Where one answers parents. What could not be sent stays as it was written. */
export function CommentComposer({postId}: {postId: string}) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const detail = useHolder(NotificationDetailBloc)
  const attachments = useOwnHolder(() => new AttachmentUploadCubit(mostFiles))
  const {drafts} = useHolderState(attachments)
  const [text, setText] = useState('')
  const [isSending, setIsSending] = useState(false)
  const hasContent = text.trim() !== '' || drafts.length > 0
  useAskBeforeLeaving(hasContent)

  const send = () =>
    saveOnce('comment-send', postId, async () => {
      if (isBusy(attachments.state)) return showAppSnackbar(t('notif.attach.busy'), 'warning')
      const sent = attachments.state.drafts.filter(({fileId}) => fileId)
      if (text.trim() === '' && sent.length === 0) return
      if (!(await ensureContentRulesAccepted(page))) return
      setIsSending(true)
      try {
        await detail.createReply(
          text,
          sent.flatMap(({fileId}) => fileId ?? []),
        )
        // What was written or added meanwhile stays.
        setText(now => (now === text ? '' : now))
        for (const {key} of sent) attachments.remove(key)
        showAppSnackbar(t('notif.comments.sent'), 'success')
      } finally {
        setIsSending(false)
      }
    })
  return (
    <PageFoot>
      <ComposerAttachmentStrip attachments={attachments} />
      <View style={{flexDirection: 'row', alignItems: 'flex-end', gap: 4}}>
        <IconButton
          icon={paperclipIcon}
          label={t('notif.attach.add')}
          isDisabled={isSending}
          onPress={() => void pickComposerAttachments(page, attachments)}
        />
        <View style={{flex: 1}}>
          <TextField lines={2} hint={t('notif.comments.write')} value={text} onChange={setText} />
        </View>
        {isSending ? (
          <View style={{width: 44, height: 44, alignItems: 'center', justifyContent: 'center'}}>
            <Spinner size={22} />
          </View>
        ) : (
          <IconButton
            directional
            icon={paperPlaneTiltIcon}
            label={t('ann.send')}
            color={colors.asText(colors.brand)}
            isDisabled={!hasContent}
            onPress={() => void send()}
          />
        )}
      </View>
    </PageFoot>
  )
}
