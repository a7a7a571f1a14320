import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {StatusChip} from '#/components/StatusChip'
import {Text} from '#/components/Text'
import type {AnnouncementDetails} from '#/features/announcements/AnnouncementDetails'
import {challengeIconEmoji} from '#/features/challenges/challengeIcons'
import {giftIcon} from '#/icons/giftIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

/** What can be won in a challenge, and with how many points. */
export function ChallengeTerms({post}: {post: AnnouncementDetails}) {
  const {t} = useTexts()
  const colors = useColors()
  if (post.type !== 'POINTS_CHALLENGE') return null
  const {challenge_icon, challenge_max_points: points, challenge_reward: reward, challenge_is_active} = post
  return (
    <View style={{gap: 8}}>
      <View style={{flexDirection: 'row', alignItems: 'center', gap: 8}}>
        <Text size={28}>{challengeIconEmoji(challenge_icon)}</Text>
        {points === null ? null : (
          <StatusChip label={t('challenge.pointsCount', {count: points})} color={colors.brand} />
        )}
        {challenge_is_active === false ? (
          <StatusChip label={t('challenge.stoppedPill')} color={colors.mutedText} />
        ) : null}
      </View>
      {reward ? (
        <View style={{flexDirection: 'row', alignItems: 'center', gap: 8}}>
          <Icon icon={giftIcon} size={18} color={colors.asText(colors.amber)} />
          <Text variant="label" tone="muted" grow>
            {reward}
          </Text>
        </View>
      ) : null}
    </View>
  )
}
