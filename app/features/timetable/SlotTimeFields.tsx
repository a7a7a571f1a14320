import {View} from 'react-native'
import {EmptyStateView} from '#/components/EmptyStateView'
import {openSheet} from '#/components/floating/openSheet'
import {formatMinutesOfDay} from '#/components/format/formatMinutesOfDay'
import {isolatedRangeText} from '#/components/format/isolatedText'
import {termKindLabel} from '#/components/format/termLabels'
import {LabelValueText} from '#/components/LabelValueText'
import {PickerSheet} from '#/components/PickerSheet'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {SelectionField} from '#/components/SelectionField'
import {showAppTimePicker} from '#/components/showAppTimePicker'
import {showIconChoiceSheet} from '#/components/showIconChoiceSheet'
import {Text} from '#/components/Text'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {followsBell} from '#/features/timetable/slotForm'
import type {SlotForm} from '#/features/timetable/useSlotForm'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import {clockIcon} from '#/icons/clockIcon'
import {hashIcon} from '#/icons/hashIcon'
import {warningIcon} from '#/icons/warningIcon'
import {NoTermsView} from '#/school/academic/NoTermsView'
import {useTermsOfYear} from '#/school/academic/useTermsOfYear'
import {
  bellScheduleIsEmpty,
  mostPeriods,
  parseHourMinute,
  periodByNumber,
  periodsForDay,
} from '#/school/timetable/bellSchedule'
import {dayNameLabel, isSchoolDayName, timetableDaysWith} from '#/school/timetable/schoolWeek'
import {TimetableBloc} from '#/school/timetable/TimetableBloc'
import {isGeneralSupervisorSession} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {columns, stacked} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

/** The term, weekday, period and times of a lesson. */
export function SlotTimeFields({form, isNew}: {form: SlotForm; isNew: boolean}) {
  return (
    <>
      <TermField form={form} isNew={isNew} />
      <DayField form={form} />
      <PeriodField form={form} />
      <TimesFields form={form} />
    </>
  )
}

function TermField({form, isNew}: {form: SlotForm; isNew: boolean}) {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const {terms, loads} = useTermsOfYear()
  const options = terms.map(({id, semester}) => ({id, name: termKindLabel(semester, texts)}))
  const {termId} = form.draft
  const pick = async () => {
    const picked = await showIconChoiceSheet(page, {
      title: t('Select term'),
      icon: calendarDotsIcon,
      options,
      ...(termId && {chosenId: termId}),
    })
    if (picked) form.changeTerm(picked.id)
  }
  if (isNew && loads.status === 'success' && terms.length === 0) {
    return <NoTermsView />
  }
  return (
    <View style={stacked.tight}>
      <SelectionField
        label={t('Term')}
        icon={calendarDotsIcon}
        hint={isNew ? t('Select term') : '—'}
        value={options.find(({id}) => id === termId)?.name}
        isLoading={loads.status === 'loading'}
        isDisabled={!isNew}
        onPress={loads.status === 'failure' ? () => void loads.reload() : pick}
      />
      {isNew ? null : (
        <Text variant="caption" tone="muted">
          {t('slotForm.termLocked')}
        </Text>
      )}
    </View>
  )
}

function DayField({form: {draft, change}}: {form: SlotForm}) {
  const texts = useTexts()
  const {t} = texts
  const session = useSession()
  return (
    <View style={stacked.tight}>
      <LabelValueText text={t('Day')} />
      <SegmentedChoice
        label={t('Day')}
        options={timetableDaysWith(session, [draft.day]).map(name => {
          const label = dayNameLabel(name, texts)
          const isSchoolDay = isSchoolDayName(name, session.weekendDays)
          return {value: name, label: isSchoolDay ? label : `${label} · ${t('timetable.dayOffTag')}`}
        })}
        value={draft.day}
        onChange={day => change({day})}
      />
    </View>
  )
}

function PeriodField({form: {draft, change, taken, schedule}}: {form: SlotForm}) {
  const {t} = useTexts()
  const page = usePage()
  const {slots} = useHolderState(useHolder(TimetableBloc))
  const {day, period} = draft
  const timesOf = (number: number) => {
    const bell = periodByNumber(schedule, day, number)
    return bell && isolatedRangeText(bell.start_time, bell.end_time, '—')
  }
  const mostUsed = Math.max(0, ...slots.map(({slot_number}) => slot_number))
  const count = Math.min(Math.max(periodsForDay(schedule, day).length, mostUsed, period, 10), mostPeriods)
  const numbers = Array.from({length: count}, (_, index) => index + 1)
  const pick = async () => {
    const picked = await openSheet<number>(page, close => (
      <PickerSheet
        title={t('Slot #')}
        icon={hashIcon}
        options={numbers.map(number => ({
          key: String(number),
          label: t('slotForm.period', {n: number}),
          detail: timesOf(number),
          badge: taken.has(number) ? t('slotForm.periodTaken') : undefined,
          isDisabled: taken.has(number),
          isChosen: number === period,
          onPick: () => close(number),
        }))}
      />
    ))
    if (picked) change({period: picked})
  }
  return (
    <SelectionField
      label={t('Slot #')}
      icon={hashIcon}
      value={[t('slotForm.period', {n: period}), timesOf(period)].filter(Boolean).join('  ·  ')}
      onPress={pick}
    />
  )
}

function TimesFields({form: {draft, change, schedule, overlaps}}: {form: SlotForm}) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const mayChangeBells = isGeneralSupervisorSession(useSession())
  const start = parseHourMinute(draft.start)
  const field = (name: 'start' | 'end', label: string, hint: string) => {
    const pick = async () => {
      // The first suggested time can be saved as it is: 45 minutes after the start.
      const first = name === 'end' && start !== undefined ? Math.min(start + 45, 24 * 60 - 1) : 8 * 60
      const picked = await showAppTimePicker(page, parseHourMinute(draft[name]) ?? first)
      if (picked !== undefined) change({[name]: formatMinutesOfDay(picked), hasOwnTimes: true})
    }
    return (
      <View style={{flex: 1}}>
        <SelectionField
          isRequired
          isHalf
          label={label}
          icon={clockIcon}
          hint={t('time.example', {time: hint})}
          value={draft[name]}
          onPress={pick}
        />
      </View>
    )
  }
  return (
    <View style={stacked.small}>
      <View style={columns.medium}>
        {field('start', t('Start Time'), '08:00')}
        {field('end', t('End Time'), '08:45')}
      </View>
      {followsBell(draft, schedule) ? (
        <Text variant="caption" tone="muted">
          {t('slotForm.timesFromBell')}
        </Text>
      ) : null}
      {overlaps ? (
        <TintedNoticeRow icon={warningIcon} color={colors.warning} text={t('slotForm.overlaps')} />
      ) : null}
      {bellScheduleIsEmpty(schedule) && mayChangeBells ? (
        <EmptyStateView
          message={t('slotForm.noBellHint')}
          actionLabel={t('periods.title')}
          onAction={() => void service(Router).push('/supervisor/timetable/periods', {termId: draft.termId})}
        />
      ) : null}
    </View>
  )
}
