import {ScrollView} from 'react-native'
import {Icon} from '#/components/Icon'
import {Text} from '#/components/Text'
import {mapTrifoldIcon} from '#/icons/mapTrifoldIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

export function MapUnsupportedNotice() {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <ScrollView
      style={{flex: 1, backgroundColor: colors.surface}}
      contentContainerStyle={{
        flexGrow: 1,
        alignItems: 'center',
        justifyContent: 'center',
        gap: space.small,
        padding: space.large,
      }}
    >
      <Icon icon={mapTrifoldIcon} size={40} color={colors.asText(colors.mutedText)} />
      <Text tone="muted" align="center">
        {t('map.unsupported')}
      </Text>
    </ScrollView>
  )
}
