import type {ReactNode} from 'react'

/** An e-mail address in a line too short for it: broken behind its sign, as phones do by themselves. */
export const breakingAtSign = (text: string): ReactNode => text
