import {useState} from 'react'
import {ScrollView, useWindowDimensions, View} from 'react-native'
import {Button} from '#/components/Button'
import {openSheet} from '#/components/floating/openSheet'
import {TapShield} from '#/components/floating/TapShield'
import {parseSchoolTime} from '#/components/format/dates'
import {HolderList} from '#/components/HolderList'
import {IconButton} from '#/components/IconButton'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {TimeAgo} from '#/components/TimeAgo'
import {type AnnouncementDetails, titleFor} from '#/features/announcements/AnnouncementDetails'
import {OnThisDayCubit} from '#/features/announcements/OnThisDayCubit'
import {OnThisDayPostPreview} from '#/features/announcements/OnThisDayPostPreview'
import {postTypeLabelFor} from '#/features/announcements/postTypeLabelFor'
import {arrowClockwiseIcon} from '#/icons/arrowClockwiseIcon'
import {arrowLeftIcon} from '#/icons/arrowLeftIcon'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {onSchoolClock} from '#/session/schoolClock'
import type {Texts} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {type PageScope, useLoad, useOwnHolder} from '#/state/useHolder'

/** Lets the user take up an announcement of this day in an earlier year; undefined when the sheet is left. */
export const showOnThisDaySheet = (page: PageScope): Promise<AnnouncementDetails | undefined> =>
  openSheet<AnnouncementDetails>(page, close => <OnThisDaySheet onPick={close} />)

function OnThisDaySheet({onPick}: {onPick: (post: AnnouncementDetails) => void}) {
  const texts = useTexts()
  const {t} = texts
  const {height} = useWindowDimensions()
  const holder = useOwnHolder(() => new OnThisDayCubit())
  const [today] = useState(() => onSchoolClock())
  const [selected, setSelected] = useState<AnnouncementDetails>()
  useLoad(() => holder.loadPosts(today))
  return (
    <View style={{flexShrink: 1, height: height * 0.7, gap: space.medium}}>
      <View style={beside.tiny}>
        {selected ? (
          <IconButton
            directional
            icon={arrowLeftIcon}
            label={t('Back')}
            onPress={() => setSelected(undefined)}
          />
        ) : null}
        <Text role="heading" variant="title" grow>
          {t('notif.onThisDay.title')}
        </Text>
      </View>
      {selected ? (
        <ScrollView style={{flex: 1}}>
          <OnThisDayPostPreview post={selected} />
        </ScrollView>
      ) : (
        <View style={{flex: 1}}>
          <HolderList
            holder={holder}
            part="posts"
            isInSheet
            empty={{icon: calendarBlankIcon, message: t('notif.onThisDay.empty')}}
            select={all => byAge(all, today, texts)}
            keyOf={({title}) => title}
            row={({title, posts}) => (
              <View style={stacked.small}>
                <Text role="heading" tone="muted" weight="medium">
                  {title}
                </Text>
                {posts.map(post => (
                  <OnThisDayPostTile key={post.id} post={post} onPress={() => setSelected(post)} />
                ))}
              </View>
            )}
            gap={space.large}
          />
        </View>
      )}
      {selected ? (
        <Button
          isWide
          icon={arrowClockwiseIcon}
          label={t('notif.onThisDay.republish')}
          onPress={() => onPick(selected)}
        />
      ) : null}
      <TapShield key={selected?.id ?? ''} />
    </View>
  )
}

/** The announcements of each earlier year, under what the list calls that year. */
function byAge(posts: readonly AnnouncementDetails[], today: Date, texts: Texts) {
  const ageOf = (post: AnnouncementDetails) => yearsAgoLabel(post, today, texts)
  return [...new Set(posts.map(ageOf))].map(title => ({
    title,
    posts: posts.filter(post => ageOf(post) === title),
  }))
}

function yearsAgoLabel({sent_at, created_at}: AnnouncementDetails, today: Date, {t}: Texts): string {
  const date = parseSchoolTime(sent_at ?? created_at)
  if (!date) return '—'
  const count = Math.max(today.getFullYear() - date.getFullYear(), 1)
  return t('notif.onThisDay.yearsAgoN', {count})
}

interface OnThisDayPostTileProps {
  post: AnnouncementDetails
  onPress: () => void
}

function OnThisDayPostTile({post, onPress}: OnThisDayPostTileProps) {
  const texts = useTexts()
  const colors = useColors()
  return (
    <SurfaceCard padding={space.medium} onPress={onPress}>
      <View style={stacked.tight}>
        <Text weight="medium" numberOfLines={2}>
          {titleFor(post, texts.language)}
        </Text>
        <View style={beside.small}>
          <StatusChip isDense label={postTypeLabelFor(post, texts)} color={colors.brand} />
          <TimeAgo time={post.sent_at ?? post.created_at} />
        </View>
      </View>
    </SurfaceCard>
  )
}
