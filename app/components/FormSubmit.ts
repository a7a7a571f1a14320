import {createContext} from 'react'

/** Saves the form around a field when Enter is pressed there. */
export const FormSubmit = createContext<(() => void) | undefined>(undefined)

/** What keeps a form from being saved: each function leads to a field whose text cannot be read. */
export const FormObstacles = createContext<Set<() => void> | undefined>(undefined)
