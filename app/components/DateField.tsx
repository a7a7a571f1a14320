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
  hint?: string
  onClear?: (() => void) | undefined
}

/** In a narrower one the day would be cut. */
export const useDateFieldWidth = (): number => Math.min(180 * useTextScale(), 240)

/** A field for a day, picked from a calendar. */
export function DateField({value, from, to, onChange, ...field}: DateFieldProps) {
  const page = usePage()
  const pick = async () => {
    const day = await showAppDatePicker(page, {value, from, to})
    if (day) onChange(day)
  }
  return (
    <SelectionField
      {...field}
      icon={calendarBlankIcon}
      value={value}
      kept={[value, onChange]}
      onPress={pick}
    />
  )
}
