import {changedFields} from '#/components/changedFields'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showFieldRequiredWarning} from '#/components/floating/snackbar'
import {SwitchRow} from '#/components/SwitchRow'
import {TextField} from '#/components/TextField'
import {useFieldErrors} from '#/components/useFieldErrors'
import {useForm} from '#/components/useForm'
import {useShownList} from '#/components/useShownList'
import {ExpenseTypesBloc} from '#/features/expenses/ExpenseTypesBloc'
import type {ExpenseTypeInfo} from '#/features/expenses/records'
import {tagIcon} from '#/icons/tagIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolder} from '#/state/useHolder'

/** Adds a type of expense, or renames it. */
export const openExpenseTypeForm = (page: PageScope, type?: ExpenseTypeInfo) =>
  openSheet(page, close => <ExpenseTypeFormSheet type={type} onClose={close} />)

function ExpenseTypeFormSheet({type, onClose}: {type: ExpenseTypeInfo | undefined; onClose: () => void}) {
  const {t} = useTexts()
  const types = useHolder(ExpenseTypesBloc)
  const opened = {name: type?.name ?? '', is_active: type?.is_active ?? true}
  const form = useForm(['expense-type-save', type?.id], opened, {
    isNew: !type,
    ...useShownList(types, 'types'),
    describe: one => [one.name],
  })
  const {name, is_active} = form.fields
  const {errors, submit} = useFieldErrors({name})
  const save = async () => {
    if (!name.trim()) return showFieldRequiredWarning(t('expense.types.name'))
    const changes = type && changedFields(type, form.fields)
    const isSaved = await submit({}, async () => {
      if (!type) await form.add(() => types.createType({...form.fields, name: name.trim()}))
      else if (changes) await types.updateType({id: type.id, ...changes})
    })
    if (isSaved) onClose()
  }
  return (
    <FormSheet
      form={form}
      title={t(type ? 'expense.types.edit' : 'expense.types.add')}
      onSave={save}
      onCancel={onClose}
    >
      <TextField
        isRequired
        autoFocus={!type}
        icon={tagIcon}
        label={t('expense.types.name')}
        value={name}
        onChange={name => form.change({name})}
        error={errors.name}
      />
      {type ? (
        <SwitchRow
          title={t('expense.types.active')}
          value={is_active}
          onChange={is_active => form.change({is_active})}
        />
      ) : null}
    </FormSheet>
  )
}
