import type {ReactNode} from 'react'
import {View} from 'react-native'
import {AccentStripe} from '#/components/AccentStripe'
import {formatScore} from '#/components/format/formatScore'
import {isolatedText} from '#/components/format/isolatedText'
import {Icon, type IconShape} from '#/components/Icon'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {eyeIcon} from '#/icons/eyeIcon'
import {namedView} from '#/platform/spoken'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface AccentStripeCardProps {
  name: string
  icon?: IconShape
  color: string
  isDimmed?: boolean
  onPress: (() => void) | undefined
  menu: ReactNode
  /** Pills with facts about it. */
  children: ReactNode
}

/** The card of an assessment or a series: its name, its pills and its menu. */
export function AccentStripeCard({
  name,
  icon,
  color,
  isDimmed = false,
  onPress,
  menu,
  children,
}: AccentStripeCardProps) {
  const colors = useColors()
  return (
    <View style={{opacity: isDimmed ? 0.6 : 1}}>
      <SurfaceCard padding={space.large} {...(onPress && {onPress})} trailing={menu}>
        <View style={stacked.small}>
          <View style={beside.small}>
            {icon ? <Icon icon={icon} size={18} color={colors.asText(color)} /> : null}
            <Text weight="medium" numberOfLines={1} grow>
              {name}
            </Text>
          </View>
          <View style={wrapped.tiny}>{children}</View>
        </View>
      </SurfaceCard>
      <AccentStripe color={color} />
    </View>
  )
}

export function MaxScorePill({score}: {score: number}) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <View {...namedView} aria-label={`${t('Max Score')} ${formatScore(score)}`}>
      <StatusChip isDense label={isolatedText(`/${formatScore(score)}`)} color={colors.brand} />
    </View>
  )
}

/** How much the assessment counts towards the subject's grade, if it does. */
export function WeightPill({percent}: {percent: number}) {
  const {t} = useTexts()
  const colors = useColors()
  return percent > 0 ? (
    <StatusChip isDense label={`${formatScore(percent)}%`} color={colors.amber} />
  ) : (
    <StatusChip isDense icon={eyeIcon} label={t('assessment.followUp.pill')} color={colors.mutedText} />
  )
}
