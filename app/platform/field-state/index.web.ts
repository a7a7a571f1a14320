import {useId} from 'react'
import type {FieldState} from '#/platform/field-state/FieldState'

export function useFieldState(hasProblem: boolean, isRequired: boolean): FieldState {
  const [mark, problem] = [useId(), useId()]
  const ids = (...known: readonly (string | false)[]) => known.filter(Boolean).join(' ') || undefined
  const typed = {
    // Said also of one that is right: the browser calls a phone number no e-mail address, where either will do.
    'aria-invalid': hasProblem,
    'aria-required': isRequired,
    'aria-describedby': ids(hasProblem && problem),
  }
  // A button may be neither of the two: it is described by what stands there.
  const chosen = {'aria-describedby': ids(isRequired && mark, hasProblem && problem)}
  return {
    typed: typed as object,
    chosen: chosen as object,
    mark: {nativeID: mark},
    problem: {nativeID: problem},
  }
}
