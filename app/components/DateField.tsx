import {View} from 'react-native'
import {SelectionField} from '#/components/SelectionField'
import {useTextScale} from '#/components/screenSize'
import {type DateRange, showAppDatePicker} from '#/components/showAppDatePicker'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {usePage} from '#/state/useHolder'

interface DateFieldProps extends DateRange {
  label: string
  /** An ISO text, like the value. */
  onChange: (day: string) => void
  isRequired?: boolean
  error?: string | undefined
  /** Why no form can be saved with this day. */
  obstacle?: string | undefined
  hint?: string
  onClear?: (() => void) | undefined
  /** Two such fields share a row where there is room. */
  isHalf?: boolean
}

/** A field for a day, picked from a calendar. */
export function DateField({value, from, to, onChange, isHalf = false, ...field}: DateFieldProps) {
  const page = usePage()
  // A narrower field would cut the day off.
  const width = Math.min(150 * useTextScale(), 240)
  const pick = async () => {
    const day = await showAppDatePicker(page, {value, from, to})
    if (day) onChange(day)
  }
  return (
    <View style={isHalf && {flexGrow: 1, flexBasis: width}}>
      <SelectionField {...field} isHalf={isHalf} icon={calendarBlankIcon} value={value} onPress={pick} />
    </View>
  )
}
