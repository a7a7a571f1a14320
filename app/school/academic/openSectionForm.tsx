import {changedFields} from '#/components/changedFields'
import {FormSheet} from '#/components/FormSheet'
import {filledFields} from '#/components/filledFields'
import {openSheet} from '#/components/floating/openSheet'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {NumberField} from '#/components/NumberField'
import {SelectionField} from '#/components/SelectionField'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {doorIcon} from '#/icons/doorIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {usersIcon} from '#/icons/usersIcon'
import {AcademicStructureBloc} from '#/school/academic/AcademicStructureBloc'
import {NoYearView} from '#/school/academic/NoYearView'
import type {GradeChoice, SectionOption} from '#/school/academic/records'
import {showGradePickerSheet} from '#/school/academic/showGradePickerSheet'
import {useLacksYear} from '#/school/academic/useLacksYear'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolder, useHolderState, usePage} from '#/state/useHolder'

interface SectionFormProps {
  /** The section to change; without it one is added. */
  section?: SectionOption
  /** The grade whose card has the button; without it a new section's grade is chosen in the form. */
  grade?: GradeChoice
}

export const openSectionForm = (page: PageScope, form: SectionFormProps = {}): Promise<unknown> =>
  openSheet(page, close => <SectionFormSheet {...form} onClose={close} />)

function SectionFormSheet({section, grade: ownGrade, onClose}: SectionFormProps & {onClose: () => void}) {
  const {t} = useTexts()
  const page = usePage()
  const structure = useHolder(AcademicStructureBloc)
  const {years, sections} = useHolderState(structure)
  const {currentAcademicYearId} = useSession()
  const lacksYear = useLacksYear()
  const yearId = currentAcademicYearId ?? (years.find(({is_current}) => is_current) ?? years[0])?.id
  const opened = {grade: ownGrade, name: section?.name ?? '', capacity: String(section?.capacity ?? '')}
  const form = useForm(['section-save', section?.id ?? ownGrade?.id], opened, {
    isNew: !section,
    shown: sections,
    list: ({grade}) => structure.listSections({grade_id: grade?.id, academic_year_id: yearId}),
    describe: ({name, grade}) => [`${grade.name}\u00A0—\u00A0${name}`],
  })
  const {grade, ...typed} = form.fields
  const {name, capacity} = typed

  async function save() {
    const fields = {...typed, name: name.trim(), capacity: parseDecimalInput(capacity) ?? null}
    if (!fields.name) return showFieldRequiredWarning(t('Section'))
    if (section) {
      const changes = changedFields(section, fields)
      if (changes) await structure.updateSection({id: section.id, ...changes})
      return onClose()
    }
    if (!grade) return showFieldRequiredWarning(t('Grade'), t('Select grade'))
    if (!yearId) return showAppSnackbar(t('No academic years'), 'warning')
    const place = {grade_id: grade.id, academic_year_id: yearId}
    await form.add(() => structure.createSection({...filledFields(fields), ...place}))
    onClose()
  }

  const pickGrade = async () => {
    const picked = await showGradePickerSheet(page)
    if (picked) form.change({grade: picked})
  }
  const title = t(section ? 'Edit Section' : 'Add Section')
  return (
    <FormSheet
      form={form}
      title={ownGrade ? `${title} — ${ownGrade.name}` : title}
      saveLabel={t(section ? 'Save' : 'Create')}
      isReady={!lacksYear || !!section}
      onSave={save}
      onCancel={onClose}
    >
      {section ? null : <NoYearView />}
      {section || ownGrade ? null : (
        <SelectionField
          icon={graduationCapIcon}
          hint={t('Select grade')}
          value={grade?.name}
          onPress={pickGrade}
        />
      )}
      <TextField
        isRequired
        label={t('Section')}
        icon={doorIcon}
        value={name}
        onChange={name => form.change({name})}
        autoFocus={!!grade}
      />
      <NumberField
        label={t('Capacity')}
        icon={usersIcon}
        value={capacity}
        onChange={capacity => form.change({capacity})}
      />
    </FormSheet>
  )
}
