import {TextField, type TextFieldProps} from '#/components/TextField'
import {phoneIcon} from '#/icons/phoneIcon'
import {editedPhoneNumber} from '#/session/phone'

type PhoneFieldProps = Omit<TextFieldProps, 'edit' | 'inputMode' | 'autoComplete' | 'hint' | 'icon'>

/** A Syrian mobile number, typed in any digits. */
export function PhoneField(field: PhoneFieldProps) {
  return (
    <TextField
      enterKeyHint="done"
      {...field}
      edit={editedPhoneNumber}
      hint="09XXXXXXXX"
      icon={phoneIcon}
      inputMode="numeric"
      autoComplete="tel-national"
    />
  )
}
