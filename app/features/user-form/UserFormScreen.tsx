import {type ReactNode, useEffect, useState} from 'react'
import {FormScreen} from '#/components/FormScreen'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {tellInputIsBack} from '#/components/tellInputIsBack'
import {type CheckedAs, checkUserForm} from '#/features/user-form/checkUserForm'
import {PersonCard} from '#/features/user-form/PersonCard'
import {type UserFormState, withEntered} from '#/features/user-form/UserFormState'
import {placeOfNew, unsentPeople} from '#/features/user-form/unsentPeople'
import {type FormErrors, UserFormProvider, type UserFormValue} from '#/features/user-form/useUserForm'
import {AlreadyStaffException, AppException} from '#/session/AppException'
import {useLeavePage} from '#/session/useLeavePage'
import {userFacingErrorText} from '#/session/userFacingErrorText'
import {equalValues} from '#/state/equalValues'
import {useOwnHolder} from '#/state/useHolder'

interface UserFormScreenProps {
  title: (form: UserFormState) => string
  /** What is known already; the user's input stands over it, also when it is loaded again. */
  opened: UserFormState
  checkedAs: CheckedAs
  /** Whoever is saved, so that a second tap does not do it again. */
  savedId: string | undefined
  save: (form: UserFormState) => Promise<unknown>
  /** Between the bar and who it is. */
  header?: ReactNode
  /** What this kind of person needs beside a name. */
  children: ReactNode
}

/** The one form for everybody of the school. */
export function UserFormScreen({
  title,
  opened,
  checkedAs,
  savedId,
  save,
  header,
  children,
}: UserFormScreenProps) {
  const leave = useLeavePage()
  const unsent = useOwnHolder(() => unsentPeople.open(savedId ?? placeOfNew(opened.userType)))
  const [entered, setEntered] = useState(unsent.found ?? {})
  const [errors, setErrors] = useState<FormErrors>({})
  const [isUploading, setIsUploading] = useState(false)
  useEffect(() => {
    if (unsent.found) tellInputIsBack(unsent)
  }, [])
  useEffect(() => unsent.keep(() => (Object.keys(entered).length > 0 ? entered : undefined)), [entered])
  const form = withEntered(opened, entered)
  const value: UserFormValue = {
    form,
    errors,
    isNew: checkedAs.isNew,
    change: change =>
      setEntered(before =>
        withEntered(before, typeof change === 'function' ? change(withEntered(opened, before)) : change),
      ),
  }
  const checkAndSave = async () => {
    const problem = checkUserForm(form, checkedAs)
    setErrors(problem ? {[problem.field]: problem.text} : {})
    if (problem) return showAppSnackbar(problem.text, 'warning')
    try {
      await unsent.send(() => save(form))
    } catch (error) {
      setErrors(errorsAtFields(error))
      throw error
    }
    leave()
  }
  return (
    <FormScreen
      title={title(form)}
      flight={['user-save', savedId]}
      keepsInput
      onSave={checkAndSave}
      hasChanges={!equalValues({...form, userType: undefined}, {...opened, userType: undefined})}
      isReady={!isUploading}
    >
      <UserFormProvider value={value}>
        {header}
        <PersonCard onUploadingChanged={setIsUploading} />
        {children}
      </UserFormProvider>
    </FormScreen>
  )
}

function errorsAtFields(error: unknown): FormErrors {
  if (error instanceof AlreadyStaffException) return {phone: userFacingErrorText(error)}
  return error instanceof AppException ? error.fieldErrors : {}
}
