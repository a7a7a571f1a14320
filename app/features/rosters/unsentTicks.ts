import {Unsent} from '#/session/Unsent'

export type Ticks = readonly (readonly [studentId: string, isTicked: boolean])[]

/** By the roster's id. */
export const unsentTicks = new Unsent<string, Ticks>('roster')
