import type {UserFormState} from '#/features/user-form/UserFormState'
import {Unsent} from '#/session/Unsent'
import {sealed} from '#/session/unsentShelf'

/** By the person's id, or by what somebody new is to be. */
export const unsentPeople = new Unsent<string, Partial<UserFormState>>('person', 30, sealed)

const newPlace = 'new '
export const placeOfNew = (userType: string | undefined): string => `${newPlace}${userType}`

/** What whoever was entered last is to be: a reload forgets it. */
export const lastNewType = (): string | undefined =>
  unsentPeople
    .list()
    .find(({place}) => place.startsWith(newPlace))
    ?.place.slice(newPlace.length)
