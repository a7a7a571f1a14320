import type {ReactNode} from 'react'
import {View} from 'react-native'
import {isolatedDaysText, isolatedRangeText} from '#/components/format/isolatedText'
import {localizedTextFor} from '#/components/format/localizedTextFor'
import {Icon, type IconShape} from '#/components/Icon'
import {IconTile} from '#/components/IconTile'
import {MarkedCard} from '#/components/MarkedCard'
import {RowText} from '#/components/RowText'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import type {CalendarPost, HolidayInfo} from '#/features/calendar/CalendarBloc'
import {type DayEvents, isAssessment, isExam, markOf} from '#/features/calendar/dayEvents'
import {markColors} from '#/features/calendar/markColors'
import {postTypeIcon, postTypeIconKeyIcon, postTypeLabel} from '#/features/post-types/postTypeLook'
import {LessonCard} from '#/features/timetable/LessonCard'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {clockIcon} from '#/icons/clockIcon'
import {confettiIcon} from '#/icons/confettiIcon'
import {couchIcon} from '#/icons/couchIcon'
import {examIcon} from '#/icons/examIcon'
import {megaphoneSimpleIcon} from '#/icons/megaphoneSimpleIcon'
import {scrollIcon} from '#/icons/scrollIcon'
import {sectionLabel} from '#/school/academic/sectionLabel'
import type {ScheduleSlotEntry} from '#/school/timetable/TimetableBloc'
import {isCurrentUserTeacher} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import type {TextKey, Texts} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface CalendarDayDetailsProps {
  events: DayEvents
  /** Lessons of the user: they show the place, and not the teacher. */
  areOwnClasses: boolean
  /** False while parts of the day are still on their way: then the page does not say that the day is empty. */
  isComplete: boolean
  /** Stands there while parts are on their way. */
  placeholder: ReactNode
}

/** All entries of one day. */
export function CalendarDayDetails(props: CalendarDayDetailsProps) {
  const {events, areOwnClasses, isComplete, placeholder} = props
  const {holidays, assessments, announcements, classes, isDayOff} = events
  const isEmpty = [holidays, assessments, announcements, classes].every(({length}) => length === 0)
  if (isEmpty && !isDayOff) return isComplete ? <NothingOnDay /> : placeholder
  return (
    <View style={stacked.large}>
      {isDayOff ? <DayOffCard /> : null}
      <Section title="Holidays on this day" icon={confettiIcon} color={markColors.holiday} items={holidays}>
        {holiday => <HolidayCard key={holiday.id} holiday={holiday} />}
      </Section>
      <Section title="Assessments" icon={examIcon} color={markColors.exam} items={assessments}>
        {post => <PostCard key={post.id} post={post} />}
      </Section>
      <Section
        title="post.section.label"
        icon={megaphoneSimpleIcon}
        color={markColors.announcement}
        items={announcements}
      >
        {post => <PostCard key={post.id} post={post} />}
      </Section>
      <Section title="Classes for this day" icon={clockIcon} color={markColors.schoolDay} items={classes}>
        {slot => <SlotCard key={slot.id} slot={slot} isOwn={areOwnClasses} />}
      </Section>
    </View>
  )
}

function NothingOnDay() {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <View style={{alignItems: 'center', gap: space.small, paddingVertical: space.larger}}>
      <Icon icon={calendarBlankIcon} size={48} color={colors.mutedText} look="tile" />
      <Text tone="muted">{t('No events for this day')}</Text>
    </View>
  )
}

function DayOffCard() {
  const {t} = useTexts()
  return (
    <SurfaceCard padding={space.large} style={beside.medium}>
      <IconTile icon={couchIcon} />
      <View style={{flex: 1}}>
        <Text weight="bold">{t('calendar.dayOff.title')}</Text>
        <Text variant="label" weight="regular" tone="muted">
          {t('calendar.dayOff.hint')}
        </Text>
      </View>
    </SurfaceCard>
  )
}

interface SectionProps<Item> {
  title: TextKey
  icon: IconShape
  color: string
  items: readonly Item[]
  children: (item: Item) => ReactNode
}

function Section<Item>({title, icon, color, items, children}: SectionProps<Item>) {
  const {t} = useTexts()
  const colors = useColors()
  if (items.length === 0) return null
  return (
    <View style={stacked.small}>
      <View style={beside.small}>
        <Icon icon={icon} size={18} color={colors.asText(color)} />
        <Text role="heading" weight="bold" grow>
          {t(title)}
        </Text>
      </View>
      {items.map(children)}
    </View>
  )
}

function HolidayCard({holiday: {name, start_date, end_date}}: {holiday: HolidayInfo}) {
  return (
    <MarkedCard color={markColors.holiday}>
      <IconTile icon={confettiIcon} color={markColors.holiday} size={36} />
      <View style={{flex: 1}}>
        <Text weight="medium">{name}</Text>
        <Text variant="caption" tone="muted">
          {isolatedDaysText(start_date, end_date)}
        </Text>
      </View>
    </MarkedCard>
  )
}

function PostCard({post}: {post: CalendarPost}) {
  const texts = useTexts()
  const isTeacher = isCurrentUserTeacher(useSession())
  const color = markColors[markOf(post)]
  const detail = isTeacher ? '/teacher/notifications/detail' : '/supervisor/notifications/detail'
  const {custom_post_type: ownType} = post
  const usualIcon = ownType ? postTypeIconKeyIcon(ownType.icon_key) : postTypeIcon(post.type)
  const about = detailsOf(post)
  return (
    <MarkedCard color={color} onPress={() => service(Router).push(detail, {notificationId: post.id})}>
      <IconTile icon={isExam(post) ? scrollIcon : usualIcon} color={color} size={36} />
      <RowText end={<StatusChip label={labelOf(post, texts)} color={color} isDense />}>
        <Text weight="medium" numberOfLines={2}>
          {post.title}
        </Text>
        {about ? (
          <Text variant="caption" tone="muted">
            {about}
          </Text>
        ) : null}
      </RowText>
    </MarkedCard>
  )
}

function labelOf(post: CalendarPost, texts: Texts): string {
  if (isAssessment(post) && post.kind_name) return post.kind_name
  if (post.custom_post_type) return localizedTextFor(post.custom_post_type.name, texts.language)
  return postTypeLabel(post.type, texts)
}

const detailsOf = ({subject_name, start_time, end_time, location}: CalendarPost): string =>
  [subject_name, start_time && end_time ? isolatedRangeText(start_time, end_time, '—') : start_time, location]
    .filter(Boolean)
    .join('  ·  ')

function SlotCard({slot, isOwn}: {slot: ScheduleSlotEntry; isOwn: boolean}) {
  const {teacherAssignments} = useSession()
  const {section} = teacherAssignments.find(({section_id}) => section_id === slot.section_id) ?? slot
  return (
    <LessonCard
      slot={slot}
      color={markColors.schoolDay}
      section={isOwn ? sectionLabel(section) : undefined}
      showsTeacher={!isOwn}
    />
  )
}
