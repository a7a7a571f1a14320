import {useState} from 'react'
import {changedFields} from '#/components/changedFields'
import {FormSheet} from '#/components/FormSheet'
import {filledFields} from '#/components/filledFields'
import {openSheet} from '#/components/floating/openSheet'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {NumberField} from '#/components/NumberField'
import {SelectionField} from '#/components/SelectionField'
import {TextField} from '#/components/TextField'
import {doorIcon} from '#/icons/doorIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {usersIcon} from '#/icons/usersIcon'
import {AcademicStructureBloc} from '#/school/academic/AcademicStructureBloc'
import {NoYearView} from '#/school/academic/NoYearView'
import type {GradeChoice, SectionOption} from '#/school/academic/records'
import {showGradePickerSheet} from '#/school/academic/showGradePickerSheet'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolder, useHolderState, usePage} from '#/state/useHolder'

interface SectionFormProps {
  /** The section to change; without it one is added. */
  section?: SectionOption
  /** The grade whose card it is opened from; without it a new section's grade is chosen here. */
  grade?: GradeChoice
}

export const openSectionForm = (page: PageScope, form: SectionFormProps = {}): Promise<unknown> =>
  openSheet(page, close => <SectionFormSheet {...form} onClose={close} />)

function SectionFormSheet({section, grade: ownGrade, onClose}: SectionFormProps & {onClose: () => void}) {
  const {t} = useTexts()
  const page = usePage()
  const structure = useHolder(AcademicStructureBloc)
  const {years} = useHolderState(structure)
  const {currentAcademicYearId} = useSession()
  const [grade, setGrade] = useState(ownGrade)
  const [name, setName] = useState(section?.name ?? '')
  const [capacity, setCapacity] = useState(String(section?.capacity ?? ''))

  async function save() {
    const fields = {name: name.trim(), capacity: parseDecimalInput(capacity) ?? null}
    if (!fields.name) return showFieldRequiredWarning(t('Section'))
    if (section) {
      const changes = changedFields(section, fields)
      if (changes) await structure.updateSection({id: section.id, ...changes})
      return onClose()
    }
    if (!grade) return showFieldRequiredWarning(t('Grade'), t('Select grade'))
    const year = currentAcademicYearId ?? (years.find(({is_current}) => is_current) ?? years[0])?.id
    if (!year) return showAppSnackbar(t('No academic years'), 'warning')
    await structure.createSection({...filledFields(fields), grade_id: grade.id, academic_year_id: year})
    onClose()
  }

  const pickGrade = async () => setGrade((await showGradePickerSheet(page)) ?? grade)
  const title = t(section ? 'Edit Section' : 'Add Section')
  const id = section?.id ?? ownGrade?.id
  return (
    <FormSheet
      title={ownGrade ? `${title} — ${ownGrade.name}` : title}
      saveLabel={t(section ? 'Save' : 'Create')}
      flight={[id ? 'section-save' : 'section-create', id]}
      onSave={save}
      onCancel={onClose}
    >
      {section ? null : <NoYearView />}
      {section || ownGrade ? null : (
        <SelectionField
          icon={graduationCapIcon}
          hint={t('Select grade')}
          value={grade?.name}
          kept={[grade, setGrade]}
          onPress={pickGrade}
        />
      )}
      <TextField
        isRequired
        label={t('Section')}
        icon={doorIcon}
        value={name}
        onChange={setName}
        autoFocus={!!grade}
      />
      <NumberField label={t('Capacity')} icon={usersIcon} value={capacity} onChange={setCapacity} />
    </FormSheet>
  )
}
