import {openSheet} from '#/components/floating/openSheet'
import {PickerSheet} from '#/components/PickerSheet'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {AcademicStructureBloc} from '#/school/academic/AcademicStructureBloc'
import type {AcademicYearInfo} from '#/school/academic/records'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolderState, useLoad, useOwnHolder} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** Lets the user pick one of the school's years; undefined when the sheet is left. */
export const showAcademicYearPickerSheet = (page: PageScope): Promise<AcademicYearInfo | undefined> =>
  openSheet<AcademicYearInfo>(page, close => <AcademicYearPickerSheet onPick={close} />)

function AcademicYearPickerSheet({onPick}: {onPick: (year: AcademicYearInfo) => void}) {
  const {t} = useTexts()
  const structure = useOwnHolder(() => new AcademicStructureBloc())
  const {years} = useHolderState(structure)
  useLoad(() => structure.loadAcademicYears())
  return (
    <PickerSheet
      title={t('Select Academic Year')}
      icon={calendarBlankIcon}
      emptyText={t('No academic years')}
      loads={useLoads(structure, 'years')}
      options={years.map(year => ({
        key: year.id,
        label: year.name,
        badge: year.is_current ? t('Current') : undefined,
        onPick: () => onPick(year),
      }))}
    />
  )
}
