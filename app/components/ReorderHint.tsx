import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {Text} from '#/components/Text'
import {dotsSixVerticalIcon} from '#/icons/dotsSixVerticalIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** Stands above lists whose order can be changed, and shows the handle by which rows are dragged. */
export function ReorderHint() {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <View style={[beside.small, {paddingVertical: space.small}]}>
      <Icon icon={dotsSixVerticalIcon} size={16} color={colors.asText(colors.mutedText)} />
      <Text variant="caption" tone="muted" grow>
        {t('Press and drag to reorder')}
      </Text>
    </View>
  )
}
