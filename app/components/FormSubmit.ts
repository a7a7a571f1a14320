import {createContext, useContext, useEffect} from 'react'
import type {FormEntries} from '#/components/FormEntries'

/** What Enter does in the fields of a form. */
export const FormSubmit = createContext<(() => void) | undefined>(undefined)

/** Tells the form around a field that its user has typed something. */
export const FormEdited = createContext<(() => void) | undefined>(undefined)

/** What stands in a form's way to be saved: each leads its user to a field whose text cannot be read. */
export const FormObstacles = createContext<Set<() => void> | undefined>(undefined)

/** What the form around a field keeps of it. */
export const FormKept = createContext<FormEntries | undefined>(undefined)

/**
 * Lets the form around a field keep what its user enters there, and `enter` it anew when it had not been saved. Call
 * the answer before each change that the user makes.
 */
export function useKeptField<Value>(
  /** It is found by its name; without one it is not kept. */
  name: string | undefined,
  value: Value,
  enter: (value: NonNullable<Value>) => void,
  /** Says by itself whether its user has changed it, where that can be done in many ways. */
  isChanged = false,
): () => void {
  const form = useContext(FormKept)
  const entries = name ? form : undefined
  useEffect(() => entries?.show(name!, {value, enter}, isChanged))
  useEffect(() => () => entries?.hide(name!), [entries, name])
  return () => entries?.note(name!)
}
