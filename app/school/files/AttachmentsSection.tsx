import {RowName} from '#/components/rowName'
import {TileGrid} from '#/components/TileGrid'
import type {DownloadRequest} from '#/school/files/LocalFileStore'
import {fetchAttachment, openAttachment} from '#/school/files/openAttachment'
import {StoredAttachmentThumbnail} from '#/school/files/StoredAttachmentThumbnail'
import {useAutoSave} from '#/school/files/useAutoSave'
import {useTexts} from '#/shell/texts/useTexts'

/** One attachment of a record. */
export interface AttachmentItem extends DownloadRequest {
  readonly id: string
  /** It also shows in the school's photo gallery. */
  readonly inGallery: boolean
}

interface AttachmentsSectionProps {
  attachments: readonly AttachmentItem[]
  isCompact?: boolean
}

/** The attachments of a record: a tap fetches one that is not on the device yet, and opens it. */
export function AttachmentsSection({attachments, isCompact = false}: AttachmentsSectionProps) {
  const {t} = useTexts()
  useAutoSave(attachments, 'AttachmentsSection')
  if (attachments.length === 0) return null
  return (
    <TileGrid mostWidth={isCompact ? 96 : 160}>
      {attachments.map((attachment, index) => (
        <RowName key={attachment.id} name={t('media.preview.counter', {n: index + 1, m: attachments.length})}>
          <StoredAttachmentThumbnail
            attachment={attachment}
            isCompact={isCompact}
            onPress={() => openAttachment(attachment, {others: attachments})}
            onDownload={() => fetchAttachment(attachment)}
          />
        </RowName>
      ))}
    </TileGrid>
  )
}
