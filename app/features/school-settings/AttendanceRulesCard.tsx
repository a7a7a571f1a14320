import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {Stepper} from '#/components/Stepper'
import {Text} from '#/components/Text'
import {SettingsCard} from '#/features/school-settings/SettingsCard'
import type {SettingsFormProps} from '#/features/school-settings/SettingsFormProps'
import {bellRingingIcon} from '#/icons/bellRingingIcon'
import {chartLineUpIcon} from '#/icons/chartLineUpIcon'
import {Slider} from '#/platform/slider'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'

/** The limits for absence without an excuse, and when it is reported. */
export function AttendanceRulesCard(form: SettingsFormProps) {
  const {t} = useTexts()
  return (
    <SettingsCard icon={chartLineUpIcon} title={t('Attendance')}>
      <AbsenceLimit {...form} />
      <AbsenceAlert {...form} />
    </SettingsCard>
  )
}

function AbsenceLimit({settings, change, canEdit}: SettingsFormProps) {
  const {t, direction} = useTexts()
  const colors = useColors()
  const percent = Math.round(settings.max_unexcused_absence_percent ?? 0)
  return (
    <View>
      <View style={{flexDirection: 'row', alignItems: 'center'}}>
        <Text grow>{t('Max unexcused absence %')}</Text>
        <Text weight="bold" tone="accent">
          {`${percent}%`}
        </Text>
      </View>
      <Slider
        label={t('Max unexcused absence %')}
        value={percent}
        from={0}
        to={50}
        step={5}
        onChange={limit => change({max_unexcused_absence_percent: limit})}
        isDisabled={!canEdit}
        color={colors.asText(colors.brand)}
        direction={direction}
      />
      <View style={{flexDirection: 'row', justifyContent: 'space-between'}}>
        {['0%', '25%', '50%'].map(mark => (
          <Text key={mark} variant="caption" tone="muted">
            {mark}
          </Text>
        ))}
      </View>
    </View>
  )
}

const mostDays = 60

function AbsenceAlert({settings, change, canEdit}: SettingsFormProps) {
  const {t} = useTexts()
  const colors = useColors()
  const days = Math.min(Math.max(settings.absence_alert_days, 1), mostDays)
  return (
    <View style={stacked.medium}>
      <View testID="absence-alert-title" style={beside.small}>
        <Icon icon={bellRingingIcon} size={20} color={colors.asText(colors.brand)} />
        <Text weight="medium">{t('settings.absenceAlert.title')}</Text>
        <Text variant="caption" tone="muted">
          {t('settings.absenceAlert.audience')}
        </Text>
      </View>
      <View style={{flexDirection: 'row', alignItems: 'center'}}>
        <Text grow>{t('settings.absenceAlert.daysLabel')}</Text>
        <Stepper
          label={t('settings.absenceAlert.daysLabel')}
          value={days}
          from={1}
          to={mostDays}
          isDisabled={!canEdit}
          onChange={absence_alert_days => change({absence_alert_days})}
        />
      </View>
      <SegmentedChoice
        label={t('settings.absenceAlert.title')}
        keepSegmented
        options={[
          {value: 'ONCE_PER_TERM', label: t('settings.absenceAlert.repeatOnce')},
          {value: 'EVERY_ABSENCE', label: t('settings.absenceAlert.repeatEvery')},
        ]}
        value={settings.absence_alert_repeat}
        isDisabled={!canEdit}
        onChange={absence_alert_repeat => change({absence_alert_repeat})}
      />
      <Text variant="caption" tone="muted">
        {t('settings.absenceAlert.note')}
      </Text>
    </View>
  )
}
