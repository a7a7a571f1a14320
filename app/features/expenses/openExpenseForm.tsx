import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {changedFields} from '#/components/changedFields'
import {DateField} from '#/components/DateField'
import {ErrorNotice} from '#/components/ErrorNotice'
import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {isolatedText} from '#/components/format/isolatedText'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {useToday} from '#/components/format/useNow'
import {LabelValueText} from '#/components/LabelValueText'
import {NumberField} from '#/components/NumberField'
import {SegmentedChoice} from '#/components/SegmentedChoice'
import {Spinner} from '#/components/Spinner'
import {Text} from '#/components/Text'
import {TextField} from '#/components/TextField'
import {useSelectableDays} from '#/components/useSelectableDays'
import {ExpensesBloc} from '#/features/expenses/ExpensesBloc'
import type {ExpenseInfo} from '#/features/expenses/records'
import {askToDeleteSurplus} from '#/school/finance/askToDeleteSurplus'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {type PageScope, useHolder, useHolderState, usePage} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

/** Records what the school has spent, or corrects it. */
export const openExpenseForm = (page: PageScope, expense?: ExpenseInfo) =>
  openSheet(page, close => <ExpenseFormSheet expense={expense} onClose={close} />)

function ExpenseFormSheet({expense, onClose}: {expense: ExpenseInfo | undefined; onClose: () => void}) {
  const {t} = useTexts()
  const page = usePage()
  const expenses = useHolder(ExpensesBloc)
  const {types} = useHolderState(expenses)
  const today = useToday()
  const [amount, setAmount] = useState(expense?.amount.toFixed(2) ?? '')
  const [chosenTypeId, setTypeId] = useState(expense?.expense_type_id)
  const [expense_date, setDate] = useState(expense?.expense_date.slice(0, 10) ?? today)
  const [description, setDescription] = useState(expense?.description ?? '')
  const [notes, setNotes] = useState(expense?.notes ?? '')
  const offered = types.filter(({id, is_active}) => is_active || id === expense?.expense_type_id)
  // Where there is but one, nobody has to say so.
  const typeId = chosenTypeId ?? (offered.length === 1 ? offered[0]!.id : undefined)

  const save = async () => {
    const sum = parseDecimalInput(amount)
    if (sum === undefined || sum <= 0) return showAppSnackbar(t('Enter a valid amount'), 'warning')
    if (!typeId) return showAppSnackbar(t('expense.form.typeRequired'), 'warning')
    if (!description.trim()) return showFieldRequiredWarning(t('expense.form.description'))
    const fields = {amount: sum, expense_type_id: typeId, expense_date, description: description.trim()}
    if (expense) {
      const {notes: newNotes, ...changes} = changedFields(expense, {...fields, notes}) ?? {}
      const ofNotes = newNotes === '' ? {clear_notes: true} : {notes: newNotes}
      await expenses.updateExpense({id: expense.id, ...changes, ...ofNotes})
    } else {
      const surplus = await expenses.createExpense({...fields, ...(notes.trim() && {notes: notes.trim()})})
      await askToDeleteSurplus(page, fields.description, surplus, ({id}) => expenses.deleteExpense(id))
    }
    // Whoever looks for it in vain would record it again.
    const date = isolatedText(expense_date)
    const told = expenses.shows(fields) ? t('expense.form.saved') : t('expense.form.savedUnseen', {date})
    showAppSnackbar(told, 'success')
    onClose()
  }
  return (
    <FormSheet
      title={t(expense ? 'expense.form.edit' : 'expense.form.add')}
      saveLabel={t(expense ? 'Save' : 'expense.form.add')}
      flight={['expense-save', expense?.id]}
      onSave={save}
      onCancel={onClose}
    >
      <NumberField
        hasFraction
        isRequired
        autoFocus={!expense}
        enterKeyHint="next"
        label={`${t('Amount')} (${t('currency.symbol')})`}
        value={amount}
        onChange={setAmount}
      />
      {offered.length > 0 ? (
        <View style={{gap: 6}}>
          <LabelValueText isRequired text={t('expense.form.type')} />
          <SegmentedChoice
            label={t('expense.form.type')}
            options={offered.map(({id, name}) => ({value: id, label: name}))}
            value={typeId}
            onChange={id => setTypeId(id)}
          />
        </View>
      ) : (
        <TypesMissing onLeave={onClose} />
      )}
      <DateField
        {...useSelectableDays()}
        label={t('expense.form.date')}
        value={expense_date}
        onChange={setDate}
      />
      <TextField
        isRequired
        label={t('expense.form.description')}
        value={description}
        onChange={setDescription}
      />
      <TextField label={t('Notes')} lines={2} value={notes} onChange={setNotes} />
    </FormSheet>
  )
}

/** Without a type there is no expense: the way to the first one, where they are not just on their way. */
function TypesMissing({onLeave}: {onLeave: () => void}) {
  const {t} = useTexts()
  const {status, error, reload} = useLoads(useHolder(ExpensesBloc), 'types')
  const open = () => {
    onLeave()
    void service(Router).push('/supervisor/expense-types')
  }
  if (status === 'failure') return <ErrorNotice error={error} onRetry={reload} />
  if (status === 'loading') return <Spinner size={32} />
  return (
    <View style={{gap: 8}}>
      <Text tone="muted">{t('expense.form.noTypes')}</Text>
      <Button look="tinted" label={t('expense.types.add')} onPress={open} />
    </View>
  )
}
