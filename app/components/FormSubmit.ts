import {createContext} from 'react'

/** What Enter does in the fields of a form. */
export const FormSubmit = createContext<(() => void) | undefined>(undefined)

/** What stands in a form's way to be saved: each leads its user to a field whose text cannot be read. */
export const FormObstacles = createContext<Set<() => void> | undefined>(undefined)
