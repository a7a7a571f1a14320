import {TextField, type TextFieldProps} from '#/components/TextField'
import type {UserFormState} from '#/features/user-form/UserFormState'
import {useFieldError, useUserForm} from '#/features/user-form/useUserForm'

/** The names of the form's text fields. */
export type TextName = {
  [Name in keyof UserFormState]: UserFormState[Name] extends string ? Name : never
}[keyof UserFormState]

interface UserFormTextFieldProps extends Omit<TextFieldProps, 'value' | 'onChange' | 'error' | 'ref'> {
  name: TextName
}

/** A text field of the form with its error. Enter goes to the next field: much may still be missing. */
export function UserFormTextField({name, ...field}: UserFormTextFieldProps) {
  const {form, change} = useUserForm()
  return (
    <TextField
      {...(!field.lines && {enterKeyHint: 'next'})}
      {...field}
      {...useFieldError(name)}
      value={form[name]}
      onChange={text => change({[name]: text})}
    />
  )
}
