import {View} from 'react-native'
import {StatusChip} from '#/components/StatusChip'
import {Text} from '#/components/Text'
import {linkIcon} from '#/icons/linkIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {wrapped} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'

/** Says that changes of a trip to school also count for the one home. */
export function PairedTripsNote() {
  const {t} = useTexts()
  return (
    <View style={wrapped.small}>
      <StatusChip icon={linkIcon} label={t('Paired trips')} color={useColors().brand} />
      <Text variant="caption" tone="muted">
        {t('Same crew and same students for both trips')}
      </Text>
    </View>
  )
}
