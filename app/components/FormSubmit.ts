import {createContext} from 'react'

/** What Enter does in the fields of a form. */
export const FormSubmit = createContext<(() => void) | undefined>(undefined)

/** Tells the form around a field that its user has typed something, and what is wrong when it was refused. */
export const FormEdited = createContext<((field: string, refusal?: string) => void) | undefined>(undefined)
