import {SegmentedChoice} from '#/components/SegmentedChoice'
import type {PeriodKind} from '#/school/academic/periodDateRange'
import {useTexts} from '#/shell/texts/useTexts'

interface ReportPeriodToggleProps {
  value: PeriodKind
  onChange: (period: PeriodKind) => void
}

/** The present term, or the whole year. */
export function ReportPeriodToggle({value, onChange}: ReportPeriodToggleProps) {
  const {t} = useTexts()
  return (
    <SegmentedChoice
      label={t('Term')}
      options={[
        {value: 'term', label: t('Term')},
        {value: 'year', label: t('Academic Year')},
      ]}
      value={value}
      onChange={onChange}
    />
  )
}
