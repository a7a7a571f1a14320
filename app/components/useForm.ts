import {useContext, useEffect, useState} from 'react'
import type {Beginnings} from '#/components/BeginningRows'
import {changedFields} from '#/components/changedFields'
import {Resuming} from '#/components/Resuming'
import {type Adding, type Row, useSaving} from '#/components/useSaving'
import {Unsent} from '#/session/Unsent'
import {sealed} from '#/session/unsentShelf'
import {equalValues} from '#/state/equalValues'
import {usePage} from '#/state/useHolder'

/** The form's name, and the id of its record; for a new one, the id of the record to which it belongs. */
export type FormPlace = readonly [form: string, id: string | undefined]

interface Keeping<Fields> {
  /**
   * For forms that take minutes to fill: the text's name while it waits to be finished; empty where it need not be
   * kept. Other forms keep nothing beyond their page.
   */
  keptAs?: (fields: Fields) => string
}

/** The parts of a form that `FormScreen` and `FormSheet` use. */
export interface FormFrame {
  /** The texts that were begun earlier. */
  readonly beginnings?: Beginnings | undefined
  readonly hasChanges: boolean
  readonly isSaving: boolean
  /** The problems that keep it from being saved: see `useFieldProblem`. */
  readonly obstacles: Set<() => void>
  /** Runs `save` once for a double tap, and after an earlier save of the same record that is still under way. */
  readonly save: (save: () => Promise<unknown>) => Promise<void>
  /** Called when the user leaves without saving. */
  readonly giveUp: () => void
}

/** A form's fields: the user's input over the record's values. */
export interface Form<Fields extends object, Made extends Row = Row> extends FormFrame {
  readonly fields: Fields
  /** Takes the user's input, or a function of the present fields: a sheet may have been open meanwhile. */
  readonly change: (entered: Partial<Fields> | ((fields: Fields) => Partial<Fields>)) => void
  /** The fields that differ from the record, texts without outer spaces; undefined when none does. */
  readonly changes: Partial<Fields> | undefined
  /** Adds the record, unless the user has just said which of the school's records it is. */
  readonly add: <Answer>(add: () => Promise<Answer>) => Promise<Answer | Made>
  /** Whether the user has just said that the school has the record: then the form need not check it again. */
  readonly isAdded: () => boolean
  /** Call it when all is saved and the form stays open: with its present fields, or with those of the next record. */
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
  {keptAs, ...adding}: Keeping<Fields> & (Adding<Fields, Made> | {isNew?: never}) = {},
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

/** `useForm` for a page whose holder has the input. */
export const useHeldForm = (place: FormPlace, hasChanges: boolean): FormFrame => ({
  ...useSaving(place, useInput(place), {}),
  hasChanges,
})
