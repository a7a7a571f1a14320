import {View} from 'react-native'
import {isolatedText} from '#/components/format/isolatedText'
import {Icon} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {useCardLook} from '#/components/useCardLook'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {openReport} from '#/features/announcements/openPost'
import {canOpenSeenReport, showsSeenSummary} from '#/features/announcements/postRights'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {eyeIcon} from '#/icons/eyeIcon'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** For how many students the announcement was read; leads to their names, for users who may know them. */
export function AnnouncementSeenSummaryTile({post}: {post: AnnouncementDetails}) {
  const {t} = useTexts()
  const colors = useColors()
  const session = useSession()
  const card = useCardLook()
  if (!showsSeenSummary(post)) return null
  const {seen_students_count: seen, audience_students_count: all} = post
  const label = t('ann.seen.header', {seen, total: all})
  const shade = colors.asText(colors.mutedText)
  const bar = (
    <>
      <Icon icon={eyeIcon} size={18} color={shade} />
      <View style={{flex: 1, gap: space.tiny}}>
        <Text variant="label" tone="muted">
          {label}
        </Text>
        <View
          style={{height: 4, borderRadius: corners.round, overflow: 'hidden', backgroundColor: colors.track}}
        >
          <View style={{height: 4, width: `${(100 * seen) / all}%`, backgroundColor: colors.brand}} />
        </View>
      </View>
    </>
  )
  const look = {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.medium,
    minHeight: 52,
    paddingVertical: space.small,
    paddingHorizontal: space.medium,
    borderRadius: corners.large,
    ...card,
  } as const
  if (!canOpenSeenReport(post, session)) return <View style={look}>{bar}</View>
  return (
    <Pressable
      label={`${t('ann.seen.title')}: ${isolatedText(`${seen}/${all}`)}`}
      onPress={() => openReport('seen-report', post, session)}
      style={look}
    >
      {bar}
      <Icon icon={caretRightIcon} size={16} color={shade} directional />
    </Pressable>
  )
}
