import {useEffect} from 'react'
import {View} from 'react-native'
import {ErrorNotice} from '#/components/ErrorNotice'
import {termKindLabel} from '#/components/format/termLabels'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {contentWidth, useIsTextLarge} from '#/components/screenSize'
import {useTermsOfYear} from '#/school/academic/useTermsOfYear'
import {useTexts} from '#/shell/texts/useTexts'

/** What stands for the whole year where a term could be chosen. */
export const wholeYear = '__year__'

const room = {
  alignSelf: 'center',
  width: '100%',
  maxWidth: contentWidth + 2 * 24,
  paddingHorizontal: 24,
  paddingTop: 4,
  paddingBottom: 12,
} as const

interface PeriodPickerProps {
  /** A term's id, or `wholeYear`. */
  value: string | undefined
  /** Also called once the terms are here, when the value is none of them. */
  onChange: (periodId: string) => void
  hasWholeYear?: boolean
  wholeYearLabel?: string
  /** Offers these terms alone. */
  allowedIds?: ReadonlySet<string>
}

/** Chooses a term of the present year. Nothing is shown while there is none. */
export function PeriodPicker({value, onChange, hasWholeYear, wholeYearLabel, allowedIds}: PeriodPickerProps) {
  const texts = useTexts()
  const isLarge = useIsTextLarge()
  const {terms: ofYear, loads} = useTermsOfYear()
  const terms = ofYear.filter(({id}) => !allowedIds || allowedIds.has(id))
  const isValid = terms.some(({id}) => id === value) || (hasWholeYear && value === wholeYear)
  const usual = isValid ? undefined : (terms.find(term => term.is_current) ?? terms[0])
  useEffect(() => {
    if (usual) onChange(usual.id)
  }, [usual?.id])

  if (loads.status === 'failure') {
    return (
      <View style={room}>
        <ErrorNotice error={loads.error} onRetry={() => void loads.reload()} />
      </View>
    )
  }
  // The page does not move down when they arrive.
  if (terms.length === 0) return loads.status === 'loading' ? <View style={[room, {height: 64}]} /> : null
  const options = terms.map(({id, semester}) => ({value: id, label: termKindLabel(semester, texts)}))
  const year = {value: wholeYear, label: wholeYearLabel ?? texts.t('termTabs.year')}
  return (
    <View style={[room, isLarge && {paddingHorizontal: 16}]}>
      <SegmentedChoice
        options={hasWholeYear ? [...options, year] : options}
        value={value}
        onChange={id => id && onChange(id)}
        label={texts.t('Term')}
        keepSegmented
      />
    </View>
  )
}
