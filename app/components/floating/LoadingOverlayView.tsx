import {StyleSheet, View} from 'react-native'
import {Spinner} from '#/components/Spinner'
import {Text} from '#/components/Text'
import {SpokenNews} from '#/platform/spoken'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

export function LoadingOverlayView({message}: {message: string | undefined}) {
  const {t} = useTexts()
  const colors = useColors()
  const text = message ?? t('Please Wait')
  return (
    <View
      role="progressbar"
      style={[
        StyleSheet.absoluteFill,
        {alignItems: 'center', justifyContent: 'center', backgroundColor: '#00000042'},
      ]}
    >
      <View
        style={{
          alignItems: 'center',
          gap: space.large,
          marginHorizontal: space.larger,
          paddingHorizontal: space.largest,
          paddingVertical: space.larger,
          borderRadius: corners.large,
          backgroundColor: colors.surface,
          boxShadow: '0 8px 24px #00000014',
        }}
      >
        <SpokenNews text={text} />
        <Spinner size={40} />
        <Text align="center">{text}</Text>
      </View>
    </View>
  )
}
