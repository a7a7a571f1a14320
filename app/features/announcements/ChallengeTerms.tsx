import type {ReactNode} from 'react'
import {View} from 'react-native'
import {StatusChip} from '#/components/StatusChip'
import {Text} from '#/components/Text'
import {challengeIconEmoji} from '#/features/announcements/challengeIcons'
import {Reward} from '#/features/announcements/Reward'
import {useTexts} from '#/shell/texts/useTexts'
import {wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface ChallengeTermsProps {
  icon: string | null | undefined
  points: number | null
  isActive: boolean
  reward: string | null | undefined
  /** The state of the challenge. */
  children?: ReactNode
}

/** The reward and the points of a challenge. */
export function ChallengeTerms({icon, points, isActive, reward, children}: ChallengeTermsProps) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <View style={[wrapped.medium, {rowGap: space.tiny}]}>
      <View style={[wrapped.small, {maxWidth: '100%'}]}>
        <Text size={28}>{challengeIconEmoji(icon)}</Text>
        {points === null ? null : (
          <StatusChip label={t('challenge.pointsCount', {count: points})} color={colors.brand} />
        )}
        {isActive ? null : <StatusChip label={t('challenge.stoppedPill')} color={colors.mutedText} />}
        {children}
      </View>
      <Reward text={reward} />
    </View>
  )
}
