import {NoTermsView} from '#/school/academic/NoTermsView'
import {PeriodPicker} from '#/school/academic/PeriodPicker'
import {useTermsOfYear} from '#/school/academic/useTermsOfYear'
import {useTexts} from '#/shell/texts/useTexts'

interface CardPeriodPickerProps {
  value: string | undefined
  onChange: (periodId: string) => void
}

/** Chooses the period of a report card: a term, or the whole year. */
export function CardPeriodPicker({value, onChange}: CardPeriodPickerProps) {
  const {t} = useTexts()
  const {terms, loads} = useTermsOfYear()
  if (loads.status === 'success' && terms.length === 0) return <NoTermsView />
  return (
    <PeriodPicker
      hasWholeYear
      wholeYearLabel={t('reportCard.period.wholeYear')}
      value={value}
      onChange={onChange}
    />
  )
}
