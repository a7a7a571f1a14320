import {View} from 'react-native'
import {isolatedText} from '#/components/format/isolatedText'
import {useTextScale} from '#/components/screenSize'
import {Text} from '#/components/Text'
import type {SectionOption} from '#/school/academic/records'
import {useTexts} from '#/shell/texts/useTexts'
import {withOpacity} from '#/shell/theme/contrast'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface OccupancyProps {
  section: SectionOption
  /** Puts the bar beside the figures, over the whole width, and not below them. */
  isWide?: boolean
}

/** How many students a section has, and of how many places. */
export function Occupancy({section: {student_count: count, capacity}, isWide = false}: OccupancyProps) {
  const {t, direction} = useTexts()
  const scale = useTextScale()
  const colors = useColors()
  const isFull = capacity !== null && count >= capacity
  const color = isFull ? colors.error : colors.brand
  const share = capacity ? Math.min(1, count / capacity) : 0
  return (
    <View
      style={
        isWide
          ? {flexDirection: 'row', alignItems: 'center', gap: space.medium}
          : {alignItems: 'flex-end', gap: space.tiny}
      }
    >
      <View
        style={{
          flexDirection: 'row',
          justifyContent: direction === 'rtl' ? 'flex-end' : 'flex-start',
          gap: space.tiny,
          // The bars of several stand below one another.
          minWidth: isWide ? 64 * scale : 0,
          direction: 'ltr',
        }}
      >
        <Text variant="label" weight="bold" color={colors.asText(color)}>
          {isWide && capacity === null ? t('{count} students', {count}) : count}
        </Text>
        {capacity === null ? null : (
          <Text variant="label" weight="regular" tone="muted">
            {isolatedText(`/ ${capacity}`)}
          </Text>
        )}
      </View>
      {capacity === null ? null : (
        <View
          style={[
            {
              height: isWide ? 4 : 3,
              borderRadius: corners.round,
              backgroundColor: withOpacity(color, 0.2),
              overflow: 'hidden',
            },
            isWide ? {flex: 1} : {width: 48 * scale},
          ]}
        >
          <View style={{width: `${share * 100}%`, height: '100%', backgroundColor: color}} />
        </View>
      )}
    </View>
  )
}
