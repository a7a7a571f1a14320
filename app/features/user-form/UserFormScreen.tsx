import {type ReactNode, useContext, useState} from 'react'
import {FormScreen} from '#/components/FormScreen'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {Resuming} from '#/components/Resuming'
import type {Form} from '#/components/useForm'
import {type CheckedAs, checkUserForm} from '#/features/user-form/checkUserForm'
import {PersonCard} from '#/features/user-form/PersonCard'
import {StudentFormCubit} from '#/features/user-form/StudentFormCubit'
import type {UserFormState} from '#/features/user-form/UserFormState'
import {type FormErrors, UserFormProvider} from '#/features/user-form/useUserForm'
import {AlreadyStaffException, ApiException, AppException} from '#/session/AppException'
import {useLeavePage} from '#/session/useLeavePage'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import {useHolder} from '#/state/useHolder'

interface UserFormScreenProps {
  form: Form<UserFormState>
  title: string
  storedPhotoId?: string | undefined
  checkedAs: CheckedAs
  /** Asks before saving; nothing is saved when it answers false. */
  askFirst?: (() => Promise<boolean>) | undefined
  save: () => Promise<unknown>
  /** False while something is missing without which nothing can be saved. */
  isReady?: boolean
  /** Between the bar and the person's card. */
  header?: ReactNode
  /** The sections for this kind of person, below the names. */
  children: ReactNode
}

/** The form for all people of the school. */
export function UserFormScreen({
  form,
  title,
  storedPhotoId,
  checkedAs,
  askFirst,
  save,
  isReady = true,
  header,
  children,
}: UserFormScreenProps) {
  const leave = useLeavePage()
  const choices = useHolder(StudentFormCubit)
  const [found, setFound] = useState<{errors: FormErrors; checkedForm: UserFormState}>({
    errors: {},
    checkedForm: form.fields,
  })
  const setErrors = (errors: FormErrors) => setFound({errors, checkedForm: form.fields})
  const [isUploading, setIsUploading] = useState(false)
  const {resumedKey} = useContext(Resuming)
  // A photo that was chosen when the phone ended the program belongs to the person who waits in a row above.
  const [takesLostPhoto] = useState(() => {
    const {beginnings} = form
    return !beginnings || !!resumedKey || beginnings.unsent.waiting(beginnings.place).length === 0
  })
  const checkAndSave = async () => {
    const problem = checkUserForm(form.fields, {...checkedAs, changes: form.changes})
    setErrors(problem ? {[problem.field]: problem.text} : {})
    if (problem) return showAppSnackbar(problem.text, 'warning', undefined, problem.field !== 'userType')
    if (askFirst && !(await askFirst())) return
    try {
      await save()
    } catch (error) {
      setErrors(errorsAtFields(error))
      // A colleague may have deleted a field, fee or class that the form offers.
      if (error instanceof ApiException && error.isNotFound) {
        void choices.reload('customFields')
        void choices.reload('feeTypes')
      }
      throw error
    }
    leave()
  }
  // Somebody who has only looked at another kind of person has entered nothing.
  const hasChanges = Object.keys(form.changes ?? {}).some(name => name !== 'userType')
  return (
    <FormScreen
      form={{...form, hasChanges}}
      title={title}
      onSave={checkAndSave}
      isReady={isReady && !isUploading}
    >
      <UserFormProvider
        value={{form: form.fields, change: form.change, ...found, storedPhotoId, isNew: checkedAs.isNew}}
      >
        {header}
        <PersonCard takesLostPhoto={takesLostPhoto} onUploadingChanged={setIsUploading} />
        {children}
      </UserFormProvider>
    </FormScreen>
  )
}

function errorsAtFields(error: unknown): FormErrors {
  if (error instanceof AlreadyStaffException) return {phone: userFacingErrorText(error)}
  return error instanceof AppException ? error.fieldErrors : {}
}
