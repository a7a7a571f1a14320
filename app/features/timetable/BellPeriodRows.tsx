import {View} from 'react-native'
import {FieldProblem} from '#/components/FieldProblem'
import {formatMinutesOfDay} from '#/components/format/formatMinutesOfDay'
import {IconButton} from '#/components/IconButton'
import {RowText} from '#/components/RowText'
import {RowName} from '#/components/rowName'
import {SurfaceCard} from '#/components/SurfaceCard'
import {showAppTimePicker} from '#/components/showAppTimePicker'
import {Text} from '#/components/Text'
import {useFieldProblem} from '#/components/useFieldProblem'
import {BellScheduleCubit, currentPeriodsOf} from '#/features/timetable/BellScheduleCubit'
import {TimeChip} from '#/features/timetable/TimeChip'
import {trashIcon} from '#/icons/trashIcon'
import {type BellPeriod, durationMinutes, parseHourMinute} from '#/school/timetable/bellSchedule'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

/** The periods of the selected day, with the breaks between them. */
export function BellPeriodRows() {
  const {t} = useTexts()
  const schedule = useHolder(BellScheduleCubit)
  const edited = useHolderState(schedule)
  const {problem, selectedDay} = edited
  const faulty = problem?.day === selectedDay ? problem?.problem.index : undefined
  return currentPeriodsOf(edited).map((period, index, periods) => (
    <View key={period.number} style={stacked.medium}>
      <Break before={periods[index - 1]} after={period} />
      <RowName name={t('slotForm.period', {n: period.number})}>
        <BellPeriodRow period={period} index={index} isFaulty={index === faulty} />
      </RowName>
    </View>
  ))
}

function Break({before, after}: {before: BellPeriod | undefined; after: BellPeriod}) {
  const {t} = useTexts()
  if (!before) return null
  const minutes = durationMinutes({...before, start_time: before.end_time, end_time: after.start_time})
  if (minutes < 1) return null
  return (
    <Text variant="caption" tone="muted" align="center">
      {t('periods.break', {n: minutes})}
    </Text>
  )
}

interface BellPeriodRowProps {
  period: BellPeriod
  index: number
  isFaulty: boolean
}

function BellPeriodRow({period, index, isFaulty}: BellPeriodRowProps) {
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const schedule = useHolder(BellScheduleCubit)
  const {number, start_time, end_time} = period
  const minutes = durationMinutes(period)
  const name = t('slotForm.period', {n: number})
  const {frame, problem} = useFieldProblem<View>({label: name, value: period})
  const pick = async (time: string, set: (index: number, time: string) => void) => {
    const picked = await showAppTimePicker(page, parseHourMinute(time) ?? 8 * 60)
    if (picked !== undefined) set.call(schedule, index, formatMinutesOfDay(picked))
  }
  return (
    <View ref={frame} style={stacked.tight}>
      <SurfaceCard
        padding={space.small}
        style={[beside.small, isFaulty && {borderWidth: 1, borderColor: colors.asText(colors.error)}]}
      >
        <RowText
          end={
            <>
              <TimeChip
                time={start_time}
                label={t('Start Time')}
                onPress={() => pick(start_time, schedule.setPeriodStart)}
              />
              <Text tone="muted">—</Text>
              <TimeChip
                time={end_time}
                label={t('End Time')}
                onPress={() => pick(end_time, schedule.setPeriodEnd)}
              />
              <IconButton
                movesAway
                icon={trashIcon}
                label={t('Delete')}
                onPress={() => schedule.removePeriod(index)}
              />
            </>
          }
        >
          <View style={{paddingStart: space.small}}>
            <Text weight="bold">{name}</Text>
            {minutes > 0 ? (
              <Text variant="caption" tone="muted">
                {t('periods.minutes', {n: minutes})}
              </Text>
            ) : null}
          </View>
        </RowText>
      </SurfaceCard>
      <FieldProblem text={problem} />
    </View>
  )
}
