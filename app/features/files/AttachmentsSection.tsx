import {TileGrid} from '#/components/TileGrid'
import type {DownloadRequest} from '#/features/files/LocalFileStore'
import {fetchAttachment, openAttachment} from '#/features/files/openAttachment'
import {StoredAttachmentThumbnail} from '#/features/files/StoredAttachmentThumbnail'
import {useAutoSave} from '#/features/files/useAutoSave'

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

/** All that is attached to a record: a tap fetches what is not here yet, and opens it. */
export function AttachmentsSection({attachments, isCompact = false}: AttachmentsSectionProps) {
  useAutoSave(attachments, 'AttachmentsSection')
  if (attachments.length === 0) return null
  return (
    <TileGrid mostWidth={isCompact ? 96 : 160}>
      {attachments.map(attachment => (
        <StoredAttachmentThumbnail
          key={attachment.id}
          attachment={attachment}
          isCompact={isCompact}
          onPress={() => openAttachment(attachment, {others: attachments})}
          onDownload={() => fetchAttachment(attachment)}
        />
      ))}
    </TileGrid>
  )
}
