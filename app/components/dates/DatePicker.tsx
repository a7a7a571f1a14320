import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {addDays, formatDayMonthYear, formatIsoDate, formatMonthAndYear, parseIsoDate} from '#/components/format/dates'
import {IconButton} from '#/components/IconButton'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {caretLeftIcon} from '#/icons/caretLeftIcon'
import {caretRightIcon} from '#/icons/caretRightIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'

/** ISO texts of days. */
export interface DateRange {
  /** The day to begin with; it can always be picked, also outside the range. */
  value?: string | undefined
  from: string
  to: string
}

export function DatePicker({value, from, to, onPick}: DateRange & {onPick: (day?: string) => void}) {
  const {t} = useTexts()
  const [today] = useState(() => formatIsoDate(new Date()))
  const chosen = value && parseIsoDate(value) ? value.slice(0, 10) : undefined
  const earliest = chosen && chosen < from ? chosen : from
  const latest = chosen && chosen > to ? chosen : to
  const start = chosen ?? (today < earliest ? earliest : today > latest ? latest : today)
  const [month, setMonth] = useState(start.slice(0, 7))
  const [isChoosingYear, setIsChoosingYear] = useState(false)
  const limits = {earliest, latest}
  return (
    <View style={{gap: 8}}>
      <MonthBar
        month={month}
        {...limits}
        onChange={setMonth}
        isChoosingYear={isChoosingYear}
        onChooseYear={() => setIsChoosingYear(!isChoosingYear)}
      />
      {isChoosingYear ? (
        <Years
          current={month.slice(0, 4)}
          {...limits}
          onPick={year => {
            setMonth(`${year}${month.slice(4)}`)
            setIsChoosingYear(false)
          }}
        />
      ) : (
        <Days month={month} {...limits} today={today} chosen={chosen} onPick={onPick} />
      )}
      <View style={{flexDirection: 'row', justifyContent: 'flex-end'}}>
        <Button look="plain" label={t('Cancel')} onPress={() => onPick()} />
      </View>
    </View>
  )
}
