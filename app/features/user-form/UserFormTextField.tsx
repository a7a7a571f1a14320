import {TextField, type TextFieldProps} from '#/components/TextField'
import type {UserFormState} from '#/features/user-form/UserFormState'
import {useFieldError, useUserForm} from '#/features/user-form/useUserForm'

/** The parts of the form that are texts. */
export type TextName = {
  [Name in keyof UserFormState]: UserFormState[Name] extends string ? Name : never
}[keyof UserFormState]

interface UserFormTextFieldProps extends Omit<TextFieldProps, 'value' | 'onChange' | 'error' | 'ref'> {
  name: TextName
}

/** A text of the form, with what is wrong with it. Enter goes on: much may still be missing. */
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
