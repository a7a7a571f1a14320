import {useState} from 'react'
import {View} from 'react-native'
import type {DayOfWeek} from '#/api/types.generated'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {formatMinutesOfDay} from '#/components/format/formatMinutesOfDay'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {NumberField} from '#/components/NumberField'
import {SelectionField} from '#/components/SelectionField'
import {Stepper} from '#/components/Stepper'
import {showAppTimePicker} from '#/components/showAppTimePicker'
import {showIconChoiceSheet} from '#/components/showIconChoiceSheet'
import {Text} from '#/components/Text'
import {useForm} from '#/components/useForm'
import {generateBellPeriods} from '#/features/timetable/generateBellPeriods'
import {clockIcon} from '#/icons/clockIcon'
import {timerIcon} from '#/icons/timerIcon'
import {type BellPeriod, durationMinutes, mostPeriods, parseHourMinute} from '#/school/timetable/bellSchedule'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, columns} from '#/shell/theme/layouts'
import {type PageScope, usePage} from '#/state/useHolder'

/**
 * Makes the periods of a whole day from a few numbers, which begin with those of the present one. `day` is the weekday
 * that has periods of its own; undefined for all days.
 */
export const showBellScheduleGenerator = (
  page: PageScope,
  periods: readonly BellPeriod[],
  day: DayOfWeek | undefined,
): Promise<readonly BellPeriod[] | undefined> =>
  openSheet<readonly BellPeriod[]>(page, close => (
    <BellScheduleGeneratorSheet day={day} present={periods} onClose={close} />
  ))

interface BellScheduleGeneratorSheetProps {
  day: DayOfWeek | undefined
  present: readonly BellPeriod[]
  onClose: (periods?: readonly BellPeriod[]) => void
}

const noBreak = 'none'

/** Undefined for a text that is no whole number of minutes. */
function minutesIn(text: string): number | undefined {
  const number = parseDecimalInput(text)
  return Number.isInteger(number) ? number : undefined
}

function BellScheduleGeneratorSheet({day, present, onClose}: BellScheduleGeneratorSheetProps) {
  const {t} = useTexts()
  const page = usePage()
  const first = present[0]
  const presentLength = first ? durationMinutes(first) : 0
  const form = useForm(['periods-generate', day], {
    start: first?.start_time ?? '08:00',
    count: present.length || 7,
    duration: String(presentLength < 1 ? 45 : presentLength),
    gap: '5',
    longBreak: '20',
    longBreakAfter: undefined as number | undefined,
  })
  const {fields: plan} = form
  const [error, setError] = useState<TextKey>()
  const change = (more: Partial<typeof plan>) => {
    form.change(more)
    setError(undefined)
  }
  const changeCount = (count: number) => {
    const isStillInside = plan.longBreakAfter !== undefined && plan.longBreakAfter < count
    change({count, longBreakAfter: isStillInside ? plan.longBreakAfter : undefined})
  }
  const pickStart = async () => {
    const picked = await showAppTimePicker(page, parseHourMinute(plan.start) ?? 8 * 60)
    if (picked !== undefined) change({start: formatMinutesOfDay(picked)})
  }

  const periodLabel = (n: number) => t('slotForm.period', {n})
  const pickLongBreak = async () => {
    const numbers = Array.from({length: plan.count - 1}, (_, index) => index + 1)
    const picked = await showIconChoiceSheet(page, {
      title: t('periods.gen.longBreakAfter'),
      icon: timerIcon,
      options: [
        {id: noBreak, name: t('periods.gen.none')},
        ...numbers.map(number => ({id: String(number), name: periodLabel(number)})),
      ],
      chosenId: String(plan.longBreakAfter ?? noBreak),
    })
    if (picked) change({longBreakAfter: picked.id === noBreak ? undefined : Number(picked.id)})
  }

  async function apply() {
    const {start, count, longBreakAfter} = plan
    const [duration = 0, gap = -1] = [minutesIn(plan.duration), minutesIn(plan.gap)]
    const longBreak = longBreakAfter === undefined ? 0 : (minutesIn(plan.longBreak) ?? -1)
    if (duration < 1 || gap < 0 || longBreak < 0) return setError('periods.gen.badNumbers')
    const periods = generateBellPeriods({start, count, duration, gap, longBreakAfter, longBreak})
    if (!periods) return setError('periods.gen.invalid')
    onClose(periods)
  }

  const minutesField = (name: 'duration' | 'gap' | 'longBreak') => (
    <View style={{flex: 1}}>
      <NumberField
        label={t(`periods.gen.${name}`)}
        value={plan[name]}
        onChange={text => change({[name]: text})}
      />
    </View>
  )
  return (
    <FormSheet
      form={form}
      title={t('periods.generate')}
      saveLabel={t('periods.gen.apply')}
      onSave={apply}
      onCancel={onClose}
    >
      <SelectionField
        label={t('periods.gen.start')}
        icon={clockIcon}
        value={plan.start}
        onPress={pickStart}
      />
      <View style={beside.small}>
        <Text grow>{t('periods.gen.count')}</Text>
        <Stepper
          label={t('periods.gen.count')}
          value={plan.count}
          from={1}
          to={mostPeriods}
          onChange={changeCount}
        />
      </View>
      <View style={columns.medium}>
        {minutesField('duration')}
        {minutesField('gap')}
      </View>
      <View style={columns.medium}>
        <View style={{flex: 1}}>
          <SelectionField
            label={t('periods.gen.longBreakAfter')}
            icon={timerIcon}
            value={
              plan.longBreakAfter === undefined ? t('periods.gen.none') : periodLabel(plan.longBreakAfter)
            }
            onPress={pickLongBreak}
          />
        </View>
        {plan.longBreakAfter === undefined ? null : minutesField('longBreak')}
      </View>
      {error ? (
        <Text role="alert" tone="error">
          {t(error)}
        </Text>
      ) : null}
    </FormSheet>
  )
}
