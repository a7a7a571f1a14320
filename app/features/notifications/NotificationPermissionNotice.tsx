import {useEffect, useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {bellSlashIcon} from '#/icons/bellSlashIcon'
import {gearSixIcon} from '#/icons/gearSixIcon'
import {lifecycle} from '#/platform/lifecycle'
import {notifications} from '#/platform/notifications'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** Where the phone shows no notifications of the program, the choices on this page are of no use. */
export function NotificationPermissionNotice() {
  const {t} = useTexts()
  const colors = useColors()
  const [isAllowed, setIsAllowed] = useState(true)
  useEffect(() => {
    const look = () => notifications.isAllowed().then(setIsAllowed, () => {})
    look()
    // The user may have changed it in the phone's settings, which are another program.
    return lifecycle.listen(isInForeground => isInForeground && look())
  }, [])
  if (isAllowed) return null
  return (
    <View style={{alignItems: 'flex-start', gap: space.tiny, marginTop: space.medium}}>
      <TintedNoticeRow
        icon={bellSlashIcon}
        text={t(
          'Notifications are turned off for this app. Turn them on in system settings to receive alerts.',
        )}
        color={colors.amber}
      />
      <Button
        look="plain"
        isFlush
        icon={gearSixIcon}
        label={t('Open settings')}
        onPress={() => notifications.openSettings()}
      />
    </View>
  )
}
