import {createContext, type Ref, useContext, useEffect, useRef} from 'react'
import type {TextInput} from 'react-native'
import type {Form} from '#/components/useForm'
import {enrollParentOf} from '#/features/user-form/parentDrafts'
import type {UserFormState} from '#/features/user-form/UserFormState'

/** What the rules or the server find wrong, by the names of the fields. */
export type FormErrors = {readonly [field: string]: string}

interface UserFormValue {
  readonly form: UserFormState
  readonly change: Form<UserFormState>['change']
  readonly errors: FormErrors
  /** What stood in the form when they were found. */
  readonly checkedForm: UserFormState
  /** The photo that the school has of the person. */
  readonly storedPhotoId: string | undefined
  /** Somebody is being added, not changed. */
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

/** What is entered at a field, which is called as the server calls it. */
function valueAt(form: UserFormState, field: string): unknown {
  const [, index, name = field] = field.split('.')
  const parent = form.parentDrafts[Number(index)]
  const entered: {readonly [name: string]: unknown} = parent ? {...enrollParentOf(form, parent)} : {...form}
  return entered[name]
}

/** What is wrong at a field, until that is changed. The first of all that are wrong gets the cursor. */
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

/** The errors, when one of them stands at these fields: a section that holds them opens then. */
export function useErrorsAt(...fields: readonly string[]): FormErrors | undefined {
  const {errors} = useUserForm()
  const isHere = Object.keys(errors).some(name =>
    fields.some(field => name === field || name.startsWith(`${field}.`)),
  )
  return isHere ? errors : undefined
}
