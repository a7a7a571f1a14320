import {type Ref, useRef, useState} from 'react'
import {ScrollView, View} from 'react-native'
import {Button} from '#/components/Button'
import {daysWidth} from '#/components/daysWidth'
import {openDialog} from '#/components/floating/openSheet'
import {TapShield} from '#/components/floating/TapShield'
import {
  addDays,
  formatDayMonthYear,
  formatIsoDate,
  formatMonthAndYear,
  parseIsoDate,
} from '#/components/format/dates'
import {useToday} from '#/components/format/useNow'
import {IconButton} from '#/components/IconButton'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {caretLeftIcon} from '#/icons/caretLeftIcon'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {useSession} from '#/session/useSession'
import {sessionWeekStartDay} from '#/session/weekStart'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, faded, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import type {PageScope} from '#/state/useHolder'

/** Days as ISO texts. */
export interface DateRange {
  /** Where the calendar opens. It can be picked again even when it lies outside the range. */
  value?: string | undefined
  from: string
  to: string
}

/** Lets the user pick a day from a calendar; undefined when they leave it. */
export const showAppDatePicker = (page: PageScope, range: DateRange): Promise<string | undefined> =>
  openDialog<string>(page, close => <DatePicker {...range} onPick={close} />)

function DatePicker({value, from, to, onPick}: DateRange & {onPick: (day?: string) => void}) {
  const {t} = useTexts()
  const today = useToday()
  const chosen = value && parseIsoDate(value) && value.slice(0, 10)
  const days = [from, to, chosen || from].sort()
  const [first, last] = [days[0]!, days[2]!]
  const start = chosen || [first, today, last].sort()[1]!
  const [month, setMonth] = useState(() => monthOf(parseIsoDate(start)!, 0))
  const [isChoosingYear, setIsChoosingYear] = useState(false)
  const title = useRef<View>(null)
  const chooseYear = (year: number) => {
    setMonth(monthOf(month, (year - month.getFullYear()) * 12))
    setIsChoosingYear(false)
    // The years go with the focus, and the keyboard would begin again at the sheet's top.
    title.current?.focus()
  }
  return (
    <View style={{gap: space.small, flexShrink: 1}}>
      <Text role="heading" variant="label" tone="muted">
        {t('Choose a day')}
      </Text>
      <MonthBar
        title={title}
        month={month}
        hasEarlier={formatIsoDate(month) > first}
        hasLater={formatIsoDate(monthOf(month, 1)) <= last}
        onChange={setMonth}
        onPressTitle={() => setIsChoosingYear(!isChoosingYear)}
      />
      <View style={{flexShrink: 1}}>
        {isChoosingYear ? (
          <Years from={Number(first.slice(0, 4))} to={Number(last.slice(0, 4))} onPick={chooseYear} />
        ) : (
          <Days month={month} from={from} to={to} today={today} chosen={chosen} onPick={onPick} />
        )}
        <TapShield key={String(isChoosingYear)} />
      </View>
      <View style={{alignItems: 'flex-end'}}>
        <Button look="plain" label={t('Cancel')} onPress={() => onPick()} />
      </View>
    </View>
  )
}

/** The first day of the month so many months later. */
const monthOf = (date: Date, later: number) => new Date(date.getFullYear(), date.getMonth() + later, 1, 12)

interface MonthBarProps {
  title: Ref<View>
  month: Date
  hasEarlier: boolean
  hasLater: boolean
  onChange: (month: Date) => void
  onPressTitle: () => void
}

function MonthBar({title, month, hasEarlier, hasLater, onChange, onPressTitle}: MonthBarProps) {
  const {t, language} = useTexts()
  return (
    <View style={{flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between'}}>
      <IconButton
        icon={caretLeftIcon}
        directional
        label={t('Previous month')}
        isDisabled={!hasEarlier}
        onPress={() => onChange(monthOf(month, -1))}
      />
      <View aria-live="polite" style={{flexShrink: 1}}>
        <Button ref={title} look="plain" label={formatMonthAndYear(month, language)} onPress={onPressTitle} />
      </View>
      <IconButton
        icon={caretRightIcon}
        directional
        label={t('Next month')}
        isDisabled={!hasLater}
        onPress={() => onChange(monthOf(month, 1))}
      />
    </View>
  )
}

const row = {flexDirection: 'row', flexWrap: 'wrap'} as const
const centred = {alignItems: 'center', justifyContent: 'center'} as const
const weekday = {width: daysWidth(1), height: 44, ...centred} as const
/** Round also on a small phone, where a day is higher than wide. */
const disc = {width: 38, height: 38, borderRadius: corners.round, ...centred} as const

interface DaysProps {
  month: Date
  from: string
  to: string
  today: string
  chosen: string | undefined
  onPick: (day: string) => void
}

function Days({month, from, to, today, chosen, onPick}: DaysProps) {
  const {language} = useTexts()
  const colors = useColors()
  const days = Array.from({length: addDays(monthOf(month, 1), -1).getDate()}, (_, index) =>
    addDays(month, index),
  )
  const daysBefore = (month.getDay() - sessionWeekStartDay(useSession()) + 7) % 7
  const week = Array.from({length: 7}, (_, index) => addDays(month, index - daysBefore))
  const initial = new Intl.DateTimeFormat(language, {weekday: 'narrow'})
  return (
    // As high as the longest month, so that the arrows stay where they are.
    <View role="toolbar" style={[row, {minHeight: 7 * 44, alignContent: 'flex-start'}]}>
      {week.map(day => (
        <View key={day.getDay()} style={weekday} aria-hidden>
          <Text variant="caption" tone="muted">
            {initial.format(day)}
          </Text>
        </View>
      ))}
      <View style={{width: daysWidth(daysBefore)}} />
      {days.map(date => {
        const day = formatIsoDate(date)
        const isChosen = day === chosen
        const isOutside = (day < from || day > to) && !isChosen
        return (
          <Pressable
            key={day}
            label={formatDayMonthYear(date, language)}
            isChosen={isChosen}
            disabled={isOutside}
            onPress={() => onPick(day)}
            style={[weekday, {borderRadius: corners.round, opacity: isOutside ? faded : 1}]}
          >
            <View
              style={[
                disc,
                day === today && {borderWidth: 1, borderColor: colors.asText(colors.brand)},
                isChosen && {backgroundColor: colors.asFill(colors.brand)},
              ]}
            >
              <Text tone={isChosen ? 'onFill' : 'text'} weight={isChosen ? 'bold' : 'regular'}>
                {date.getDate()}
              </Text>
            </View>
          </Pressable>
        )
      })}
    </View>
  )
}

function Years({from, to, onPick}: {from: number; to: number; onPick: (year: number) => void}) {
  const years = Array.from({length: to - from + 1}, (_, index) => to - index)
  return (
    <ScrollView style={{maxHeight: 352}} contentContainerStyle={row}>
      {years.map(year => (
        <View key={year} style={{width: '33.3%', alignItems: 'center'}}>
          <Button look="plain" label={String(year)} onPress={() => onPick(year)} />
        </View>
      ))}
    </ScrollView>
  )
}
