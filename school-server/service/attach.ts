import type {School} from './School'
import type {Attachment} from './schema.generated'

/** Attaches uploaded files in the given order. Undefined without a list: then the earlier attachments stay. */
export const attach = (
  school: School,
  fileIds: readonly string[] | null | undefined,
): Attachment[] | undefined =>
  fileIds?.map((id, index) => school.Attachment.add({file_id: school.File.get(id).id, sort_order: index + 1}))
