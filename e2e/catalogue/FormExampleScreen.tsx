import {changedFields} from '#/components/changedFields'
import {DateField} from '#/components/DateField'
import {FormScreen} from '#/components/FormScreen'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {NumberField} from '#/components/NumberField'
import {SectionHeader} from '#/components/SectionHeader'
import {TextField} from '#/components/TextField'
import {useForm} from '#/components/useForm'

/** The record when the page was opened. */
const saved = {name: 'ليلى الأحمد', note: null, fee: 1500.5, brothers: 2, since: '2019-09-01'}

/** How a page that is a form is built: it sends `changes`, and nothing else. */
export function FormExampleScreen() {
  const form = useForm(['student-save', 'example'], {
    name: saved.name,
    note: saved.note ?? '',
    fee: String(saved.fee),
    brothers: String(saved.brothers),
    since: saved.since,
  })
  const {name, note, fee, brothers, since} = form.fields
  async function save() {
    if (!name.trim()) return showFieldRequiredWarning('الاسم')
    const changes = changedFields(saved, {
      ...{name, note, since},
      fee: parseDecimalInput(fee) ?? null,
      brothers: parseDecimalInput(brothers) ?? null,
    })
    showAppSnackbar(JSON.stringify(changes ?? {}))
  }
  return (
    <FormScreen form={form} title="طالب" onSave={save} hasCancel>
      <SectionHeader title="الطالب">
        <TextField label="الاسم" isRequired value={name} onChange={name => form.change({name})} />
        <TextField label="ملاحظة" lines={3} value={note} onChange={note => form.change({note})} />
      </SectionHeader>
      <SectionHeader title="القسط">
        <NumberField hasFraction label="المبلغ" value={fee} onChange={fee => form.change({fee})} />
        <NumberField label="عدد الإخوة" value={brothers} onChange={brothers => form.change({brothers})} />
        <DateField
          label="منذ"
          value={since}
          onChange={since => form.change({since})}
          from="2020-01-01"
          to="2030-12-31"
        />
      </SectionHeader>
    </FormScreen>
  )
}
