import {useState} from 'react'
import {changedFields} from '#/components/changedFields'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showFieldRequiredWarning} from '#/components/floating/snackbar'
import {SwitchRow} from '#/components/SwitchRow'
import {TextField} from '#/components/TextField'
import {AssessmentSetupBloc} from '#/features/assessments/AssessmentSetupBloc'
import type {AssessmentCategory} from '#/features/assessments/records'
import {shapesIcon} from '#/icons/shapesIcon'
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
  const [name, setName] = useState(category?.name ?? '')
  const [isExam, setIsExam] = useState(category?.is_exam ?? false)

  async function save() {
    if (!name.trim()) return showFieldRequiredWarning(t('assessment.categoryName'))
    const fields = {name: name.trim(), is_exam: isExam}
    if (category) {
      const changes = changedFields(category, fields)
      if (changes) await setup.updateAssessmentCategory({id: category.id, ...changes})
    } else {
      await setup.createAssessmentCategory(fields)
    }
    onClose()
  }

  return (
    <FormSheet
      title={t(category ? 'Edit Category' : 'Add category')}
      saveLabel={t('Save')}
      flight={['assessment-category-save', category?.id]}
      onSave={save}
      onCancel={onClose}
    >
      <TextField
        isRequired
        label={t('assessment.categoryName')}
        icon={shapesIcon}
        value={name}
        onChange={setName}
        autoFocus={!category}
      />
      <SwitchRow title={t('This is the exam')} value={isExam} onChange={setIsExam} />
    </FormSheet>
  )
}
