import {View} from 'react-native'
import {DateField} from '#/components/DateField'
import {formatHourMinute, schoolToday} from '#/components/format/dates'
import {formatMinutesOfDay} from '#/components/format/formatMinutesOfDay'
import {parseMinutesOfDay} from '#/components/format/parseMinutesOfDay'
import {SelectionField} from '#/components/SelectionField'
import {showAppTimePicker} from '#/components/showAppTimePicker'
import {TextField} from '#/components/TextField'
import {dayAndTimeIn} from '#/features/custom-fields/customFieldDisplayValue'
import {customFieldLook} from '#/features/custom-fields/customFieldTypes'
import type {CustomFieldDefinition} from '#/features/custom-fields/StudentCustomFieldsCubit'
import {clockIcon} from '#/icons/clockIcon'
import {onSchoolClock} from '#/session/schoolClock'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked} from '#/shell/theme/layouts'
import {usePage} from '#/state/useHolder'

interface CustomFieldInputsProps {
  fields: readonly CustomFieldDefinition[]
  /** By the fields' ids; an empty text stands for no value. */
  values: {readonly [fieldId: string]: string}
  onChange: (fieldId: string, value: string) => void
}

/** The inputs for the school's own fields. */
export function CustomFieldInputs({fields, values, onChange}: CustomFieldInputsProps) {
  return fields.map(field => (
    <CustomFieldInput
      key={field.id}
      field={field}
      value={values[field.id] ?? ''}
      onChange={value => onChange(field.id, value)}
    />
  ))
}

interface InputProps {
  field: CustomFieldDefinition
  value: string
  onChange: (value: string) => void
}

function CustomFieldInput({field, value, onChange}: InputProps) {
  const {name, field_type} = field
  const icon = customFieldLook(field_type).icon
  const input = {label: name, value, onChange}
  if (field_type === 'DATE') return <DayInput {...input} onClear={() => onChange('')} />
  if (field_type === 'TIME') return <TimeInput {...input} onClear={() => onChange('')} />
  if (field_type === 'DATETIME') return <DayAndTimeInput {...input} />
  if (field_type === 'LONG_TEXT') return <TextField {...input} icon={icon} lines={3} maxLength={2000} />
  return <TextField {...input} icon={icon} maxLength={200} enterKeyHint="next" />
}

interface PickedProps {
  label: string
  value: string
  onChange: (value: string) => void
  onClear?: (() => void) | undefined
}

function DayInput(input: PickedProps) {
  const {t} = useTexts()
  return <DateField {...input} hint={t('customFields.pickDate')} from="1990-01-01" to="2100-01-01" />
}

function TimeInput({value, onChange, ...input}: PickedProps) {
  const {t} = useTexts()
  const page = usePage()
  const pick = async () => {
    const minutes = await showAppTimePicker(
      page,
      parseMinutesOfDay(value) ?? parseMinutesOfDay(formatHourMinute(onSchoolClock()))!,
    )
    if (minutes !== undefined) onChange(formatMinutesOfDay(minutes))
  }
  return (
    <SelectionField
      {...input}
      icon={clockIcon}
      hint={t('customFields.pickTime')}
      value={value}
      onPress={pick}
    />
  )
}

/** A day without a time is at midnight; a time without a day is today's. */
function DayAndTimeInput({label, value, onChange}: PickedProps) {
  const {t} = useTexts()
  const {day, time} = dayAndTimeIn(value)
  const change = (newDay: string, newTime: string) =>
    onChange(`${newDay || schoolToday()}T${newTime || '00:00'}`)
  return (
    <View style={stacked.small}>
      <DayInput
        label={label}
        value={day}
        // An emptied day may be entered anew, and is not today.
        onChange={chosen => (chosen ? change(chosen, time) : onChange(''))}
        onClear={() => onChange('')}
      />
      <TimeInput
        label={`${label} — ${t('Time')}`}
        value={time}
        onChange={chosen => change(day, chosen)}
        onClear={day ? () => change(day, '') : undefined}
      />
    </View>
  )
}
