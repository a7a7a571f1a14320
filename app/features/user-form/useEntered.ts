import {type Dispatch, type SetStateAction, useEffect, useRef, useState} from 'react'
import {showAppSnackbar} from '#/components/floating/snackbar'
import type {UserFormState} from '#/features/user-form/UserFormState'
import {onSessionEnd} from '#/session/onSessionEnd'
import {SessionCubit} from '#/session/SessionCubit'
import {service} from '#/shell/service'
import {translate} from '#/shell/texts/translate'

type Entered = Partial<UserFormState>

/** What a form held that went without being saved, until its user opens it again. */
let left: {readonly form: string; readonly entered: Entered} | undefined

interface EnteredValue {
  readonly entered: Entered
  readonly setEntered: Dispatch<SetStateAction<Entered>>
  /** For a form whose page has gone by the time it is known that it could not be saved. */
  readonly keepEntered: () => void
}

/** The user's input in a form. It outlives a session that ends before it is saved. */
export function useEntered(formId: string): EnteredValue {
  const [form] = useState(() => `${service(SessionCubit).state.user?.id} ${formId}`)
  const [entered, setEntered] = useState<Entered>(() => (left?.form === form ? left.entered : {}))
  const latest = useRef(entered)
  const keepEntered = () => {
    if (Object.keys(latest.current).length > 0) left = {form, entered: latest.current}
  }
  useEffect(() => {
    latest.current = entered
  }, [entered])
  useEffect(() => {
    if (left?.form === form) {
      left = undefined
      showAppSnackbar(translate('form.inputIsBack'), 'info')
    }
    return onSessionEnd(keepEntered)
  }, [])
  return {entered, setEntered, keepEntered}
}
