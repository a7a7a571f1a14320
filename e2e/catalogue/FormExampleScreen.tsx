import {useState} from 'react'
import {changedFields} from '#/components/changedFields'
import {DateField} from '#/components/DateField'
import {FormScreen} from '#/components/FormScreen'
import {showAppSnackbar, showFieldRequiredWarning} from '#/components/floating/snackbar'
import {parseDecimalInput} from '#/components/format/parseDecimalInput'
import {NumberField} from '#/components/NumberField'
import {SectionHeader} from '#/components/SectionHeader'
import {TextField} from '#/components/TextField'

/** As it was when the page was opened. */
const saved = {name: 'ليلى الأحمد', note: null, fee: 1500.5, brothers: 2, since: '2019-09-01'}

/** How a page that is a form is built: it sends `changes`, and nothing else. */
export function FormExampleScreen() {
  const [name, setName] = useState(saved.name)
  const [note, setNote] = useState(saved.note ?? '')
  const [fee, setFee] = useState(String(saved.fee))
  const [brothers, setBrothers] = useState(String(saved.brothers))
  const [since, setSince] = useState(saved.since)
  const changes = changedFields(saved, {
    name,
    note,
    fee: parseDecimalInput(fee) ?? null,
    brothers: parseDecimalInput(brothers) ?? null,
    since,
  })
  async function save() {
    if (!name.trim()) return showFieldRequiredWarning('الاسم')
    showAppSnackbar(JSON.stringify(changes ?? {}))
  }
  return (
    <FormScreen
      title="طالب"
      flight={['student-save', undefined]}
      onSave={save}
      hasChanges={changes !== undefined}
      hasCancel
    >
      <SectionHeader title="الطالب">
        <TextField label="الاسم" isRequired value={name} onChange={setName} />
        <TextField label="ملاحظة" lines={3} value={note} onChange={setNote} />
      </SectionHeader>
      <SectionHeader title="القسط">
        <NumberField hasFraction label="المبلغ" value={fee} onChange={setFee} />
        <NumberField label="عدد الإخوة" value={brothers} onChange={setBrothers} />
        <DateField label="منذ" value={since} onChange={setSince} from="2020-01-01" to="2030-12-31" />
      </SectionHeader>
    </FormScreen>
  )
}
