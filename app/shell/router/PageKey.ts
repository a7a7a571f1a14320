import {createContext} from 'react'

/** Which page of the stack a view is on, or a sheet above it. */
export const PageKey = createContext<number | undefined>(undefined)
