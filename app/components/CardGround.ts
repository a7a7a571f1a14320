import {createContext} from 'react'

/** The ground of cards and tiles: 0 is a page, 1 another card or a sheet, which have a card's own colour. */
export const CardGround = createContext(0)
