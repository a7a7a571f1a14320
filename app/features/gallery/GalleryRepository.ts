import * as operations from '#/features/gallery/operations.generated'
import type {DownloadRequest} from '#/school/files/LocalFileStore'
import {GraphQLApiEndpoint} from '#/session/GraphQLApiEndpoint'
import {newestFirst} from '#/session/newestFirst'
import {service} from '#/shell/service'
import type {ListPage} from '#/state/ListPage'

/** A photo or video of the school's gallery. */
export interface GalleryItem extends DownloadRequest {
  readonly id: string
  readonly title: string
}

export class GalleryRepository {
  constructor(private readonly api = service(GraphQLApiEndpoint)) {}

  /** The newest first. */
  async fetchPage(offset: number, limit = 30): Promise<ListPage<GalleryItem>> {
    const input = {limit, offset, order: newestFirst}
    const {items, total} = await this.api.runGraphQLQuery(operations.galleryAttachments, {input})
    return {items: items.map(readItem), total}
  }
}

const readItem = (item: operations.GalleryAttachmentsItems): GalleryItem => ({
  id: item.attachment_id,
  fileId: item.file_id,
  filename: item.title.trim() || item.file_id,
  title: item.title,
  mimeType: item.mime,
  durationMs: item.duration_ms,
})
