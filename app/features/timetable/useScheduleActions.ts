import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {showIconChoiceSheet} from '#/components/showIconChoiceSheet'
import {BellScheduleCubit} from '#/features/timetable/BellScheduleCubit'
import {showBellScheduleGenerator} from '#/features/timetable/showBellScheduleGenerator'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import type {BellPeriod} from '#/school/timetable/bellSchedule'
import {dayNameLabel, schoolWeekDays} from '#/school/timetable/schoolWeek'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, usePage} from '#/state/useHolder'

export type ScheduleActions = ReturnType<typeof useScheduleActions>

const refusals = {
  full: 'periods.problem.tooMany',
  lastInvalid: 'periods.fixLastFirst',
  pastMidnight: 'periods.gen.invalid',
} as const

/** The actions in the menu of the bell schedule. */
export function useScheduleActions(termId: string | undefined) {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const schedule = useHolder(BellScheduleCubit)
  const {weekendDays} = useSession()

  const putInPlace = async (periods: readonly BellPeriod[]) => {
    const isSure =
      schedule.currentPeriods.length === 0 ||
      (await showConfirmDialog(page, {
        title: t('periods.replaceTitle'),
        message: t('periods.replaceMessage'),
      }))
    if (isSure) schedule.replaceCurrentPeriods(periods)
  }

  const addPeriod = () => {
    const outcome = schedule.addPeriod()
    if (outcome in refusals) showAppSnackbar(t(refusals[outcome as keyof typeof refusals]), 'warning')
  }

  const openGenerator = async () => {
    const periods = await showBellScheduleGenerator(page, schedule.currentPeriods, schedule.state.selectedDay)
    if (periods) await putInPlace(periods)
  }

  const suggestFrom = async (id: string) => {
    const suggested = await schedule.suggest(id).catch(() => undefined)
    if (!suggested || schedule.isClosed) return
    if (suggested.periods.length > 0) await putInPlace(suggested.periods)
    else showAppSnackbar(t('periods.suggestNone'))
  }

  const clearSchedule = async () => {
    const isSure = await showConfirmDialog(page, {
      title: t('periods.clear'),
      message: t('periods.clearConfirm'),
      isDestructive: true,
    })
    if (!isSure) return
    await schedule.clear()
    showAppSnackbar(t('periods.cleared'), 'success')
  }

  const pickDayToAdd = async () => {
    const {overrides} = schedule.state
    const others = schoolWeekDays(weekendDays).filter(
      ({name}) => !overrides.some(({day_of_week}) => day_of_week === name),
    )
    const picked = await showIconChoiceSheet(page, {
      title: t('periods.pickDay'),
      icon: calendarDotsIcon,
      options: others.map(({name}) => ({id: name, name: dayNameLabel(name, texts)})),
    })
    if (picked) schedule.addDayOverride(picked.id)
  }

  return {
    addPeriod,
    openGenerator,
    suggestFromTerm: termId ? () => void suggestFrom(termId) : undefined,
    clearSchedule: () => void clearSchedule().catch(() => {}),
    pickDayToAdd,
  }
}
