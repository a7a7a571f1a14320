import {View} from 'react-native'
import {isolatedText} from '#/components/format/isolatedText'
import {formatRelativeTimeText} from '#/components/format/relativeTime'
import {useNow} from '#/components/format/useNow'
import {ownDirection, Text} from '#/components/Text'
import {SeenCount} from '#/features/announcement-detail/SeenCount'
import {type AnnouncementDetails, announcementTitle} from '#/features/announcements/AnnouncementDetails'
import {DueDateItem} from '#/features/announcements/DueDateItem'
import {MetaItem, MetaItems} from '#/features/announcements/MetaItem'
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

/** What an announcement is, who wrote it to whom, and when. */
export function PostHeader({post}: {post: AnnouncementDetails}) {
  const texts = useTexts()
  const now = useNow()
  const {due_date: day, start_time, end_time, location, sender, created_at} = post
  const title = announcementTitle(post, texts.language)
  const age = formatRelativeTimeText(created_at, now, texts)
  const times = [start_time, end_time].filter(Boolean).join(' — ')
  return (
    <View style={{gap: 8}}>
      <PostPills post={post} />
      <Text role="heading" variant="title" reading={ownDirection(title)}>
        {title}
      </Text>
      <MetaItems>
        {sender ? <MetaItem icon={userIcon} text={fullNameOf(sender)} /> : null}
        <MetaItem icon={clockIcon} text={age} />
        <MetaItem icon={usersThreeIcon} text={targetSummaryLabel(post, texts)} />
        <SubjectItems post={post} />
      </MetaItems>
      {day || times || location ? (
        <MetaItems>
          <DueDateItem post={post} />
          {times ? <MetaItem isBold icon={clockIcon} text={isolatedText(times)} /> : null}
          {location ? <MetaItem isBold icon={mapPinIcon} text={location} /> : null}
        </MetaItems>
      ) : null}
      <SeenCount post={post} />
      <Refusal post={post} />
    </View>
  )
}
