import {useContext, useEffect, useState} from 'react'
import type {Beginnings} from '#/components/BeginningRows'
import {changedFields} from '#/components/changedFields'
import {Resuming} from '#/components/Resuming'
import {type Adding, type Row, useSaving} from '#/components/useSaving'
import {Unsent} from '#/session/Unsent'
import {sealed} from '#/session/unsentShelf'
import {equalValues} from '#/state/equalValues'
import {usePage} from '#/state/useHolder'

/** Which form it is, and of what: for something new, what that belongs to. */
export type FormPlace = readonly [form: string, id: string | undefined]

interface Options<Fields, Made extends Row> extends Adding<Fields, Made> {
  /**
   * For something new that takes minutes to write: what it is called while it waits to be finished, if there is anything
   * worth that. Other forms keep nothing beyond their page.
   */
  keptAs?: (fields: Fields) => string
}

/** What a form's frame needs of it. */
export interface FormFrame {
  /** Where it finds what was begun earlier. */
  readonly beginnings?: Beginnings | undefined
  readonly hasChanges: boolean
  readonly isSaving: boolean
  /** What keeps it from being saved: see `useFieldProblem`. */
  readonly obstacles: Set<() => void>
  /** Runs `save` once for a double tap, and after an earlier save of the same record that is still under way. */
  readonly save: (save: () => Promise<unknown>) => Promise<void>
  /** Its user leaves without saving. */
  readonly giveUp: () => void
}

/** What stands in a form: what its user has entered, over what was there. */
export interface Form<Fields extends object, Made extends Row = Row> extends FormFrame {
  readonly fields: Fields
  /** Takes what was entered, or what that makes of the fields as they are by then: a sheet may have been open meanwhile. */
  readonly change: (entered: Partial<Fields> | ((fields: Fields) => Partial<Fields>)) => void
  /** The fields that differ from what was there, texts without outer spaces; undefined when none does. */
  readonly changes: Partial<Fields> | undefined
  /** Adds what the form describes, unless its user has just said which of the school's records it is. */
  readonly add: <Answer>(add: () => Promise<Answer>) => Promise<Answer | Made>
  /** Its user has just said that the school has it: what the form would check against the list is no obstacle. */
  readonly isAdded: () => boolean
  /** All is saved and the form stays open: with what it holds, or with what the next one begins with. */
  readonly settle: (next?: Partial<Fields>) => void
}

const unsentForms = new Unsent<FormPlace, object>('new', 7, sealed)

function useInput(place: FormPlace) {
  const page = usePage()
  const {resumedKey} = useContext(Resuming)
  const [unsent] = useState(() => {
    const unsent = unsentForms.begin(place, resumedKey)
    // Effects do not close it where the page fails while it is first drawn.
    page.own(() => unsent.close())
    return unsent
  })
  useEffect(() => () => unsent.close(), [unsent])
  return unsent
}

/** A form is one record. It begins as it is `opened`, whatever was typed there before. */
export function useForm<Fields extends object, Made extends Row = Row>(
  place: FormPlace,
  opened: Fields,
  {keptAs, ...adding}: Options<Fields, Made> = {},
): Form<Fields, Made> {
  const unsent = useInput(place)
  const [entered, setEntered] = useState(() => (unsent.found ?? {}) as Partial<Fields>)
  const [settled, setSettled] = useState<{readonly over: Fields; readonly fields: Partial<Fields>}>()

  // The form shows what was saved until the record has been loaded again.
  const isOvertaken = settled && !equalValues(settled.over, opened)
  // A colleague may put back what was there before.
  if (isOvertaken) setSettled(undefined)
  const there = settled && !isOvertaken ? {...opened, ...settled.fields} : opened
  const fields = {...there, ...entered}
  const changes = changedFields<Fields>(there, fields)
  const {settle, ...saving} = useSaving(place, unsent, fields, adding)
  const name = changes && keptAs?.(fields).trim()
  useEffect(() => unsent.keep(() => (name ? fields : undefined), name), [entered, settled, name])

  return {
    fields,
    change: more =>
      setEntered(before => ({
        ...before,
        ...(typeof more === 'function' ? more({...there, ...before}) : more),
      })),
    changes,
    hasChanges: changes !== undefined,
    beginnings: keptAs && {unsent: unsentForms, place, present: unsent},
    ...saving,
    settle: next => {
      settle()
      setSettled({over: opened, fields: next ?? fields})
      setEntered({})
    },
  }
}

/** `useForm` for a page whose holder has what is entered. */
export const useHeldForm = (place: FormPlace, hasChanges: boolean): FormFrame => ({
  ...useSaving(place, useInput(place), {}),
  hasChanges,
})
