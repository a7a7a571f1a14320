import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {Text} from '#/components/Text'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {namedView} from '#/platform/spoken'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

export function Logo({size}: {size: number}) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <View
      {...namedView}
      role="img"
      aria-label={t('Sudrin')}
      style={{alignItems: 'center', gap: space.medium}}
    >
      <View
        style={{
          width: size,
          height: size,
          borderRadius: size * 0.3,
          alignItems: 'center',
          justifyContent: 'center',
          backgroundColor: colors.asFill(colors.brand),
        }}
      >
        <Icon icon={graduationCapIcon} size={size * 0.62} color={colors.onFill} look="fill" />
      </View>
      <Text variant="headline">{t('Sudrin')}</Text>
    </View>
  )
}
