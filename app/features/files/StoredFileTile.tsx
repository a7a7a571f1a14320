import {View} from 'react-native'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {formatByteSize} from '#/components/format/formatByteSize'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {trashIcon} from '#/icons/trashIcon'
import {AttachmentThumbnail} from '#/school/files/AttachmentThumbnail'
import {attachmentTypeIcon} from '#/school/files/attachmentTypeIcon'
import {LocalFileStore} from '#/school/files/LocalFileStore'
import type {SavedAttachment} from '#/school/files/localFileIndex'
import {openAttachment} from '#/school/files/openAttachment'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {usePage} from '#/state/useHolder'

/** One file of this device, with its size and a button that deletes it. */
export function StoredFileTile({attachment}: {attachment: SavedAttachment}) {
  const {t} = useTexts()
  const page = usePage()
  const {fileId, filename, mimeType, high, file} = attachment
  const details = [
    formatByteSize(file.size),
    high && t('media.quality.high'),
    attachmentTypeIcon(mimeType, filename).label,
  ]
  const remove = async () => {
    const isSure = await showConfirmDialog(page, {
      title: t('Delete'),
      subject: attachment.filename,
      message: t('dl.deleteFile.confirm'),
      confirmLabel: t('Delete'),
      isDestructive: true,
    })
    if (isSure) await service(LocalFileStore).remove(fileId)
  }
  const isLarge = useIsTextLarge()
  return (
    <View>
      <AttachmentThumbnail attachment={attachment} file={file} onPress={() => openAttachment(attachment)} />
      <View style={{flexDirection: 'row', alignItems: 'center', height: isLarge ? 'auto' : 40}}>
        <Text variant="caption" tone="muted" numberOfLines={1} grow>
          {details.filter(Boolean).join(' · ')}
        </Text>
        <MoreOptionsButton
          items={[{icon: trashIcon, label: t('Delete'), onPress: remove, isDestructive: true}]}
        />
      </View>
    </View>
  )
}
