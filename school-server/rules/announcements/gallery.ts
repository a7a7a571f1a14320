import {newestFirst, page} from '../../service/lists'
import type {Rules} from '../../service/Rules'
import {seesPost} from './seesPost'

export const rules: Rules = {
  queries: {
    galleryAttachments(call, {input}) {
      call.requirePermission('GALLERY_VIEW')
      const {Announcement, File} = call.school
      const posts = Announcement.where({is_sent: true, is_hidden: false}).filter(seesPost(call))
      const items = posts.flatMap(post =>
        post.attachments
          .filter(({in_gallery}) => in_gallery)
          .map(({id, file_id}) => {
            const {mime_type, duration_ms} = File.get(file_id)
            return {
              attachment_id: id,
              file_id,
              mime: mime_type,
              duration_ms,
              announcement_id: post.id,
              title: call.say({ar: post.title, en: post.title_en ?? post.title}),
              type: post.type,
              due_date: post.due_date,
              created_at: post.created_at,
            }
          }),
      )
      return page(items, input, newestFirst)
    },
  },
}
