import {useState} from 'react'
import {keepFromTelling} from '#/components/floating/tellFailure'
import {AppException} from '#/session/AppException'

/** The problems of a form, by the names of the fields at which they are shown. */
export type FieldErrors<Field extends string = string> = {readonly [Name in Field]?: string | undefined}

/**
 * A small form's errors, and its way to save: `problems` are those that the form finds itself, and keep it from being
 * sent. The server's refusals then stand at the fields too; one that concerns none of `fields` is told like any
 * failure. An error stands until its field is changed.
 */
export function useFieldErrors<Field extends string>(fields: {readonly [Name in Field]: unknown}) {
  const names = Object.keys(fields) as Field[]
  const [found, setFound] = useState<{errors: FieldErrors<Field>; fields: typeof fields}>({
    errors: {},
    fields,
  })
  const setErrors = (errors: FieldErrors<Field>) => setFound({errors, fields})
  const isAsFound = (name: string) => fields[name as Field] === found.fields[name as Field]
  const errors = Object.fromEntries(
    Object.entries(found.errors).filter(([name]) => isAsFound(name)),
  ) as FieldErrors<Field>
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
        if (names.some(name => error.fieldErrors[name])) keepFromTelling(error)
      }
      throw error
    }
  }
  return {errors, submit}
}
