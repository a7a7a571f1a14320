import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {openSheet} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {Icon} from '#/components/Icon'
import {Text} from '#/components/Text'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {gaugeIcon} from '#/icons/gaugeIcon'
import {pathIcon} from '#/icons/pathIcon'
import {wifiSlashIcon} from '#/icons/wifiSlashIcon'
import {Slider} from '#/platform/slider'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import type {PageScope} from '#/state/useHolder'

/** Asks for the bus's speed in a rehearsal, in km/h; undefined when there is to be none. */
export const showSimulationSetupSheet = (page: PageScope): Promise<number | undefined> =>
  openSheet<number>(page, close => <SimulationSetupSheet onClose={close} />)

function SimulationSetupSheet({onClose}: {onClose: (speedKmh?: number) => void}) {
  const {t, direction} = useTexts()
  const colors = useColors()
  const [speed, setSpeed] = useState(40)
  return (
    <SheetScroll contentContainerStyle={stacked.large}>
      <View style={beside.medium}>
        <Icon icon={pathIcon} color={colors.asText(colors.brand)} />
        <Text role="heading" variant="title" grow>
          {t('Simulation setup')}
        </Text>
      </View>
      <View>
        <View style={beside.small}>
          <Icon icon={gaugeIcon} size={20} color={colors.asText(colors.mutedText)} />
          <Text grow>{t('Bus speed (km/h)')}</Text>
          <View
            style={{
              minWidth: 56,
              alignItems: 'center',
              paddingHorizontal: space.medium,
              paddingVertical: space.tiny,
              borderRadius: corners.medium,
              backgroundColor: `${colors.brand}1F`,
            }}
          >
            <Text weight="bold" tone="accent">
              {String(speed)}
            </Text>
          </View>
        </View>
        <Slider
          label={t('Bus speed (km/h)')}
          value={speed}
          from={0}
          to={500}
          step={5}
          onChange={setSpeed}
          isDisabled={false}
          color={colors.asText(colors.brand)}
          direction={direction}
        />
      </View>
      <TintedNoticeRow
        icon={wifiSlashIcon}
        color={colors.brand}
        text={t('Local simulation — nothing is sent to the server and no notifications are delivered.')}
      />
      <View style={stacked.small}>
        <Button isWide label={t('Next')} isDisabled={speed === 0} onPress={() => onClose(speed)} />
        <Button isWide look="plain" label={t('Cancel')} onPress={() => onClose()} />
      </View>
    </SheetScroll>
  )
}
