import {type ReactNode, useState} from 'react'
import {StyleSheet, View} from 'react-native'
import {formatByteSize} from '#/components/format/formatByteSize'
import {fileNameText} from '#/components/format/isolatedText'
import {Icon, type IconShape} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {useNameInRow} from '#/components/rowName'
import {Text} from '#/components/Text'
import {imageIcon} from '#/icons/imageIcon'
import {playIcon} from '#/icons/playIcon'
import {videoCameraIcon} from '#/icons/videoCameraIcon'
import type {LocalFile} from '#/platform/local-files/LocalFile'
import {Picture} from '#/platform/picture'
import {attachmentTypeIcon} from '#/school/files/attachmentTypeIcon'
import {isPhoto, isVideo} from '#/school/files/fileNames'
import {formatMediaDuration} from '#/school/files/formatMediaDuration'
import type {DownloadRequest} from '#/school/files/LocalFileStore'
import {RemoteVideoThumbnail} from '#/school/files/RemoteVideoThumbnail'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface AttachmentThumbnailProps {
  attachment: DownloadRequest
  /** The file on this device, if it is there. */
  file: LocalFile | undefined
  isCompact?: boolean
  /** Lies on top of everything. */
  overlay?: ReactNode
  onPress: () => void
}

/** The name of a file of this type, for a screen reader. */
export const attachmentKind = (mimeType: string) =>
  isPhoto(mimeType) ? 'attach.kind.photo' : isVideo(mimeType) ? 'attach.kind.video' : 'attach.kind.file'

/** One attachment of a record, as wide as its place: the photo, a video's still, or what kind of file it is. */
export function AttachmentThumbnail({
  attachment,
  file,
  isCompact = false,
  overlay,
  onPress,
}: AttachmentThumbnailProps) {
  const {t} = useTexts()
  const colors = useColors()
  const {filename, mimeType, durationMs} = attachment
  const detail = isPhoto(mimeType)
    ? ''
    : isVideo(mimeType)
      ? formatMediaDuration(durationMs)
      : attachmentTypeIcon(mimeType, filename).label
  const name = useNameInRow([t(attachmentKind(mimeType)), detail].join(' ').trim())
  return (
    <View
      style={{
        aspectRatio: 1,
        borderRadius: corners.medium,
        overflow: 'hidden',
        backgroundColor: colors.mutedSurface,
      }}
    >
      <Pressable label={name} onPress={onPress} style={StyleSheet.absoluteFill}>
        {/* A browser drops a tap when the element under the finger is replaced meanwhile, as when the photo comes. */}
        <View style={{flex: 1, pointerEvents: 'none'}}>
          {isPhoto(mimeType) ? (
            <PhotoTile file={file} />
          ) : isVideo(mimeType) ? (
            <VideoTile attachment={attachment} file={file} isCompact={isCompact} />
          ) : (
            <AttachmentFileTile attachment={attachment} isCompact={isCompact} />
          )}
        </View>
      </Pressable>
      {overlay}
    </View>
  )
}

function PhotoTile({file}: {file: LocalFile | undefined}) {
  const [isBroken, setIsBroken] = useState(false)
  if (!file || isBroken) return <Sign icon={imageIcon} />
  return <Picture source={file.uri} onError={() => setIsBroken(true)} style={{flex: 1}} />
}

type VideoTileProps = Pick<AttachmentThumbnailProps, 'attachment' | 'file'> & {isCompact: boolean}

function VideoTile({attachment: {fileId, durationMs}, file, isCompact}: VideoTileProps) {
  const size = isCompact ? 32 : 44
  const sign = <Sign icon={videoCameraIcon} />
  return (
    <View style={{flex: 1}}>
      {file ? <RemoteVideoThumbnail fileId={fileId} video={file} placeholder={sign} /> : sign}
      <View style={[StyleSheet.absoluteFill, centred]}>
        <View style={[disc, {width: size, height: size, borderRadius: size / 2}]}>
          <Icon icon={playIcon} look="fill" size={size / 2} color="#FFFFFF" />
        </View>
      </View>
      <AttachmentDurationBadge durationMs={durationMs} />
    </View>
  )
}

/** The sign in the place of a missing picture. */
function Sign({icon}: {icon: IconShape}) {
  const colors = useColors()
  return (
    <View style={centred}>
      <Icon icon={icon} size={32} look="tile" color={colors.asText(colors.brand)} />
    </View>
  )
}

function AttachmentDurationBadge({durationMs}: {durationMs: number | null | undefined}) {
  const text = formatMediaDuration(durationMs)
  return (
    <View
      style={[
        {position: 'absolute', bottom: 6, start: 6, flexDirection: 'row', alignItems: 'center'},
        badge,
        dark,
      ]}
    >
      <Icon icon={videoCameraIcon} look="fill" size={12} color="#FFFFFF" />
      {text ? (
        <Text size={11} weight="medium" color="#FFFFFF">
          {text}
        </Text>
      ) : null}
    </View>
  )
}

function AttachmentFileTile({attachment, isCompact}: {attachment: DownloadRequest; isCompact: boolean}) {
  const colors = useColors()
  const {filename, mimeType, sizeBytes} = attachment
  const {icon, label} = attachmentTypeIcon(mimeType, filename)
  const details = [label, sizeBytes ? formatByteSize(sizeBytes) : ''].filter(Boolean)
  return (
    <View style={[centred, {gap: space.hair, padding: space.tight}]}>
      <Icon icon={icon} size={isCompact ? 24 : 32} look="tile" color={colors.asText(colors.brand)} />
      {isCompact ? null : (
        <Text size={12} align="center" numberOfLines={2} isRoomFixed>
          {fileNameText(filename)}
        </Text>
      )}
      <Text size={11} tone="muted" numberOfLines={1} isRoomFixed>
        {details.join(' · ')}
      </Text>
    </View>
  )
}

const middle = {alignItems: 'center', justifyContent: 'center'} as const
const centred = {flex: 1, ...middle}
const dark = {backgroundColor: '#000000A6'}
const disc = {...middle, ...dark}
const badge = {
  gap: space.tiny,
  paddingHorizontal: space.tight,
  paddingVertical: space.hair,
  borderRadius: corners.small,
}
