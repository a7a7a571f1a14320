/*
 * Gathers the switches for how an announcement goes out, and draws nothing when none of them
 * applies. The achievement switch depends on the session and the lookups, the resend switch on the
 * draft and the edited announcement, and the schedule on nothing having been sent yet. `Schedule`
 * turns a day and time picked on the school's clock into an ISO instant for the draft, and reads
 * it back for display.
 */
import {View} from 'react-native'
import {
  addDays,
  formatHourMinute,
  formatIsoDate,
  formatNumericDate,
  parseSchoolTime,
} from '#/components/format/dates'
import {isolatedText} from '#/components/format/isolatedText'
import {SectionHeader} from '#/components/SectionHeader'
import {SelectionField} from '#/components/SelectionField'
import {SwitchRow} from '#/components/SwitchRow'
import {showAppDatePicker} from '#/components/showAppDatePicker'
import {showAppTimePicker} from '#/components/showAppTimePicker'
import {resendAvailable} from '#/features/announcement-composer/composerRequests'
import {useComposer} from '#/features/announcement-composer/useComposer'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {isGeneralSupervisorSession} from '#/session/SessionState'
import {fromSchoolClock, onSchoolClock} from '#/session/schoolClock'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {usePage} from '#/state/useHolder'

/** The time at which the announcement goes out, and the other places that show it. */
export function SettingsCard() {
  const {t} = useTexts()
  const session = useSession()
  const {composer, draft, lookups} = useComposer()
  const {edited} = composer
  const hasAchievement = isGeneralSupervisorSession(session) && lookups.achievementsModuleVisible
  const hasResend = resendAvailable(draft, edited)
  // A new announcement has no `edited`, so it counts as not sent and can be scheduled.
  const hasSchedule = !edited?.is_sent
  // Otherwise a card with nothing but its title would remain.
  if (!hasAchievement && !hasResend && !hasSchedule) return null
  return (
    <SectionHeader title={t('Settings')}>
      {hasAchievement ? (
        <SwitchRow
          title={t('post.achievement.toggle')}
          value={draft.isAchievement}
          onChange={isAchievement => composer.set({isAchievement})}
        />
      ) : null}
      {hasResend ? (
        <SwitchRow
          title={t('ann.edit.resendSwitch')}
          detail={t('ann.edit.resendSwitchHint')}
          value={draft.resendNotification}
          onChange={resendNotification => composer.set({resendNotification})}
        />
      ) : null}
      {hasSchedule ? <Schedule /> : null}
    </SectionHeader>
  )
}

/**
 * `09:05` becomes `9:05` and `00:30` becomes `0:30`, while `10:15` stays.
 */
const shortHour = (time: string) => time.replace(/^0/, '')

function Schedule() {
  const {t} = useTexts()
  const page = usePage()
  const {composer, draft} = useComposer()
  // The server cannot take the time away again.
  const isFixed = Boolean(composer.edited?.scheduled_at)
  const chosen = parseSchoolTime(draft.scheduledAt ?? '')
  // Writes to the draft only after both pickers have answered, so backing out of either one leaves
  // the earlier schedule whole.
  const pick = async () => {
    const now = onSchoolClock()
    const range = {from: formatIsoDate(now), to: formatIsoDate(addDays(now, 365))}
    // Without an earlier choice, the pickers start at tomorrow and at the present time of day.
    const day = await showAppDatePicker(page, {...range, value: formatIsoDate(chosen ?? addDays(now, 1))})
    if (!day) return
    const usual = chosen ?? now
    const minutes = await showAppTimePicker(page, usual.getHours() * 60 + usual.getMinutes())
    // Midnight is 0 and a valid answer, hence the comparison with undefined.
    if (minutes === undefined) return
    const [year, month, date] = day.split('-').map(Number)
    // `Date` counts months from 0, so March, parsed as 3, goes in as 2; 545 minutes become hour 9
    // and minute 5. These are readings of the school's clock, so `fromSchoolClock` has to come
    // before `toISOString`, which by itself would take them as the device's local time.
    const shown = new Date(year!, month! - 1, date, Math.floor(minutes / 60), minutes % 60)
    composer.set({scheduledAt: fromSchoolClock(shown).toISOString()})
  }
  // A fixed schedule disables only the switch: the field below it still opens the pickers, so the
  // time can be moved but not taken away.
  return (
    <View style={stacked.small}>
      <SwitchRow
        title={t('Schedule for later')}
        {...(isFixed && {detail: t('ann.schedule.stays')})}
        isDisabled={isFixed}
        value={draft.scheduleLater}
        onChange={scheduleLater => composer.set({scheduleLater})}
      />
      {draft.scheduleLater ? (
        <SelectionField
          icon={calendarBlankIcon}
          hint={t('Scheduled')}
          value={
            chosen && isolatedText(`${formatNumericDate(chosen)} ${shortHour(formatHourMinute(chosen))}`)
          }
          onPress={pick}
        />
      ) : null}
    </View>
  )
}
