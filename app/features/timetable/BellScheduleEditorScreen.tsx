import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {EmptyListView} from '#/components/EmptyListView'
import {ErrorView} from '#/components/ErrorView'
import {FilterPill} from '#/components/FilterPill'
import {FormScreen} from '#/components/FormScreen'
import {showAppSnackbar, showFieldWarning} from '#/components/floating/snackbar'
import {useFeedback} from '#/components/floating/useFeedback'
import {termKindLabel} from '#/components/format/termLabels'
import {InfoHintRow} from '#/components/InfoHintRow'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {PillRow} from '#/components/PillRow'
import {Screen} from '#/components/Screen'
import {SkeletonList} from '#/components/SkeletonList'
import {SurfaceCard} from '#/components/SurfaceCard'
import {SwitchRow} from '#/components/SwitchRow'
import {usePagePadding} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {TintedNoticeRow} from '#/components/TintedNoticeRow'
import {useHeldForm} from '#/components/useForm'
import {BellPeriodRows} from '#/features/timetable/BellPeriodRows'
import {BellScheduleCubit, currentPeriodsOf} from '#/features/timetable/BellScheduleCubit'
import {type ScheduleActions, useScheduleActions} from '#/features/timetable/useScheduleActions'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import {clockIcon} from '#/icons/clockIcon'
import {magicWandIcon} from '#/icons/magicWandIcon'
import {plusIcon} from '#/icons/plusIcon'
import {trashIcon} from '#/icons/trashIcon'
import {warningIcon} from '#/icons/warningIcon'
import {useTermsOfYear} from '#/school/academic/useTermsOfYear'
import {periodProblemText} from '#/school/timetable/bellSchedule'
import {
  dayNameLabel,
  schoolWeekDays,
  weekdayNumber,
  weekdayOffsetFromWeekStart,
} from '#/school/timetable/schoolWeek'
import {SessionBloc} from '#/session/SessionBloc'
import {useSession} from '#/session/useSession'
import type {Pages} from '#/shell/router/Pages'
import type {ScreenProps} from '#/shell/router/Route'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked, wrapped} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'
import {useSame} from '#/state/useSame'

/** The times of the school's lessons. The editor waits for them: an empty one would overwrite the schedule. */
export function BellScheduleEditorScreen({extra}: ScreenProps<Pages['/supervisor/timetable/periods']>) {
  const {t} = useTexts()
  const padding = usePagePadding()
  const {schoolContextLoaded, scopeError} = useSession()
  if (schoolContextLoaded) return <BellScheduleEditor termId={extra?.termId} />
  return (
    <Screen title={t('periods.title')}>
      {scopeError ? (
        <ErrorView error={scopeError} onRetry={() => void service(SessionBloc).retryScope()} />
      ) : (
        <View style={padding}>
          <SkeletonList />
        </View>
      )}
    </Screen>
  )
}

/** The periods of all days, and of weekdays that differ. */
function BellScheduleEditor({termId: openedTermId}: {termId: string | undefined}) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const schedule = useHolder(BellScheduleCubit)
  const {isDirty, problem} = useHolderState(schedule)
  const {currentTermId} = useSession()
  const termId = openedTermId ?? currentTermId
  const actions = useScheduleActions(termId)
  const [appliesToTerm, setAppliesToTerm] = useState(false)
  const form = useHeldForm(['periods-save', 'school'], isDirty)
  useFeedback(schedule)

  const save = async () => {
    const movedCount = await schedule.save(appliesToTerm ? termId : undefined)
    if (movedCount === undefined) {
      const {problem, day} = schedule.state.problem!
      const label = t('slotForm.period', {n: (problem.index ?? -1) + 1})
      return showFieldWarning(label, periodProblemText(problem, texts, day))
    }
    setAppliesToTerm(false)
    const text = movedCount > 0 ? t('periods.savedApplied', {count: movedCount}) : t('periods.saved')
    showAppSnackbar(text, 'success')
  }
  return (
    <FormScreen
      form={form}
      title={t('periods.title')}
      actions={<ScheduleMenu actions={actions} />}
      onSave={save}
      isReady={isDirty || appliesToTerm}
    >
      <InfoHintRow text={t('periods.hint')} />
      <DayPills onAdd={actions.pickDayToAdd} />
      {problem ? (
        <TintedNoticeRow
          icon={warningIcon}
          color={colors.error}
          text={periodProblemText(problem.problem, texts, problem.day)}
        />
      ) : null}
      <PeriodsOfDay actions={actions} />
      {termId ? <ApplyToTerm termId={termId} value={appliesToTerm} onChange={setAppliesToTerm} /> : null}
    </FormScreen>
  )
}

