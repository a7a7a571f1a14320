import {createContext} from 'react'

/** Which page of the stack a view is on. */
export const PageKey = createContext<number | undefined>(undefined)
