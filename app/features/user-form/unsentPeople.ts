import type {UserFormState} from '#/features/user-form/UserFormState'
import {Unsent} from '#/session/Unsent'
import {memory} from '#/session/unsentShelf'

/** By whose form it is. Passwords and what a family tells the school are not written down on the device. */
export const unsentPeople = new Unsent<string, Partial<UserFormState>>('person', 30, memory)
