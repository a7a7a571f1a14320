import {useState} from 'react'
import {View} from 'react-native'
import {FilterPill} from '#/components/FilterPill'
import {HolderList} from '#/components/HolderList'
import {Icon} from '#/components/Icon'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {PillRow} from '#/components/PillRow'
import {Screen} from '#/components/Screen'
import {Text} from '#/components/Text'
import {NotificationCentreCard} from '#/features/notifications/NotificationCentreCard'
import {NotificationsBloc} from '#/features/notifications/NotificationsBloc'
import {notificationCategoryLook} from '#/features/notifications/notificationCategoryLook'
import {notificationTitle} from '#/features/notifications/notificationText'
import {bellIcon} from '#/icons/bellIcon'
import {checksIcon} from '#/icons/checksIcon'
import {gearSixIcon} from '#/icons/gearSixIcon'
import {warningCircleIcon} from '#/icons/warningCircleIcon'
import type {NotificationCategory} from '#/school/notifications/NotificationsRepository'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

/** The signed-in person's notifications, the latest first. */
export function NotificationCentreScreen() {
  const {t, language} = useTexts()
  const notifications = useHolder(NotificationsBloc)
  const [category, setCategory] = useState<NotificationCategory>()
  useLoad(() => notifications.loadAlerts(category), [category])
  useLoad(() => notifications.loadNotificationCategories())
  return (
    <Screen
      title={t('notif.alerts.title')}
      actions={
        <MoreOptionsButton
          items={[
            {icon: checksIcon, label: t('Mark all read'), onPress: () => void notifications.markAllRead()},
            {
              icon: gearSixIcon,
              label: t('Notification Settings'),
              onPress: () => void service(Router).push('/notifications/settings'),
            },
          ]}
        />
      }
    >
      <HolderList
        holder={notifications}
        part="alerts"
        reloadsOnReturn={false}
        rowHeight={96}
        search={category ?? ''}
        nameOf={({notification}) => notificationTitle(notification, language)}
        empty={{icon: bellIcon, message: t('No notifications yet')}}
        intro={<CategoryFilter category={category} onChange={setCategory} />}
        header={category ? undefined : <UnreadWarnings />}
        row={item => <NotificationCentreCard item={item} />}
      />
    </Screen>
  )
}

interface CategoryFilterProps {
  category: NotificationCategory | undefined
  onChange: (category?: NotificationCategory) => void
}

function CategoryFilter({category: chosen, onChange}: CategoryFilterProps) {
  const {t} = useTexts()
  const {categories} = useHolderState(useHolder(NotificationsBloc))
  return (
    <View style={{marginBottom: space.medium}}>
      <PillRow>
        <FilterPill label={t('View All')} isSelected={!chosen} onPress={() => onChange()} />
        {categories.map(category => (
          <FilterPill
            key={category}
            label={t(notificationCategoryLook(category).label)}
            isSelected={category === chosen}
            onPress={() => onChange(category)}
          />
        ))}
      </PillRow>
    </View>
  )
}

/** Above all others, so that a warning is not lost among them. */
function UnreadWarnings() {
  const {t} = useTexts()
  const colors = useColors()
  const {alerts} = useHolderState(useHolder(NotificationsBloc))
  const count = alerts.items.filter(item => !item.is_read && item.notification.type === 'WARNING').length
  if (count === 0) return null
  return (
    <View
      role="status"
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: space.medium,
        marginBottom: space.small,
        padding: space.large,
        borderRadius: corners.large,
        backgroundColor: colors.asFill(colors.warning),
      }}
    >
      <Icon icon={warningCircleIcon} size={28} color={colors.onFill} />
      <View style={{flex: 1}}>
        <Text weight="bold" tone="onFill">
          {t('Warning')}
        </Text>
        <Text variant="label" tone="onFill">
          {t('notif.unreadWarningsN', {count})}
        </Text>
      </View>
    </View>
  )
}
