import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {starsOf} from '#/components/starsOf'
import {starHalfIcon} from '#/icons/starHalfIcon'
import {starIcon} from '#/icons/starIcon'
import {namedView} from '#/platform/spoken'
import {useColors} from '#/shell/theme/useColors'

interface StarRatingRowProps {
  /** Whole stars, or an average. */
  rating: number
  size: number
  /** What a screen reader says in place of five pictures. */
  label: string
}

export function StarRatingRow({rating, size, label}: StarRatingRowProps) {
  const colors = useColors()
  return (
    <View {...namedView} role="img" aria-label={label} style={{flexDirection: 'row'}}>
      {starsOf(rating).map((star, index) => (
        <Icon
          // biome-ignore lint/suspicious/noArrayIndexKey: a star is its place
          key={index}
          icon={star === 'half' ? starHalfIcon : starIcon}
          size={size}
          color={star === 'empty' ? colors.fieldLine : colors.amber}
          look={star === 'empty' ? 'line' : 'fill'}
          directional
        />
      ))}
    </View>
  )
}
