import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showFieldRequiredWarning} from '#/components/floating/snackbar'
import {SwitchRow} from '#/components/SwitchRow'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {useShownList} from '#/components/useShownList'
import {AssessmentSetupBloc} from '#/features/assessments/AssessmentSetupBloc'
import type {AssessmentCategory} from '#/features/assessments/records'
import {shapesIcon} from '#/icons/shapesIcon'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolder} from '#/state/useHolder'

/** Changes a type of assessment; without one, a new one is added. */
export const openCategoryForm = (page: PageScope, category?: AssessmentCategory): Promise<unknown> =>
  openSheet(page, close => <AssessmentCategorySheet category={category} onClose={close} />)

interface AssessmentCategorySheetProps {
  category: AssessmentCategory | undefined
  onClose: () => void
}

function AssessmentCategorySheet({category, onClose}: AssessmentCategorySheetProps) {
  const {t} = useTexts()
  const setup = useHolder(AssessmentSetupBloc)
  // A new exam takes the place of the present one, which is changed for it.
  const mayUpdate = hasPermission(useSession(), 'ASSESSMENT_UPDATE')
  const opened = {name: category?.name ?? '', is_exam: category?.is_exam ?? false}
  const form = useForm(['assessment-category-save', category?.id], opened, {
    isNew: !category,
    ...useShownList(setup, 'categories'),
    describe: ({name, is_exam}) => [name, is_exam ? t('The exam') : undefined],
  })
  const {name, is_exam} = form.fields

  async function save() {
    if (!name.trim()) return showFieldRequiredWarning(t('assessment.categoryName'))
    if (!category) await form.add(() => setup.createAssessmentCategory({name: name.trim(), is_exam}))
    else if (form.changes) await setup.updateAssessmentCategory({id: category.id, ...form.changes})
    onClose()
  }

  return (
    <FormSheet
      form={form}
      title={t(category ? 'Edit Category' : 'Add category')}
      onSave={save}
      onCancel={onClose}
    >
      <TextField
        isRequired
        label={t('assessment.categoryName')}
        icon={shapesIcon}
        value={name}
        onChange={name => form.change({name})}
        autoFocus={!category}
      />
      {mayUpdate ? (
        <SwitchRow
          title={t('This is the exam')}
          value={is_exam}
          onChange={is_exam => form.change({is_exam})}
        />
      ) : null}
    </FormSheet>
  )
}
