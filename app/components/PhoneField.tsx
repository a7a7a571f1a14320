import {TextField, type TextFieldProps} from '#/components/TextField'
import {phoneIcon} from '#/icons/phoneIcon'
import {typedPhoneNumber} from '#/session/phone'

type PhoneFieldProps = Omit<TextFieldProps, 'inputMode' | 'autoComplete' | 'hint' | 'icon'>

/** A Syrian mobile number, typed in any digits. */
export function PhoneField({onChange, ...field}: PhoneFieldProps) {
  return (
    <TextField
      {...field}
      onChange={text => onChange(typedPhoneNumber(text))}
      hint="09XXXXXXXX"
      icon={phoneIcon}
      inputMode="numeric"
      autoComplete="tel-national"
      enterKeyHint="done"
    />
  )
}
