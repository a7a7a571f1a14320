import {View} from 'react-native'
import {formatDateMedium} from '#/components/format/dates'
import {isolatedText} from '#/components/format/isolatedText'
import {formatRelativeTimeText} from '#/components/format/relativeTime'
import {useNow} from '#/components/format/useNow'
import {ownDirection, Text} from '#/components/Text'
import {SeenCount} from '#/features/announcement-detail/SeenCount'
import {type AnnouncementDetails, announcementTitle} from '#/features/announcements/AnnouncementDetails'
import {MetaItem, MetaItems} from '#/features/announcements/MetaItem'
import {PostPills} from '#/features/announcements/PostPills'
import {dueDateLabel} from '#/features/announcements/postLook'
import {Refusal} from '#/features/announcements/Refusal'
import {targetSummaryLabel} from '#/features/announcements/targetSummaryLabel'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {clockIcon} from '#/icons/clockIcon'
import {mapPinIcon} from '#/icons/mapPinIcon'
import {userIcon} from '#/icons/userIcon'
import {usersThreeIcon} from '#/icons/usersThreeIcon'
import {fullNameOf} from '#/session/fullNameOf'
import {useTexts} from '#/shell/texts/useTexts'

/** What an announcement is, who wrote it to whom, and when. */
export function PostHeader({post}: {post: AnnouncementDetails}) {
  const texts = useTexts()
  const {t, language} = texts
  const now = useNow()
  const {due_date: day, start_time, end_time, location, sender, created_at} = post
  const title = announcementTitle(post, language)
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
      </MetaItems>
      {day || times || location ? (
        <MetaItems>
          {day ? (
            <MetaItem
              isBold
              icon={calendarBlankIcon}
              text={`${t(dueDateLabel(post))}: ${formatDateMedium(day, language)}`}
            />
          ) : null}
          {times ? <MetaItem isBold icon={clockIcon} text={isolatedText(times)} /> : null}
          {location ? <MetaItem isBold icon={mapPinIcon} text={location} /> : null}
        </MetaItems>
      ) : null}
      <SeenCount post={post} />
      <Refusal post={post} />
    </View>
  )
}
