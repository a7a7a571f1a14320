import {View} from 'react-native'
import {SkeletonBox} from '#/components/SkeletonBox'
import {namedView} from '#/platform/spoken'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'

/** A list that is still on its way. */
export function SkeletonList({count = 8, itemHeight = 64}: {count?: number; itemHeight?: number}) {
  const {t} = useTexts()
  return (
    <View {...namedView} role="progressbar" aria-label={t('Please Wait')} style={stacked.small}>
      {Array.from({length: count}, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: they are all alike
        <SkeletonBox key={index} height={itemHeight} radius={20} />
      ))}
    </View>
  )
}
