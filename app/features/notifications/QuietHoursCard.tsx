import {View} from 'react-native'
import {ErrorNotice} from '#/components/ErrorNotice'
import {formatMinutesOfDay} from '#/components/format/formatMinutesOfDay'
import {Pressable} from '#/components/Pressable'
import {SkeletonBox} from '#/components/SkeletonBox'
import {SurfaceCard} from '#/components/SurfaceCard'
import {SwitchRow} from '#/components/SwitchRow'
import {showAppHourPicker} from '#/components/showAppTimePicker'
import {Text} from '#/components/Text'
import {NotificationSettingsBloc} from '#/features/notifications/NotificationSettingsBloc'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

const usual = {start: 22, end: 7}

/** The hours in which the phone stays silent. */
export function QuietHoursCard() {
  const {t} = useTexts()
  const settings = useHolder(NotificationSettingsBloc)
  const {error, status, reload} = useLoads(settings, 'quietHours')
  const isKnown = useHolderState(settings, () => settings.has('quietHours'))
  return (
    <View style={stacked.medium}>
      <View style={{marginTop: space.medium}}>
        <Text role="heading" weight="bold">
          {t('Quiet Hours')}
        </Text>
        <Text variant="label" weight="regular" tone="muted">
          {t('Pause push notifications during these hours')}
        </Text>
      </View>
      {status === 'failure' ? <ErrorNotice error={error} onRetry={reload} /> : null}
      {isKnown ? <Hours /> : status === 'loading' ? <SkeletonBox height={68} /> : null}
    </View>
  )
}

function Hours() {
  const {t} = useTexts()
  const page = usePage()
  const settings = useHolder(NotificationSettingsBloc)
  const {start_hour, end_hour} = useHolderState(settings, ({quietHours}) => quietHours)
  const isOn = start_hour !== null && end_hour !== null
  const start = start_hour ?? usual.start
  const end = end_hour ?? usual.end
  const pickQuietHour = async (hour: number, save: (hour: number) => unknown) => {
    const picked = await showAppHourPicker(page, hour)
    if (picked !== undefined) save(picked)
  }
  return (
    <SurfaceCard padding={space.medium}>
      <View style={stacked.small}>
        <SwitchRow
          title={t('Enable quiet hours')}
          value={isOn}
          onChange={wanted =>
            void (wanted ? settings.updateQuietHours(start, end) : settings.updateQuietHours())
          }
        />
        {isOn ? (
          <>
            <HourRow
              label={t('Start')}
              hour={start}
              onPress={() => pickQuietHour(start, hour => settings.updateQuietHours(hour, end))}
            />
            <HourRow
              label={t('End')}
              hour={end}
              onPress={() => pickQuietHour(end, hour => settings.updateQuietHours(start, hour))}
            />
          </>
        ) : null}
      </View>
    </SurfaceCard>
  )
}

interface HourRowProps {
  label: string
  hour: number
  onPress: () => void
}

const HourRow = ({label, hour, onPress}: HourRowProps) => (
  <Pressable onPress={onPress} style={[beside.medium, {minHeight: 44, borderRadius: corners.small}]}>
    <Text grow>{label}</Text>
    <Text weight="medium" tone="accent">
      {formatMinutesOfDay(hour * 60)}
    </Text>
  </Pressable>
)
