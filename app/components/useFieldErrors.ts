import {useState} from 'react'
import {keepFromTelling} from '#/components/floating/tellFailure'
import {AppException} from '#/session/AppException'

/** What is wrong, by the names of the fields at which it is shown. */
export type FieldErrors<Field extends string = string> = {readonly [Name in Field]?: string | undefined}

/**
 * A small form's errors, and its way to save: `problems` is what it finds itself, and keeps it from being sent.
 * What the server refuses then stands at the fields too; a refusal of none that is `shown` is told like any failure.
 */
export function useFieldErrors<Field extends string>(...shown: readonly Field[]) {
  const [errors, setErrors] = useState<FieldErrors<Field>>({})
  /** Answers whether all is saved. */
  async function submit(problems: FieldErrors<Field>, save: () => Promise<unknown>): Promise<boolean> {
    setErrors(problems)
    if (Object.values(problems).some(Boolean)) return false
    try {
      await save()
      return true
    } catch (error) {
      if (error instanceof AppException) {
        setErrors(error.fieldErrors as FieldErrors<Field>)
        if (shown.some(field => error.fieldErrors[field])) keepFromTelling(error)
      }
      throw error
    }
  }
  return {errors, submit}
}
