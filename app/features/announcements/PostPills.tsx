import {View} from 'react-native'
import {formatDayAndTime} from '#/components/format/dates'
import {localizedTextFor} from '#/components/format/localizedTextFor'
import type {IconShape} from '#/components/Icon'
import {StatusChip} from '#/components/StatusChip'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {postColor, postTypeIconFor} from '#/features/announcements/postLook'
import {postTypeLabelFor} from '#/features/announcements/postTypeLabelFor'
import {calendarStarIcon} from '#/icons/calendarStarIcon'
import {clockIcon} from '#/icons/clockIcon'
import {eyeSlashIcon} from '#/icons/eyeSlashIcon'
import {hourglassMediumIcon} from '#/icons/hourglassMediumIcon'
import {lockSimpleIcon} from '#/icons/lockSimpleIcon'
import {medalIcon} from '#/icons/medalIcon'
import {prohibitIcon} from '#/icons/prohibitIcon'
import {tagIcon} from '#/icons/tagIcon'
import type {Texts} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import type {AppPalette} from '#/shell/theme/AppPalette'
import {wrapped} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'

interface Pill {
  readonly label: string
  readonly color: string
  readonly icon: IconShape
}

/** The announcement's type, its other marks, and its state. */
export function PostPills({post}: {post: AnnouncementDetails}) {
  const texts = useTexts()
  const colors = useColors()
  const type = {
    label: postTypeLabelFor(post, texts),
    color: postColor(post, colors),
    icon: postTypeIconFor(post),
  }
  return (
    <View style={wrapped.tight}>
      {[type, ...extraPills(post, texts, colors), ...statesOf(post, texts, colors)].map(pill => (
        <StatusChip key={pill.label} isDense {...pill} />
      ))}
    </View>
  )
}

function extraPills(post: AnnouncementDetails, {t, language}: Texts, colors: AppPalette): readonly Pill[] {
  const {custom_post_subtype: category} = post
  const muted = colors.mutedText
  return [
    ...(category ? [{label: localizedTextFor(category.name, language), color: muted, icon: tagIcon}] : []),
    ...(post.is_achievement
      ? [{label: t('post.achievement.pill'), color: colors.amber, icon: medalIcon}]
      : []),
    ...(post.in_events
      ? [{label: t('post.events.pill'), color: colors.success, icon: calendarStarIcon}]
      : []),
    ...(post.type === 'INTERNAL'
      ? [{label: t('post.internal.pill'), color: muted, icon: lockSimpleIcon}]
      : []),
    ...(post.type === 'NOTES_SKILLS' && !post.visible_to_parents
      ? [{label: t('notes.skills.hiddenPill'), color: muted, icon: eyeSlashIcon}]
      : []),
  ]
}

function statesOf(post: AnnouncementDetails, {t, language}: Texts, colors: AppPalette): readonly Pill[] {
  const {approval_status: status, is_sent, scheduled_at, is_hidden} = post
  const time = formatDayAndTime(scheduled_at ?? '', language)
  return [
    ...(status === 'PENDING'
      ? [{label: t('notif.approval.pending'), color: colors.warning, icon: hourglassMediumIcon}]
      : []),
    ...(status === 'REJECTED' ? [{label: t('REJECTED'), color: colors.error, icon: prohibitIcon}] : []),
    ...(!is_sent && scheduled_at
      ? [{label: `${t('Scheduled')}: ${time}`, color: colors.info, icon: clockIcon}]
      : []),
    ...(is_hidden ? [{label: t('ann.hiddenPill'), color: colors.mutedText, icon: eyeSlashIcon}] : []),
  ]
}
