import {type AnnouncementDetails, joinedNames, subjectsOf} from '#/features/announcements/AnnouncementDetails'
import {CardMetaItem} from '#/features/announcements/CardMetaItem'
import {bookOpenIcon} from '#/icons/bookOpenIcon'

/** The announcement's subjects. One for all students of a subject names it in its audience. */
export const SubjectItems = ({post}: {post: AnnouncementDetails}) =>
  post.target_scope === 'SUBJECT'
    ? null
    : subjectsOf(post).map(({id, name, grade}) => (
        <CardMetaItem key={id} icon={bookOpenIcon} text={joinedNames(name, grade?.name ?? '')} />
      ))
