import {FormSheet} from '#/components/FormSheet'
import {openSheet} from '#/components/floating/openSheet'
import {showAppSnackbar, showFieldWarning} from '#/components/floating/snackbar'
import {useFeedback} from '#/components/floating/useFeedback'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {NumberField} from '#/components/NumberField'
import {Spinner} from '#/components/Spinner'
import {Text} from '#/components/Text'
import {useForm} from '#/components/useForm'
import {bellRingingIcon} from '#/icons/bellRingingIcon'
import {TuitionRepository} from '#/school/finance/TuitionRepository'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {LoadingHolder} from '#/state/LoadingHolder'
import {type PageScope, useHolderState, useLoad, useOwnHolder} from '#/state/useHolder'
import {useLoads} from '#/state/useLoads'

class ReminderFrequencyCubit extends LoadingHolder<{readonly days: number | undefined}> {
  constructor(private readonly repository = service(TuitionRepository)) {
    super({days: undefined})
  }

  loadDays() {
    return this.load('days', () => this.repository.getReminderFrequency())
  }

  setDays(days: number) {
    return this.change(() => this.repository.setReminderFrequency(days))
  }
}

/** Sets how often families are reminded of overdue fees. */
export const openOverdueReminderSheet = (page: PageScope) =>
  openSheet(page, close => <OverdueReminderSheet onClose={close} />)

function OverdueReminderSheet({onClose}: {onClose: () => void}) {
  const {t} = useTexts()
  const reminders = useOwnHolder(() => new ReminderFrequencyCubit())
  const {days} = useHolderState(reminders)
  const {status} = useLoads(reminders, 'days')
  useFeedback(reminders)
  useLoad(() => reminders.loadDays())
  const form = useForm(['reminder-frequency', 'school'], {days: String(days ?? '')})
  const text = form.fields.days
  const save = async () => {
    const number = Math.round(parseDecimalInput(text) ?? Number.NaN)
    if (!(number >= 0 && number <= 365)) {
      return showFieldWarning(t('Number of days'), t('Enter a number of days between 0 and 365'))
    }
    await reminders.setDays(number)
    showAppSnackbar(t('Operation completed'), 'success')
    onClose()
  }
  return (
    <FormSheet
      form={form}
      title={t('Overdue tuition reminders')}
      isReady={status !== 'loading'}
      onSave={save}
      onCancel={onClose}
    >
      <Text tone="muted">{t('How often (in days) should overdue tuition reminders be sent? 0 = off')}</Text>
      {status === 'loading' ? (
        <Spinner size={32} />
      ) : (
        <NumberField
          hasFraction
          icon={bellRingingIcon}
          label={t('Number of days')}
          value={text}
          onChange={days => form.change({days})}
        />
      )}
    </FormSheet>
  )
}