function ScheduleMenu({actions}: {actions: ScheduleActions}) {
  const {t} = useTexts()
  const hasSavedSchedule = Boolean(useSession().bellSchedule?.periods.length)
  return (
    <MoreOptionsButton
      items={[
        {icon: magicWandIcon, label: t('periods.generate'), onPress: actions.openGenerator},
        actions.suggestFromTerm && {
          icon: calendarDotsIcon,
          label: t('periods.suggest'),
          onPress: actions.suggestFromTerm,
        },
        hasSavedSchedule && {
          icon: trashIcon,
          label: t('periods.clear'),
          onPress: actions.clearSchedule,
          isDestructive: true,
        },
      ]}
    />
  )
}

/** Chooses the periods on the page: those of all days, or of a weekday that differs. */
function DayPills({onAdd}: {onAdd: () => void}) {
  const texts = useTexts()
  const {t} = texts
  const session = useSession()
  const schedule = useHolder(BellScheduleCubit)
  const {periods, overrides, selectedDay} = useHolderState(schedule)
  const days = overrides.map(({day_of_week}) => day_of_week)
  const hasOthers = schoolWeekDays(session.weekendDays).some(({name}) => !days.includes(name))
  const placeOf = (day: string) => weekdayOffsetFromWeekStart(session, weekdayNumber(day))
  const inOrder = [...days].sort((one, other) => placeOf(one) - placeOf(other))
  return (
    <View style={stacked.medium}>
      <PillRow>
        <FilterPill
          label={t('periods.allDays')}
          isSelected={selectedDay === undefined}
          onPress={() => schedule.selectDay(undefined)}
        />
        {inOrder.map(day => (
          <FilterPill
            key={day}
            label={dayNameLabel(day, texts)}
            isSelected={day === selectedDay}
            onPress={() => schedule.selectDay(day)}
          />
        ))}
        {hasOthers && periods.length > 0 ? (
          <FilterPill icon={plusIcon} label={t('periods.addDay')} isSelected={false} onPress={onAdd} />
        ) : null}
      </PillRow>
      {selectedDay ? (
        <View style={wrapped.small}>
          <Text tone="muted" grow="wrapping">
            {t('periods.dayDifferent', {day: dayNameLabel(selectedDay, texts)})}
          </Text>
          <Button
            look="plain"
            label={t('periods.removeDay')}
            onPress={() => schedule.removeDayOverride(selectedDay)}
          />
        </View>
      ) : null}
    </View>
  )
}

function PeriodsOfDay({actions}: {actions: ScheduleActions}) {
  const {t} = useTexts()
  const schedule = useHolder(BellScheduleCubit)
  const periods = currentPeriodsOf(useHolderState(schedule))
  const {addPeriod, openGenerator, suggestFromTerm} = actions
  if (periods.length > 0) {
    return (
      <View style={stacked.medium}>
        <BellPeriodRows />
        <Button look="tinted" icon={plusIcon} label={t('periods.add')} onPress={addPeriod} />
      </View>
    )
  }
  return (
    <SurfaceCard>
      <EmptyListView icon={clockIcon} message={t('periods.empty')} detail={t('periods.emptyHint')} />
      <View style={stacked.small}>
        <Button icon={plusIcon} label={t('periods.add')} onPress={addPeriod} />
        <Button look="tinted" icon={magicWandIcon} label={t('periods.generate')} onPress={openGenerator} />
        {suggestFromTerm ? (
          <Button
            look="tinted"
            icon={calendarDotsIcon}
            label={t('periods.suggest')}
            onPress={suggestFromTerm}
          />
        ) : null}
      </View>
    </SurfaceCard>
  )
}

interface ApplyToTermProps {
  termId: string
  value: boolean
  onChange: (value: boolean) => void
}

function ApplyToTerm({termId, value, onChange}: ApplyToTermProps) {
  const texts = useTexts()
  const {t} = texts
  const schedule = useHolder(BellScheduleCubit)
  const {hasLaterLessons} = useHolderState(schedule)
  const {terms} = useTermsOfYear()
  const term = terms.find(({id}) => id === termId)
  const later = useSame(
    terms.filter(({start_date}) => term && term.start_date < start_date).map(({id}) => id),
  )
  useLoad(() => schedule.loadLaterLessons(later), [later])
  return (
    <>
      <SurfaceCard>
        <SwitchRow
          title={t('periods.applyToTerm', {term: term ? termKindLabel(term.semester, texts) : t('Term')})}
          detail={t('periods.applyToTermHint')}
          value={value}
          onChange={onChange}
        />
      </SurfaceCard>
      {hasLaterLessons ? <InfoHintRow text={t('periods.laterTerm')} /> : null}
    </>
  )
}
