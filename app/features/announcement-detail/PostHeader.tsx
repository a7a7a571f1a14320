import {View} from 'react-native'
import {isolatedText} from '#/components/format/isolatedText'
import {useTimeAgo} from '#/components/format/useTimeAgo'
import {WrittenText} from '#/components/WrittenText'
import {AnnouncementSeenSummaryTile} from '#/features/announcement-detail/AnnouncementSeenSummaryTile'
import {type AnnouncementDetails, titleFor} from '#/features/announcements/AnnouncementDetails'
import {CardMetaItem, CardMetaItems} from '#/features/announcements/CardMetaItem'
import {DueDateItem} from '#/features/announcements/DueDateItem'
import {PostPills} from '#/features/announcements/PostPills'
import {Refusal} from '#/features/announcements/Refusal'
import {SubjectItems} from '#/features/announcements/SubjectItems'
import {targetSummaryLabel} from '#/features/announcements/targetSummaryLabel'
import {clockIcon} from '#/icons/clockIcon'
import {mapPinIcon} from '#/icons/mapPinIcon'
import {userIcon} from '#/icons/userIcon'
import {usersThreeIcon} from '#/icons/usersThreeIcon'
import {fullNameOf} from '#/session/fullNameOf'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'

/** The type of an announcement, its writer, its audience and its time. */
export function PostHeader({post}: {post: AnnouncementDetails}) {
  const texts = useTexts()
  const {due_date: day, start_time, end_time, location, sender, created_at} = post
  const title = titleFor(post, texts.language)
  const age = useTimeAgo(created_at)
  const times = [start_time, end_time].filter(Boolean).join(' — ')
  return (
    <View style={stacked.small}>
      <PostPills post={post} />
      <WrittenText isArticle role="heading" variant="title" text={title} />
      <CardMetaItems>
        {sender ? <CardMetaItem icon={userIcon} text={fullNameOf(sender)} /> : null}
        <CardMetaItem icon={clockIcon} text={age} />
        <CardMetaItem icon={usersThreeIcon} text={targetSummaryLabel(post, texts)} />
        <SubjectItems post={post} />
      </CardMetaItems>
      {day || times || location ? (
        <CardMetaItems>
          <DueDateItem post={post} />
          {times ? <CardMetaItem isBold icon={clockIcon} text={isolatedText(times)} /> : null}
          {location ? <CardMetaItem isBold icon={mapPinIcon} text={location} /> : null}
        </CardMetaItems>
      ) : null}
      <AnnouncementSeenSummaryTile post={post} />
      <Refusal post={post} />
    </View>
  )
}
