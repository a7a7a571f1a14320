import type {AttachmentItem} from '#/school/files/AttachmentsSection'

/** An attachment as the server sends it with the record that it belongs to. */
interface SentAttachment {
  readonly id: string
  readonly file_id: string
  readonly in_gallery?: boolean
  /** Null once the file itself is gone. */
  readonly file: {
    readonly filename: string
    readonly mime_type: string
    readonly size_bytes?: number | null
    readonly high_size_bytes?: number | null
    readonly duration_ms?: number | null
  } | null
}

export const attachmentItem = ({id, file_id, in_gallery = false, file}: SentAttachment): AttachmentItem => ({
  id,
  fileId: file_id,
  filename: file?.filename ?? '',
  mimeType: file?.mime_type ?? '',
  sizeBytes: file?.size_bytes,
  highSizeBytes: file?.high_size_bytes,
  durationMs: file?.duration_ms,
  inGallery: in_gallery,
})
