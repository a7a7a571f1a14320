import {useEffect} from 'react'
import {View} from 'react-native'
import {ErrorNotice} from '#/components/ErrorNotice'
import {termKindLabel} from '#/components/format/termLabels'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {useTermsOfYear} from '#/school/academic/useTermsOfYear'
import {useTexts} from '#/shell/texts/useTexts'

/** The value for the whole year. */
export const wholeYear = '__year__'

interface PeriodPickerProps {
  /** A term's id, or `wholeYear`. */
  value: string | undefined
  /** Also called once the terms are loaded, when the value is none of them. */
  onChange: (periodId: string) => void
  hasWholeYear?: boolean
  wholeYearLabel?: string
  /** Offers these terms alone. */
  allowedIds?: ReadonlySet<string>
}

/** Chooses a term of the present year. Nothing is shown while there is none. */
export function PeriodPicker({value, onChange, hasWholeYear, wholeYearLabel, allowedIds}: PeriodPickerProps) {
  const texts = useTexts()
  const {terms: ofYear, loads} = useTermsOfYear()
  const terms = ofYear.filter(({id}) => !allowedIds || allowedIds.has(id))
  const isValid = terms.some(({id}) => id === value) || (hasWholeYear && value === wholeYear)
  const usual = isValid ? undefined : (terms.find(term => term.is_current) ?? terms[0])
  useEffect(() => {
    if (usual) onChange(usual.id)
  }, [usual?.id])

  if (loads.status === 'failure')
    return <ErrorNotice error={loads.error} onRetry={() => void loads.reload()} />
  // The page must not move down when they arrive.
  if (terms.length === 0) return loads.status === 'loading' ? <View style={{height: 48}} /> : null
  const options = terms.map(({id, semester}) => ({value: id, label: termKindLabel(semester, texts)}))
  const year = {value: wholeYear, label: wholeYearLabel ?? texts.t('termTabs.year')}
  return (
    <SegmentedChoice
      options={hasWholeYear ? [...options, year] : options}
      value={value}
      onChange={id => id && onChange(id)}
      label={texts.t('Term')}
      keepSegmented
    />
  )
}
