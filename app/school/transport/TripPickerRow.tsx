/*
 * Draws one row of the bus overview as a card that can be pressed. A row may hold several
 * templates, such as a ride and the one back: each gets its own direction icon, stacked at the
 * start, while the name, the occupancy and the crew are those of the first. Figure draws the two
 * small numbers at the end.
 */
import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {RowText} from '#/components/RowText'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {identificationBadgeIcon} from '#/icons/identificationBadgeIcon'
import {usersIcon} from '#/icons/usersIcon'
import {namedView} from '#/platform/spoken'
import type {BusOverviewRow} from '#/school/transport/busOverviewRows'
import {directionLook} from '#/school/transport/directionLook'
import {busLabel, isReturnTrip, occupancyText} from '#/school/transport/records'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** One of many trips to choose from. */
export function TripPickerRow({row: {bus, templates}, onPress}: {row: BusOverviewRow; onPress: () => void}) {
  const {t} = useTexts()
  const colors = useColors()
  // The first template speaks for the whole row, so the order in which the rows were built decides
  // which name and numbers are seen. It is read without a check: a row must hold at least one
  // template.
  const [first] = templates
  return (
    <SurfaceCard padding={space.medium} onPress={onPress}>
      <View style={beside.medium}>
        <View style={stacked.tiny}>
          {templates.map(template => {
            // The colour tells the ride back from the ride out, beside the icon's own shape.
            const color = isReturnTrip(template) ? '#F88407' : colors.brand
            return (
              <Icon
                key={template.id}
                icon={directionLook(template).icon}
                size={20}
                color={colors.asText(color)}
              />
            )
          })}
        </View>
        <RowText
          end={
            <>
              <Figure icon={usersIcon} label={t('Students')} text={occupancyText(first, bus)} />
              <Figure icon={identificationBadgeIcon} label={t('Trip crew')} text={`${first.staff.length}`} />
            </>
          }
        >
          <Text weight="bold" numberOfLines={1}>
            {first.name}
          </Text>
          <Text variant="caption" tone="muted" numberOfLines={1}>
            {busLabel(bus)}
          </Text>
        </RowText>
      </View>
    </SurfaceCard>
  )
}

/** `label` is the icon's meaning, for a screen reader. */
function Figure({icon, label, text}: {icon: IconShape; label: string; text: string}) {
  const colors = useColors()
  // The icon alone says nothing to a screen reader, so the view carries one spoken text for icon
  // and number together: the label "Trip crew" with the text "2" gives "Trip crew: 2".
  return (
    <View {...namedView} role="img" aria-label={`${label}: ${text}`} style={beside.tiny}>
      <Icon icon={icon} size={16} color={colors.asText(colors.mutedText)} />
      <Text variant="caption">{text}</Text>
    </View>
  )
}
