import {useState} from 'react'
import {View} from 'react-native'
import {EmptyListView} from '#/components/EmptyListView'
import {HolderView} from '#/components/HolderView'
import {PageHead} from '#/components/PageHead'
import {Screen} from '#/components/Screen'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {SurfaceCard} from '#/components/SurfaceCard'
import {SwitchRow} from '#/components/SwitchRow'
import {Text} from '#/components/Text'
import {NotificationSettingsBloc} from '#/features/notifications/NotificationSettingsBloc'
import {reaches, schoolNotificationGroups} from '#/features/notifications/schoolNotificationGroups'
import {moduleLabelKey} from '#/features/parent-home/moduleIcons'
import {bellSlashIcon} from '#/icons/bellSlashIcon'
import {lockSimpleIcon} from '#/icons/lockSimpleIcon'
import type {SchoolNotificationSetting} from '#/school/notifications/NotificationsRepository'
import {
  notificationGroupLabel,
  schoolNotificationEventLabel,
} from '#/school/notifications/schoolNotificationEventLabel'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

type Audience = 'STAFF' | 'PARENT'

const widest = 800

/** Which notifications the school sends by itself, to the staff and to parents. */
export function SchoolNotificationSettingsScreen() {
  const {t} = useTexts()
  const settings = useHolder(NotificationSettingsBloc)
  const [audience, setAudience] = useState<Audience>('STAFF')
  useLoad(() => settings.loadSchoolNotificationSettings())
  return (
    <Screen
      title={t('Manage School Notifications')}
      bottom={
        <PageHead style={{paddingTop: 0, paddingBottom: space.small, maxWidth: widest}}>
          <SegmentedChoice
            keepSegmented
            label={t('Manage School Notifications')}
            options={[
              {value: 'STAFF', label: t('Staff app notifications')},
              {value: 'PARENT', label: t('Parent app notifications')},
            ]}
            value={audience}
            onChange={setAudience}
          />
        </PageHead>
      }
    >
      <HolderView key={audience} holder={settings} parts={['schoolSettings']} maxWidth={widest}>
        {() => <Events audience={audience} />}
      </HolderView>
    </Screen>
  )
}

function Events({audience}: {audience: Audience}) {
  const texts = useTexts()
  const {t} = texts
  const bloc = useHolder(NotificationSettingsBloc)
  const settings = useHolderState(bloc).schoolSettings.filter(setting => reaches(audience, setting))
  const switchable = settings.filter(setting => !setting.disabled_by_module)
  if (settings.length === 0) {
    return <EmptyListView icon={bellSlashIcon} message={t('No notification settings available')} />
  }
  return (
    <View style={stacked.medium}>
      <Text tone="muted">{t('Enable or disable notifications for the whole school')}</Text>
      <SurfaceCard padding={space.medium}>
        <SwitchRow
          title={t('Enable all notifications')}
          value={switchable.every(({enabled}) => enabled)}
          isDisabled={switchable.length === 0}
          onChange={isOn => {
            const events = switchable.map(({event_key}) => event_key)
            void bloc.setSchoolNotificationSettings(events, isOn)
          }}
        />
      </SurfaceCard>
      {schoolNotificationGroups(settings).map(([group, members]) => (
        <View key={group} style={stacked.small}>
          <Text role="heading" weight="bold">
            {notificationGroupLabel(group, texts)}
          </Text>
          <SurfaceCard padding={space.medium}>
            <View style={stacked.small}>
              {members.map(setting => (
                <EventRow key={setting.event_key} setting={setting} />
              ))}
            </View>
          </SurfaceCard>
        </View>
      ))}
    </View>
  )
}

function EventRow({setting}: {setting: SchoolNotificationSetting}) {
  const texts = useTexts()
  const bloc = useHolder(NotificationSettingsBloc)
  const {event_key, enabled, disabled_by_module: module} = setting
  const lock = module && {
    icon: lockSimpleIcon,
    detail: texts.t('notif.event.disabledByModule', {module: texts.word(moduleLabelKey(module))}),
  }
  return (
    <SwitchRow
      title={schoolNotificationEventLabel(event_key, texts)}
      {...lock}
      value={enabled && !module}
      isDisabled={Boolean(module)}
      onChange={isOn => void bloc.updateSchoolNotificationSetting(event_key, isOn)}
    />
  )
}
