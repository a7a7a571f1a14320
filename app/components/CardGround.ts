import {createContext} from 'react'

/** What cards stand on: 0 is a page, 1 what has a card's own colour, such as a sheet. */
export const CardGround = createContext(0)
