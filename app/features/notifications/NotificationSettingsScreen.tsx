import {useEffect, useState} from 'react'
import {View} from 'react-native'
import {EmptyListView} from '#/components/EmptyListView'
import {HolderView} from '#/components/HolderView'
import {Screen} from '#/components/Screen'
import {SurfaceCard} from '#/components/SurfaceCard'
import {SwitchRow} from '#/components/SwitchRow'
import {usePageInset} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {NotificationPermissionNotice} from '#/features/notifications/NotificationPermissionNotice'
import {NotificationSettingsBloc} from '#/features/notifications/NotificationSettingsBloc'
import {notificationCategoryLook} from '#/features/notifications/notificationCategoryLook'
import {QuietHoursCard} from '#/features/notifications/QuietHoursCard'
import {bellSlashIcon} from '#/icons/bellSlashIcon'
import {wifiHighIcon} from '#/icons/wifiHighIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** Which notifications reach the signed-in person's phone, and when. */
export function NotificationSettingsScreen() {
  const {t} = useTexts()
  const inset = usePageInset()
  const settings = useHolder(NotificationSettingsBloc)
  useLoad(() => settings.loadNotificationPreferences())
  useLoad(() => settings.loadQuietHours())
  return (
    <Screen title={t('Notification Settings')}>
      <View style={{paddingHorizontal: inset}}>
        <NotificationPermissionNotice />
        <SlowLoadingNotice />
      </View>
      <HolderView holder={settings} parts={['preferences']} extras={['quietHours']} maxWidth={800}>
        {() => (
          <>
            <Categories />
            <QuietHoursCard />
          </>
        )}
      </HolderView>
    </Screen>
  )
}

function Categories() {
  const {t} = useTexts()
  const settings = useHolder(NotificationSettingsBloc)
  const {preferences} = useHolderState(settings)
  if (preferences.length === 0) {
    return <EmptyListView icon={bellSlashIcon} message={t('No notification settings available')} />
  }
  return (
    <View style={stacked.medium}>
      <Text tone="muted">{t('Choose which notifications you receive')}</Text>
      <SurfaceCard padding={space.medium}>
        <SwitchRow
          title={t('Enable all notifications')}
          value={preferences.every(({push_enabled}) => push_enabled)}
          onChange={isOn => void settings.setAllNotificationPreferences(isOn)}
        />
      </SurfaceCard>
      <SurfaceCard padding={space.medium}>
        <View style={stacked.small}>
          {preferences.map(({category, push_enabled}) => {
            const {label, icon} = notificationCategoryLook(category)
            return (
              <SwitchRow
                key={category}
                title={t(label)}
                icon={icon}
                value={push_enabled}
                onChange={isOn => void settings.updateNotificationPreference(category, isOn)}
              />
            )
          })}
        </View>
      </SurfaceCard>
    </View>
  )
}

const patience = 8000

/** Says after a while that the network is slow. */
function SlowLoadingNotice() {
  const {t} = useTexts()
  const colors = useColors()
  const settings = useHolder(NotificationSettingsBloc)
  const isLoading = useHolderState(
    settings,
    ({loads}) => loads.preferences?.status === 'loading' && !settings.has('preferences'),
  )
  const [isSlow, setIsSlow] = useState(false)
  useEffect(() => {
    if (!isLoading) return
    const timer = setTimeout(() => setIsSlow(true), patience)
    return () => {
      clearTimeout(timer)
      setIsSlow(false)
    }
  }, [isLoading])
  if (!isSlow) return null
  return (
    <View style={{marginTop: space.medium}}>
      <TintedNoticeRow icon={wifiHighIcon} text={t('notif.settings.slowLoad')} color={colors.info} />
    </View>
  )
}
