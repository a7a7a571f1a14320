import {createContext} from 'react'

/** What Enter does in the fields of a form. */
export const FormSubmit = createContext<(() => void) | undefined>(undefined)
