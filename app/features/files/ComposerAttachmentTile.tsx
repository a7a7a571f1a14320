import {useState} from 'react'
import {StyleSheet, View, type ViewStyle} from 'react-native'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {Icon} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {type AttachmentDraft, isDraftBusy} from '#/features/files/AttachmentUploadCubit'
import {isPhoto, isVideo} from '#/features/files/fileNames'
import {ProgressRing} from '#/features/files/ProgressRing'
import {arrowClockwiseIcon} from '#/icons/arrowClockwiseIcon'
import {filePdfIcon} from '#/icons/filePdfIcon'
import {fileTextIcon} from '#/icons/fileTextIcon'
import {videoCameraIcon} from '#/icons/videoCameraIcon'
import {warningCircleIcon} from '#/icons/warningCircleIcon'
import {xIcon} from '#/icons/xIcon'
import {Picture} from '#/platform/picture'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

const size = 80
const white = '#FFFFFF'

interface ComposerAttachmentTileProps {
  draft: AttachmentDraft
  onRemove: () => void
  onRetry: () => void
}

/** One file of a message that is being written: what it is, how far it has come, or why it has not. */
export function ComposerAttachmentTile({draft, onRemove, onRetry}: ComposerAttachmentTileProps) {
  const {t} = useTexts()
  const {name, status, progress} = draft
  const isBusy = isDraftBusy(draft)
  const percent = {n: Math.round((progress ?? 0) * 100)}
  const label =
    status === 'compressing'
      ? t('media.quality.compressing', percent)
      : isBusy && progress !== undefined
        ? t('attach.uploadingPercent', percent)
        : name
  return (
    <View style={{width: size, height: size}}>
      <View
        role="img"
        aria-label={label}
        style={[StyleSheet.absoluteFill, {borderRadius: 14, overflow: 'hidden'}]}
      >
        <DraftPicture draft={draft} />
        {isBusy ? (
          <View style={[veil, !isPhoto(draft.mimeType) && darkVeil]}>
            <UploadProgressRing share={progress} />
          </View>
        ) : null}
      </View>
      {status === 'failed' ? <FailureButton draft={draft} onRetry={onRetry} /> : null}
      <Pressable
        label={t('notif.attach.remove', {name})}
        onPress={onRemove}
        style={{
          position: 'absolute',
          top: -10,
          end: -10,
          width: 44,
          height: 44,
          alignItems: 'center',
          justifyContent: 'center',
        }}
      >
        <View style={{padding: 5, borderRadius: 12, backgroundColor: '#000000B3'}}>
          <Icon icon={xIcon} size={14} color={white} />
        </View>
      </Pressable>
    </View>
  )
}

const veil: ViewStyle = {
  ...StyleSheet.absoluteFill,
  alignItems: 'center',
  justifyContent: 'center',
  backgroundColor: '#00000080',
}

/** Over an icon, which would otherwise be read together with what the veil shows. */
const darkVeil = {backgroundColor: '#000000D9'}

function UploadProgressRing({share}: {share: number | undefined}) {
  return (
    <ProgressRing share={share} size={44} color={white}>
      {share === undefined ? null : (
        <Text size={12} weight="medium" color={white}>{`${Math.round(share * 100)}%`}</Text>
      )}
    </ProgressRing>
  )
}

/** Tries again where that may help, and says why not where it cannot. */
function FailureButton({draft, onRetry}: {draft: AttachmentDraft; onRetry: () => void}) {
  const {t} = useTexts()
  const reason = draft.tooLarge
    ? t('attach.tooLarge')
    : draft.unsupportedType
      ? t('attach.unsupportedType')
      : undefined
  return (
    <Pressable
      label={`${draft.name}: ${reason ?? t('Retry')}`}
      onPress={() => (reason === undefined ? onRetry() : showAppSnackbar(reason, 'warning'))}
      style={[veil, !isPhoto(draft.mimeType) && darkVeil, {borderRadius: 14}]}
    >
      <Icon icon={reason === undefined ? arrowClockwiseIcon : warningCircleIcon} size={32} color={white} />
    </Pressable>
  )
}

function DraftPicture({draft: {file, mimeType, name}}: {draft: AttachmentDraft}) {
  const [isBroken, setIsBroken] = useState(false)
  if (!file || !isPhoto(mimeType) || isBroken) return <AttachmentKindTile mimeType={mimeType} name={name} />
  return <Picture source={file.uri} onError={() => setIsBroken(true)} style={{flex: 1}} />
}

function AttachmentKindTile({mimeType, name}: {mimeType: string; name: string}) {
  const {t} = useTexts()
  const colors = useColors()
  const extension = name.match(/\.([^.]+)$/)?.[1]?.toUpperCase()
  const isPdf = mimeType === 'application/pdf'
  const [icon, label] = isVideo(mimeType)
    ? [videoCameraIcon, t('notif.attach.videoLabel')]
    : [isPdf ? filePdfIcon : fileTextIcon, extension]
  return (
    <View
      style={{
        flex: 1,
        alignItems: 'center',
        justifyContent: 'center',
        gap: 2,
        padding: 6,
        backgroundColor: colors.mutedSurface,
      }}
    >
      <Icon icon={icon} size={28} color={colors.asText(colors.brand)} />
      {label ? (
        <Text variant="caption" tone="muted" numberOfLines={1}>
          {label}
        </Text>
      ) : null}
    </View>
  )
}
