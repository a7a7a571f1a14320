import {type ReactNode, useState} from 'react'
import {StyleSheet, View} from 'react-native'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {isolatedName} from '#/components/format/isolatedText'
import {percentText} from '#/components/format/percentText'
import {Icon} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {ProgressRing} from '#/components/ProgressRing'
import {Text} from '#/components/Text'
import {useSpokenChange} from '#/components/useSpokenChange'
import {arrowClockwiseIcon} from '#/icons/arrowClockwiseIcon'
import {filePdfIcon} from '#/icons/filePdfIcon'
import {fileTextIcon} from '#/icons/fileTextIcon'
import {videoCameraIcon} from '#/icons/videoCameraIcon'
import {warningCircleIcon} from '#/icons/warningCircleIcon'
import {xIcon} from '#/icons/xIcon'
import {Picture} from '#/platform/picture'
import {type AttachmentDraft, isDraftBusy, isLost} from '#/school/files/AttachmentUploadCubit'
import {isPhoto, isVideo} from '#/school/files/fileNames'
import type {Texts} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

const size = 88
const white = '#FFFFFF'

interface ComposerAttachmentTileProps {
  draft: AttachmentDraft
  onRemove: () => void
  onRetry: () => void
}

/** One file of a message that is being written: its picture, how far its upload has come, or why it has failed. */
export function ComposerAttachmentTile({draft, onRemove, onRetry}: ComposerAttachmentTileProps) {
  const texts = useTexts()
  const colors = useColors()
  const {file, name, mimeType, status} = draft
  useSpokenFailure(draft)
  const [isBroken, setIsBroken] = useState(false)
  const picture = file && isPhoto(mimeType) && !isBroken ? file.uri : undefined
  const isFailed = status === 'failed'
  const reason = attachmentRefusal(draft, texts)
  const mark = isDraftBusy(draft) ? (
    <UploadProgressRing share={draft.progress} color={picture ? white : colors.asText(colors.brand)} />
  ) : isFailed ? (
    <Icon
      icon={reason === undefined ? arrowClockwiseIcon : warningCircleIcon}
      size={32}
      color={picture ? white : colors.asText(colors.error)}
    />
  ) : undefined
  return (
    <View style={{width: size, height: size}}>
      <Pressable
        role={isFailed ? 'button' : 'img'}
        label={isFailed ? `${name}: ${reason ?? texts.t('Retry')}` : attachmentProgressText(draft, texts)}
        disabled={!isFailed}
        onPress={() =>
          reason === undefined ? onRetry() : showAppSnackbar(`${isolatedName(name)}: ${reason}`, 'warning')
        }
        style={{
          flex: 1,
          borderRadius: corners.medium,
          overflow: 'hidden',
          backgroundColor: colors.mutedSurface,
        }}
      >
        {picture ? (
          <>
            <Picture source={picture} onError={() => setIsBroken(true)} style={{flex: 1}} />
            {mark ? (
              <View style={[StyleSheet.absoluteFill, centred, {backgroundColor: '#00000080'}]}>{mark}</View>
            ) : null}
          </>
        ) : (
          <AttachmentKindTile mimeType={mimeType} name={name} mark={mark} />
        )}
      </Pressable>
      <RemoveButton label={texts.t('notif.attach.remove', {name})} onPress={onRemove} />
    </View>
  )
}

const centred = {alignItems: 'center', justifyContent: 'center'} as const

/** Why trying again is of no use; undefined when it may help. */
export function attachmentRefusal(draft: AttachmentDraft, {t}: Texts) {
  if (isLost(draft)) return t('attach.lost')
  if (draft.tooLarge) return t('attach.tooLarge')
  return draft.unsupportedType ? t('attach.unsupportedType') : undefined
}

/** Somebody who writes on does not see that a file has failed, and would send the message without it. */
export function useSpokenFailure(draft: AttachmentDraft): void {
  const texts = useTexts()
  const reason = attachmentRefusal(draft, texts) ?? texts.t('notif.attach.retry')
  useSpokenChange(draft.status === 'failed' ? `${draft.name}: ${reason}` : '')
}

/** How far the upload has come; the file's name while that is unknown. */
export function attachmentProgressText({name, status, progress}: AttachmentDraft, {t}: Texts): string {
  if (progress === undefined) return name
  const percent = {n: percentText(progress * 100, 0)}
  return status === 'compressing'
    ? t('media.quality.compressing', percent)
    : t('attach.uploadingPercent', percent)
}

function UploadProgressRing({share, color}: {share: number | undefined; color: string}) {
  return (
    <ProgressRing share={share} size={42} color={color}>
      {share === undefined ? null : (
        <Text size={12} weight="medium" color={color}>{`${Math.round(share * 100)}%`}</Text>
      )}
    </ProgressRing>
  )
}

function AttachmentKindTile({mimeType, name, mark}: {mimeType: string; name: string; mark: ReactNode}) {
  const {t} = useTexts()
  const colors = useColors()
  const extension = name.match(/\.([^.]+)$/)?.[1]?.toUpperCase()
  const isPdf = mimeType === 'application/pdf'
  const [icon, label] = isVideo(mimeType)
    ? [videoCameraIcon, t('notif.attach.videoLabel')]
    : [isPdf ? filePdfIcon : fileTextIcon, extension]
  return (
    <View style={[centred, {flex: 1, paddingHorizontal: space.tight}]}>
      {mark ?? <Icon icon={icon} size={32} color={colors.asText(colors.brand)} />}
      {label ? (
        <Text variant="caption" tone="muted" numberOfLines={1} isRoomFixed>
          {label}
        </Text>
      ) : null}
    </View>
  )
}

function RemoveButton({label, onPress}: {label: string; onPress: () => void}) {
  return (
    <Pressable
      movesAway
      label={label}
      onPress={onPress}
      style={[centred, {position: 'absolute', top: -10, end: -10, width: 44, height: 44}]}
    >
      <View style={{padding: space.tiny, borderRadius: corners.round, backgroundColor: '#000000B3'}}>
        <Icon icon={xIcon} size={14} color={white} />
      </View>
    </Pressable>
  )
}
