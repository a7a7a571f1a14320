import {View} from 'react-native'
import {Button} from '#/components/Button'
import {changedFields} from '#/components/changedFields'
import {DateField} from '#/components/DateField'
import {ErrorNotice} from '#/components/ErrorNotice'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showAppSnackbar, showFieldRequiredWarning, showFieldWarning} from '#/components/floating/snackbar'
import {formatAmount} from '#/components/format/formatAmount'
import {isolatedText} from '#/components/format/isolatedText'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {useToday} from '#/components/format/useNow'
import {LabelValueText} from '#/components/LabelValueText'
import {NumberField} from '#/components/NumberField'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {Spinner} from '#/components/Spinner'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'
import {useSelectableDays} from '#/components/useSelectableDays'
import {ExpensesBloc} from '#/features/expenses/ExpensesBloc'
import type {ExpenseInfo} from '#/features/expenses/records'
import {fullNameOf} from '#/session/fullNameOf'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {type PageScope, useHolder, useHolderState} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** Records an expense, or corrects it. */
export const openExpenseForm = (page: PageScope, expense?: ExpenseInfo) =>
  openSheet(page, close => <ExpenseFormSheet expense={expense} onClose={close} />)

function ExpenseFormSheet({expense, onClose}: {expense: ExpenseInfo | undefined; onClose: () => void}) {
  const texts = useTexts()
  const {t} = texts
  const expenses = useHolder(ExpensesBloc)
  const {types, expenses: list} = useHolderState(expenses)
  const today = useToday()
  const opened = {
    amount: expense?.amount.toFixed(2) ?? '',
    expense_type_id: expense?.expense_type_id,
    expense_date: expense?.expense_date.slice(0, 10) ?? today,
    description: expense?.description ?? '',
    notes: expense?.notes ?? '',
  }
  const form = useForm(['expense-save', expense?.id], opened, {
    isNew: !expense,
    shown: list.items,
    list: fields => expenses.listDay(fields.expense_date),
    describe: ({description, amount, created_by}) => [
      description,
      formatAmount(amount, texts),
      created_by && fullNameOf(created_by),
    ],
  })
  const {amount, expense_date, description, notes} = form.fields
  const offered = types.filter(({id, is_active}) => is_active || id === expense?.expense_type_id)
  // A single type need not be chosen. A colleague may have deleted the chosen one.
  const type = offered.length === 1 ? offered[0] : offered.find(({id}) => id === form.fields.expense_type_id)

  const amountLabel = `${t('Amount')} (${t('currency.symbol')})`
  const save = async () => {
    const sum = parseDecimalInput(amount)
    if (sum === undefined || sum <= 0) return showFieldWarning(amountLabel, t('Enter a valid amount'))
    if (!type) return showAppSnackbar(t('expense.form.typeRequired'), 'warning')
    if (!description.trim()) return showFieldRequiredWarning(t('expense.form.description'))
    const fields = {
      ...form.fields,
      amount: sum,
      expense_type_id: type.id,
      description: description.trim(),
      notes: notes.trim(),
    }
    if (expense) {
      const {notes: newNotes, ...changes} = changedFields(expense, fields) ?? {}
      const ofNotes = newNotes === '' ? {clear_notes: true} : {notes: newNotes}
      await expenses.updateExpense({id: expense.id, ...changes, ...ofNotes})
    } else {
      const added = {...fields, notes: fields.notes || undefined}
      await form.add(() => expenses.createExpense(added))
    }
    // Says where the expense is: somebody who looks for it in vain would record it again.
    const date = isolatedText(expense_date)
    const told = expenses.shows(fields) ? t('expense.form.saved') : t('expense.form.savedUnseen', {date})
    showAppSnackbar(told, 'success')
    onClose()
  }
  return (
    <FormSheet
      form={form}
      title={t(expense ? 'expense.form.edit' : 'expense.form.add')}
      saveLabel={t(expense ? 'Save' : 'expense.form.add')}
      isReady={offered.length > 0}
      onSave={save}
      onCancel={onClose}
    >
      <NumberField
        isSum
        isRequired
        autoFocus={!expense}
        enterKeyHint="next"
        label={amountLabel}
        value={amount}
        onChange={amount => form.change({amount})}
      />
      {offered.length > 0 ? (
        <View style={stacked.tight}>
          <LabelValueText isRequired text={t('expense.form.type')} />
          <SegmentedChoice
            label={t('expense.form.type')}
            options={offered.map(({id, name}) => ({value: id, label: name}))}
            value={type?.id}
            onChange={id => form.change({expense_type_id: id})}
          />
        </View>
      ) : (
        <TypesMissing />
      )}
      <DateField
        {...useSelectableDays()}
        label={t('expense.form.date')}
        value={expense_date}
        onChange={day => form.change({expense_date: day})}
      />
      <TextField
        isRequired
        label={t('expense.form.description')}
        value={description}
        onChange={text => form.change({description: text})}
      />
      <TextField label={t('Notes')} lines={2} value={notes} onChange={text => form.change({notes: text})} />
    </FormSheet>
  )
}

/** The way to the first type, without which there is no expense. Hidden while the types are on their way. */
function TypesMissing() {
  const {t} = useTexts()
  const {status, error, reload} = useLoads(useHolder(ExpensesBloc), 'types')
  // The form waits below that page, with all its fields.
  const open = async () => {
    await service(Router).push('/supervisor/expense-types')
    void reload()
  }
  if (status === 'failure') return <ErrorNotice error={error} onRetry={reload} />
  if (status === 'loading') return <Spinner size={32} />
  return (
    <View style={stacked.small}>
      <Text tone="muted">{t('expense.form.noTypes')}</Text>
      <Button look="tinted" label={t('expense.types.add')} onPress={open} />
    </View>
  )
}
