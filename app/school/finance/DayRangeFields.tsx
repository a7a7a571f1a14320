import {View} from 'react-native'
import {DateField} from '#/components/DateField'
import {useSelectableDays} from '#/components/useSelectableDays'
import {type DayRange, withEnd, withStart} from '#/school/finance/dayRange'
import {useTexts} from '#/shell/texts/useTexts'
import {columns} from '#/shell/theme/layouts'

interface DayRangeFieldsProps {
  range: DayRange
  onChange: (range: DayRange) => void
}

/** Fields for the first and the last day of a page about money. */
export function DayRangeFields({range, onChange}: DayRangeFieldsProps) {
  const {t} = useTexts()
  const days = useSelectableDays()
  return (
    <View style={[columns.medium, {flexWrap: 'wrap'}]}>
      <DateField
        isHalf
        {...days}
        label={t('expense.filter.from')}
        value={range.from}
        onChange={day => onChange(withStart(range, day))}
      />
      <DateField
        isHalf
        {...days}
        label={t('expense.filter.to')}
        value={range.to}
        onChange={day => onChange(withEnd(range, day))}
      />
    </View>
  )
}
