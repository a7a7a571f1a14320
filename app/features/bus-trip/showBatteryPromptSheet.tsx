import {useEffect, useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {openSheet} from '#/components/floating/openSheet'
import {SheetScroll} from '#/components/floating/SheetScroll'
import {Icon} from '#/components/Icon'
import {IconTile} from '#/components/IconTile'
import {Text} from '#/components/Text'
import {batteryChargingIcon} from '#/icons/batteryChargingIcon'
import {batteryWarningIcon} from '#/icons/batteryWarningIcon'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {gearSixIcon} from '#/icons/gearSixIcon'
import {leafIcon} from '#/icons/leafIcon'
import {isBatteryExemptionGranted, requestBatteryExemption} from '#/platform/battery'
import {lifecycle} from '#/platform/lifecycle'
import {notifications} from '#/platform/notifications'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import type {PageScope} from '#/state/useHolder'

/** Asks that the phone let the program run on during a trip; true when the driver wants to go on, either way. */
export const showBatteryPromptSheet = async (page: PageScope): Promise<boolean> =>
  (await openSheet<boolean>(page, close => <BatteryPromptSheet onContinue={() => close(true)} />)) === true

function BatteryPromptSheet({onContinue}: {onContinue: () => void}) {
  const {t} = useTexts()
  const colors = useColors()
  const [isExempt, setIsExempt] = useState(false)
  useEffect(() => {
    let isShown = true
    const check = async () => {
      const isGranted = await isBatteryExemptionGranted()
      if (isShown) setIsExempt(isGranted)
    }
    // The driver may have changed it in the phone's settings, which are another program.
    const forget = lifecycle.listen(isInForeground => isInForeground && check())
    return () => {
      isShown = false
      forget()
    }
  }, [])
  return (
    <SheetScroll contentContainerStyle={stacked.large}>
      <View style={beside.medium}>
        <IconTile
          icon={isExempt ? batteryChargingIcon : batteryWarningIcon}
          color={isExempt ? colors.success : colors.warning}
        />
        <Text role="heading" variant="title" grow>
          {t('transport.battery.title')}
        </Text>
      </View>
      <Text>{t('transport.battery.why')}</Text>
      {isExempt ? (
        <View role="status" style={beside.small}>
          <Icon icon={checkCircleIcon} look="fill" color={colors.asText(colors.success)} />
          <Text weight="bold" tone="success" grow>
            {t('transport.battery.done')}
          </Text>
        </View>
      ) : (
        <Button
          isWide
          icon={leafIcon}
          label={t('transport.battery.open')}
          onPress={async () => setIsExempt(await requestBatteryExemption())}
        />
      )}
      <View
        style={{
          gap: space.tiny,
          padding: space.medium,
          borderRadius: corners.medium,
          backgroundColor: colors.mutedSurface,
        }}
      >
        <Text weight="bold">{t('transport.battery.oemTitle')}</Text>
        <Text tone="muted">{t('transport.battery.oem')}</Text>
        <Button
          look="plain"
          isFlush
          icon={gearSixIcon}
          label={t('transport.battery.appSettings')}
          onPress={() => notifications.openSettings()}
        />
      </View>
      <Button
        isWide
        look={isExempt ? 'filled' : 'tinted'}
        label={t('transport.battery.continue')}
        onPress={onContinue}
      />
    </SheetScroll>
  )
}
