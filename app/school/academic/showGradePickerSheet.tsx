import {openSheet} from '#/components/floating/openSheet'
import {PickerSheet} from '#/components/PickerSheet'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {listChecksIcon} from '#/icons/listChecksIcon'
import {plusIcon} from '#/icons/plusIcon'
import {openGradeForm} from '#/school/academic/openGradeForm'
import type {GradeChoice} from '#/school/academic/records'
import {useGrades} from '#/school/academic/useSections'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, usePage} from '#/state/useHolder'

interface GradePickerOptions {
  /** Offers all grades, under this name. */
  allLabel?: string
}

/** Lets the user pick one of the school's grades; undefined when the sheet is left. */
export const showGradePickerSheet = (
  page: PageScope,
  options: GradePickerOptions = {},
): Promise<GradeChoice | undefined> =>
  openSheet<GradeChoice>(page, close => <GradePickerSheet {...options} onPick={close} />)

function GradePickerSheet({allLabel, onPick}: GradePickerOptions & {onPick: (grade: GradeChoice) => void}) {
  const {t} = useTexts()
  const page = usePage()
  const mayAdd = hasPermission(useSession(), 'GRADE_CREATE')
  const {grades, loads} = useGrades()
  const all = {
    key: '',
    label: allLabel ?? '',
    icon: listChecksIcon,
    onPick: () => onPick({id: '', name: ''}),
  }
  const first = {key: 'first', label: t('Add Grade'), icon: plusIcon, onPick: () => void openGradeForm(page)}
  const options = [
    ...(allLabel ? [all] : []),
    ...grades.map(grade => ({key: grade.id, label: grade.name, onPick: () => onPick(grade)})),
    ...(mayAdd && grades.length === 0 ? [first] : []),
  ]
  return (
    <PickerSheet
      title={t('Select grade')}
      icon={graduationCapIcon}
      emptyText={t('No grades')}
      options={options}
      loads={loads}
    />
  )
}
