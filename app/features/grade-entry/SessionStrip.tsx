import {View} from 'react-native'
import {FilterPill} from '#/components/FilterPill'
import {useToday} from '#/components/format/useNow'
import {Icon} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {Pressable} from '#/components/Pressable'
import {SurfaceCard} from '#/components/SurfaceCard'
import {showAppDatePicker} from '#/components/showAppDatePicker'
import {Text} from '#/components/Text'
import {useSpokenChange} from '#/components/useSpokenChange'
import type {AssessmentSeriesItem} from '#/features/assessments/records'
import {formatSessionDateLabel} from '#/features/grade-entry/formatSessionDateLabel'
import {GradeEntryBloc} from '#/features/grade-entry/GradeEntryBloc'
import type {SeriesSession} from '#/features/grade-entry/records'
import {markableDays, neighbouringDays} from '#/features/grade-entry/sessionDays'
import {showSessionSheet} from '#/features/grade-entry/showSessionSheet'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {calendarCheckIcon} from '#/icons/calendarCheckIcon'
import {caretLeftIcon} from '#/icons/caretLeftIcon'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {clockCounterClockwiseIcon} from '#/icons/clockCounterClockwiseIcon'
import {listDashesIcon} from '#/icons/listDashesIcon'
import {AcademicCalendarCubit} from '#/school/academic/AcademicCalendarCubit'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, columns, stacked} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {runSingleFlight} from '#/state/runSingleFlight'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

interface SessionStripProps {
  series: AssessmentSeriesItem
  sectionId: string
  date: string
  /** Undefined while the marks of that day are on their way. */
  session: SeriesSession | undefined
  /** The term has ended: today is no day of it. */
  isOver: boolean
  /** Shows another day; today without one. */
  onGo: (day: string | undefined) => void
  /** Asks before marks of this day that are not saved are lost. */
  mayDiscard: () => Promise<boolean>
}

/** The day of a series on the page, and the buttons for the others. */
export function SessionStrip({
  series,
  sectionId,
  date,
  session,
  isOver,
  onGo,
  mayDiscard,
}: SessionStripProps) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const page = usePage()
  const schoolDay = useToday()
  const {occurrences, subject} = useHolderState(useHolder(GradeEntryBloc))
  const today = isOver ? undefined : session?.is_today ? session.date : schoolDay
  const isToday = date === today
  const {previous, next} = neighbouringDays(occurrences, today, date)
  const go = (day: string) => onGo(day === today ? undefined : day)
  const tone = isToday ? colors.brand : colors.amber
  const label = formatSessionDateLabel(date, texts)
  useSpokenChange(label)

  const pickOtherDay = () =>
    runSingleFlight('session-date', series.id, async () => {
      const calendar = service(AcademicCalendarCubit)
      const yearId = subject?.academic_year_id ?? service(SessionCubit).state.currentAcademicYearId
      await calendar.ensureTermsLoaded(yearId ?? undefined)
      const terms = calendar.termsForYear(yearId ?? undefined)
      const term = terms.find(({id}) => id === series.term_id)
      const day = await showAppDatePicker(page, {
        value: date,
        ...markableDays(term, today ?? schoolDay),
      })
      if (day && day !== date) go(day)
    })

  const openAll = async () => {
    const day = await showSessionSheet(page, {sectionId, date, today, mayDiscard})
    if (day === 'other') await pickOtherDay()
    else if (day && day !== date) go(day)
  }

  return (
    <SurfaceCard padding={space.small} style={stacked.small}>
      <View style={{flexDirection: 'row', alignItems: 'center'}}>
        <IconButton
          directional
          icon={caretLeftIcon}
          label={t('gradeEntry.session.prevTooltip')}
          isDisabled={!previous}
          onPress={() => previous && go(previous)}
        />
        <Pressable
          onPress={() => void pickOtherDay()}
          style={{flex: 1, alignItems: 'center', borderRadius: corners.medium}}
        >
          <View style={beside.tight}>
            <Icon
              icon={isToday ? calendarCheckIcon : clockCounterClockwiseIcon}
              size={16}
              color={colors.asText(tone)}
            />
            <Text variant="label" weight="bold" color={colors.asText(tone)}>
              {t(isToday ? 'gradeEntry.session.backToToday' : 'gradeEntry.session.past')}
            </Text>
          </View>
          <View style={beside.tight}>
            <Icon icon={calendarBlankIcon} size={14} color={colors.asText(colors.mutedText)} />
            <Text weight="medium">{label}</Text>
          </View>
          <Text variant="caption" tone="muted">
            {session
              ? t('gradeEntry.session.progress', {
                  marked: session.grades.length,
                  total: session.roster.length,
                })
              : '…'}
          </Text>
        </Pressable>
        <IconButton
          directional
          icon={caretRightIcon}
          label={t('gradeEntry.session.nextTooltip')}
          isDisabled={!next}
          onPress={() => next && go(next)}
        />
      </View>
      <View style={{height: 1, backgroundColor: colors.strongOutline}} />
      <View style={[columns.small, {flexWrap: 'wrap', justifyContent: 'center'}]}>
        <FilterPill
          icon={listDashesIcon}
          label={t('gradeEntry.session.all')}
          isSelected={false}
          onPress={() => void openAll()}
        />
        {isToday || isOver ? null : (
          <FilterPill
            icon={calendarCheckIcon}
            label={t('gradeEntry.session.backToTodayLong')}
            isSelected={false}
            onPress={() => onGo(undefined)}
          />
        )}
      </View>
    </SurfaceCard>
  )
}
