import {createContext, type Ref, useContext, useEffect, useRef} from 'react'
import type {TextInput} from 'react-native'
import type {Form} from '#/components/useForm'
import {enrollParentOf} from '#/features/user-form/parentDrafts'
import type {UserFormState} from '#/features/user-form/UserFormState'

/** The errors of the rules or the server, by the names of the fields. */
export type FormErrors = {readonly [field: string]: string}

interface UserFormValue {
  readonly form: UserFormState
  readonly change: Form<UserFormState>['change']
  readonly errors: FormErrors
  /** The form's state when the errors were found. */
  readonly checkedForm: UserFormState
  /** The photo that the school has of the person. */
  readonly storedPhotoId: string | undefined
  /** Whether the person is being added, not changed. */
  readonly isNew: boolean
}

const Context = createContext<UserFormValue | undefined>(undefined)

export const UserFormProvider = Context

/** The form around this view. */
export function useUserForm(): UserFormValue {
  const value = useContext(Context)
  if (!value) throw new Error('No form around this view')
  return value
}

/** The value of a field, which has the server's name. */
function valueAt(form: UserFormState, field: string): unknown {
  const [, index, name = field] = field.split('.')
  const parent = form.parentDrafts[Number(index)]
  const entered: {readonly [name: string]: unknown} = parent ? {...enrollParentOf(form, parent)} : {...form}
  return entered[name]
}

/** A field's error, until its value is changed. The first field with an error gets the cursor. */
export function useFieldError(field: string): {error: string | undefined; ref: Ref<TextInput>} {
  const {form, errors, checkedForm} = useUserForm()
  const ref = useRef<TextInput>(null)
  const isFirst = Object.keys(errors)[0] === field
  useEffect(() => {
    if (isFirst) ref.current?.focus()
  }, [errors, isFirst])
  const isChanged = valueAt(form, field) !== valueAt(checkedForm, field)
  return {error: isChanged ? undefined : errors[field], ref}
}

/** The errors, when one of them stands at these fields: the section with them then opens. */
export function useErrorsAt(...fields: readonly string[]): FormErrors | undefined {
  const {errors} = useUserForm()
  const isHere = Object.keys(errors).some(name =>
    fields.some(field => name === field || name.startsWith(`${field}.`)),
  )
  return isHere ? errors : undefined
}
