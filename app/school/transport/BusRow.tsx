/*
 * Draws one bus as a card that can be pressed: an icon, its name over its plate, its capacity at
 * the end and a caret. It keeps no state and loads nothing; the bus comes in whole and a press
 * goes straight to the caller's onPress.
 */
import {View} from 'react-native'
import {isolatedText} from '#/components/format/isolatedText'
import {Icon} from '#/components/Icon'
import {IconTile} from '#/components/IconTile'
import {RowText} from '#/components/RowText'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {busIcon} from '#/icons/busIcon'
import {caretRightIcon} from '#/icons/caretRightIcon'
import type {BusListItemFields} from '#/school/transport/fragments.generated'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** One of several buses to choose from. */
export function BusRow({bus, onPress}: {bus: BusListItemFields; onPress: () => void}) {
  const {t} = useTexts()
  const colors = useColors()
  // Capacity is compared with null, so a capacity of 0 is still shown. The plate is tested for
  // being truthy, so an empty string drops its line just as null does.
  return (
    <SurfaceCard padding={space.medium} onPress={onPress}>
      <View style={beside.medium}>
        <IconTile icon={busIcon} color={colors.amber} />
        <RowText
          end={
            bus.capacity === null ? null : (
              <Text variant="label" tone="muted">
                {`${t('Capacity')}: ${bus.capacity}`}
              </Text>
            )
          }
        >
          <Text weight="bold">{bus.name}</Text>
          {bus.plate_number ? <Text tone="muted">{isolatedText(bus.plate_number)}</Text> : null}
        </RowText>
        <Icon icon={caretRightIcon} size={16} color={colors.asText(colors.mutedText)} directional />
      </View>
    </SurfaceCard>
  )
}
