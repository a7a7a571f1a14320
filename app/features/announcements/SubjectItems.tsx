import {type AnnouncementDetails, joinedNames, subjectsOf} from '#/features/announcements/AnnouncementDetails'
import {CardMetaItem} from '#/features/announcements/CardMetaItem'
import {bookOpenIcon} from '#/icons/bookOpenIcon'

/** What an announcement is about. One to all who learn a subject names it with those whom it is for. */
export const SubjectItems = ({post}: {post: AnnouncementDetails}) =>
  post.target_scope === 'SUBJECT'
    ? null
    : subjectsOf(post).map(({id, name, grade}) => (
        <CardMetaItem key={id} icon={bookOpenIcon} text={joinedNames(name, grade?.name ?? '')} />
      ))
