import {View} from 'react-native'
import {SkeletonBox} from '#/components/SkeletonBox'
import {namedView} from '#/platform/spoken'
import {useTexts} from '#/shell/texts/useTexts'
import {columns as row, stacked} from '#/shell/theme/layouts'

interface SkeletonListProps {
  count?: number
  itemHeight?: number
  /** For tiles: how many stand side by side, as high as they are wide. */
  columns?: number
}

/** Grey boxes in the place of a list that is on its way. */
export function SkeletonList({count = 8, itemHeight = 64, columns = 1}: SkeletonListProps) {
  const {t} = useTexts()
  return (
    <View {...namedView} role="progressbar" aria-label={t('Please Wait')} style={stacked.small}>
      {placesUpTo(count).map(line => (
        <View key={line} style={row.small}>
          {placesUpTo(columns).map(place => (
            <View key={place} style={{flex: 1}}>
              <SkeletonBox {...(columns === 1 && {height: itemHeight})} radius={20} />
            </View>
          ))}
        </View>
      ))}
    </View>
  )
}

const placesUpTo = (count: number) => Array.from({length: count}, (_, place) => place)
