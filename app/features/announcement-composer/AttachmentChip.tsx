import {fileNameText} from '#/components/format/isolatedText'
import {Icon} from '#/components/Icon'
import {ProgressRing} from '#/components/ProgressRing'
import {RemovableChip} from '#/features/announcement-composer/RemovableChip'
import {warningCircleIcon} from '#/icons/warningCircleIcon'
import {type AttachmentDraft, isDraftBusy} from '#/school/files/AttachmentUploadCubit'
import {attachmentTypeIcon} from '#/school/files/attachmentTypeIcon'
import {
  attachmentProgressText,
  attachmentRefusal,
  useSpokenFailure,
} from '#/school/files/ComposerAttachmentTile'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

interface AttachmentChipProps {
  draft: AttachmentDraft
  onRemove: () => void
  onRetry: () => void
}

/** A file that has no picture here: its name tells it from others. */
export function AttachmentChip({draft, onRemove, onRetry}: AttachmentChipProps) {
  const texts = useTexts()
  const colors = useColors()
  const {name, mimeType, status, progress} = draft
  useSpokenFailure(draft)
  const isFailed = status === 'failed'
  const refusal = attachmentRefusal(draft, texts)
  const muted = colors.asText(colors.mutedText)
  return (
    <RemovableChip
      mark={
        isDraftBusy(draft) ? (
          <ProgressRing share={progress} size={16} color={muted} />
        ) : isFailed ? (
          <Icon icon={warningCircleIcon} size={18} color={colors.asText(colors.error)} />
        ) : (
          <Icon icon={attachmentTypeIcon(mimeType, name).icon} size={18} color={muted} />
        )
      }
      label={isDraftBusy(draft) ? attachmentProgressText(draft, texts) : fileNameText(name)}
      problem={isFailed ? (refusal ?? texts.t('notif.attach.retry')) : undefined}
      onPress={isFailed && refusal === undefined ? onRetry : undefined}
      onRemove={onRemove}
    />
  )
}
