import {useFeedback} from '#/components/floating/useFeedback'
import {HolderList} from '#/components/HolderList'
import {Screen} from '#/components/Screen'
import {AcademicStructureBloc} from '#/features/academic/AcademicStructureBloc'
import {AcademicYearCard} from '#/features/academic/AcademicYearCard'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useHolderState, useLoad} from '#/state/useHolder'

export function AcademicYearsScreen() {
  const {t} = useTexts()
  const structure = useHolder(AcademicStructureBloc)
  const {terms} = useHolderState(structure)
  useFeedback(structure)
  useLoad(() => structure.loadAcademicYears())
  useLoad(() => structure.loadTerms())
  return (
    <Screen title={t('Academic Years')}>
      <HolderList
        holder={structure}
        part="years"
        alongside={['terms']}
        rowHeight={180}
        empty={{message: t('Academic Year'), icon: calendarBlankIcon}}
        row={year => (
          <AcademicYearCard year={year} terms={terms.filter(term => term.academic_year_id === year.id)} />
        )}
      />
    </Screen>
  )
}
