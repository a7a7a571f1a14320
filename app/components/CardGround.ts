import {createContext} from 'react'

/** What cards and tiles stand on: 0 is a page, 1 what has a card's own colour: another card, or a sheet. */
export const CardGround = createContext(0)
