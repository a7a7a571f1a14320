import {View} from 'react-native'
import {FilterPill} from '#/components/FilterPill'
import {AcademicCalendarCubit} from '#/school/academic/AcademicCalendarCubit'
import type {AcademicYearInfo} from '#/school/academic/records'
import {showAcademicYearPickerSheet} from '#/school/academic/showAcademicYearPickerSheet'
import {service} from '#/shell/service'
import {beside} from '#/shell/theme/layouts'
import {useHolderState, useLoad, usePage} from '#/state/useHolder'

interface YearPillProps {
  /** Undefined for the present year. */
  value: AcademicYearInfo | undefined
  onChange: (year: AcademicYearInfo | undefined) => void
}

/** Leads to what an earlier year has left, and back. In a school's first year there is nothing to choose. */
export function YearPill({value, onChange}: YearPillProps) {
  const page = usePage()
  const calendar = service(AcademicCalendarCubit)
  const {years} = useHolderState(calendar)
  useLoad(() => calendar.ensureYearsLoaded())
  const present = years.find(year => year.is_current)
  if (!present || years.every(year => year.start_date >= present.start_date)) return null
  const pick = async () => {
    const year = await showAcademicYearPickerSheet(page)
    if (year) onChange(year.is_current ? undefined : year)
  }
  return (
    <View style={beside.small}>
      <FilterPill
        label={(value ?? present).name}
        isSelected={value !== undefined}
        opensList
        onPress={() => void pick()}
        onClear={value && (() => onChange(undefined))}
      />
    </View>
  )
}
