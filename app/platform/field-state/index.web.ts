import {useId} from 'react'
import type {FieldState} from '#/platform/field-state/FieldState'

export function useFieldState(hasProblem: boolean, isRequired: boolean): FieldState {
  const [mark, problem] = [useId(), useId()]
  const ids = (...known: readonly (string | false)[]) => known.filter(Boolean).join(' ') || undefined
  const typed = {
    // Also set without a problem: the browser calls a phone number a wrong e-mail address, where either will do.
    'aria-invalid': hasProblem,
    'aria-required': isRequired,
    'aria-describedby': ids(hasProblem && problem),
  }
  // A button cannot be marked as required or wrong: these texts describe it.
  const chosen = {'aria-describedby': ids(isRequired && mark, hasProblem && problem)}
  return {
    typed: typed as object,
    chosen: chosen as object,
    mark: {nativeID: mark},
    problem: {nativeID: problem},
  }
}
