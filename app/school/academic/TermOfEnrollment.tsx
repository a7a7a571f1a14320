import {View} from 'react-native'
import {termKindLabel} from '#/components/format/termLabels'
import {LabelValueText} from '#/components/LabelValueText'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {AcademicCalendarCubit} from '#/school/academic/AcademicCalendarCubit'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {useHolderState, useLoad} from '#/state/useHolder'

interface TermOfEnrollmentProps {
  yearId: string | undefined
  /** Undefined for the whole year. */
  termId: string | undefined
  onChange: (termId: string | undefined) => void
}

/** For how long somebody is enrolled: mostly for the whole year. */
export function TermOfEnrollment({yearId, termId, onChange}: TermOfEnrollmentProps) {
  const texts = useTexts()
  const calendar = service(AcademicCalendarCubit)
  const {termsByYear} = useHolderState(calendar)
  const terms = termsByYear.get(yearId) ?? []
  useLoad(() => yearId && calendar.ensureTermsLoaded(yearId), [yearId])
  if (terms.length === 0) return null
  const label = texts.t('enroll.scope')
  return (
    <View style={stacked.tight}>
      <LabelValueText text={label} />
      <SegmentedChoice
        label={label}
        options={[
          {value: undefined, label: texts.t('enroll.fullYear')},
          ...terms.map(({id, semester}) => ({value: id, label: termKindLabel(semester, texts)})),
        ]}
        value={termId}
        onChange={onChange}
      />
    </View>
  )
}
