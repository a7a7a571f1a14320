import {useContext, useEffect, useRef, useState} from 'react'
import {changedFields} from '#/components/changedFields'
import {LayerKey} from '#/components/floating/FloatingCubit'
import {tellInputIsBack} from '#/components/tellInputIsBack'
import {type Adding, type Row, useSaving} from '#/components/useSaving'
import {Unsent, type UnsentInput} from '#/session/Unsent'
import {sealed} from '#/session/unsentShelf'
import {equalValues} from '#/state/equalValues'
import {usePage} from '#/state/useHolder'

/** Which form it is, and of what: for something new, what that belongs to. */
export type FormPlace = readonly [form: string, id: string | undefined]

interface Options<Fields, Made extends Row> extends Adding<Fields, Made> {
  /** Fields that are not kept, such as passwords. */
  secret?: readonly (keyof Fields)[]
  /** Whether there is anything to give back; any change is, unless told otherwise. */
  isBegun?: (fields: Fields) => boolean
}

/** What a form's frame needs of it. */
export interface FormFrame {
  readonly hasChanges: boolean
  readonly isSaving: boolean
  /** What keeps it from being saved: see `useFieldProblem`. */
  readonly obstacles: Set<() => void>
  /** Runs `save` once for a double tap, and after an earlier save of the same record that is still under way. */
  readonly save: (save: () => Promise<unknown>) => Promise<void>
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

/** Under 'form' earlier versions kept something else, which this one cannot read. */
const unsentForms = new Unsent<FormPlace, object>('fields', 30, sealed)

/** The form that was opened last at each place. */
const shownForms = new Map<string, UnsentInput<FormPlace, object>>()

function openInput(place: FormPlace) {
  // One that has been left fades away for a moment; what it held is saved or given up.
  shownForms.get(String(place))?.close()
  return unsentForms.open(place)
}

/** For what the forms of that name hold something that is not saved, the latest first. */
export const unsavedPlaces = (form: string): readonly (string | undefined)[] =>
  unsentForms
    .list()
    .filter(({place}) => place[0] === form)
    .map(({place}) => place[1] ?? undefined)

/** A form's place on the shelf of unsent input. */
function useInput(place: FormPlace) {
  const page = usePage()
  const isInSheet = useContext(LayerKey) !== undefined
  const [unsent] = useState(() => openInput(place))
  useEffect(() => {
    shownForms.set(String(place), unsent)
    if (unsent.found) tellInputIsBack(unsent)
    // A sheet fades away for a moment after its page has gone.
    const disown = page.own(() => unsent.close())
    return () => {
      disown()
      // On a page that is still there, the form has gone because its user lost the right to it, and may get that back.
      unsent.close(!isInSheet)
    }
  }, [unsent, page])
  return unsent
}

/**
 * A form is one record. What is entered is kept until it is saved or given up, also when the program or the session
 * ends: of something new all that stands in the form, of what exists only what was changed.
 */
export function useForm<Fields extends object, Made extends Row = Row>(
  place: FormPlace,
  opened: Fields,
  {secret = [], isBegun = () => true, ...adding}: Options<Fields, Made> = {},
): Form<Fields, Made> {
  const {isNew} = adding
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
  useEffect(() => {
    const names = (of: object = {}) =>
      (Object.keys(of) as (keyof Fields)[]).filter(name => !secret.includes(name))
    const kept = () => Object.fromEntries(names(isNew ? fields : changes).map(name => [name, fields[name]]))
    unsent.keep(() => (names(changes).length > 0 && isBegun(fields) ? kept() : undefined))
  }, [entered, settled, changes === undefined])

  return {
    fields,
    change: more =>
      setEntered(before => ({
        ...before,
        ...(typeof more === 'function' ? more({...there, ...before}) : more),
      })),
    changes,
    hasChanges: changes !== undefined,
    ...saving,
    settle: next => {
      settle()
      setSettled({over: opened, fields: next ?? fields})
      setEntered({})
    },
  }
}

/**
 * `useForm` for a page whose holder has what is entered: `entered` is what it has changed and not saved, if anything,
 * and `restore` gives it back.
 */
export function useHeldForm<Entered extends object>(
  place: FormPlace,
  entered: Entered | undefined,
  restore: (entered: Entered) => void,
): FormFrame {
  const unsent = useInput(place)
  const saving = useSaving(place, unsent, {})
  useEffect(() => {
    if (unsent.found) restore(unsent.found as Entered)
  }, [unsent])
  const isBack = useRef(!unsent.found)
  useEffect(() => {
    // What was found is not given up before it is back.
    if (entered) isBack.current = true
    if (isBack.current) unsent.keep(() => entered)
  })
  return {...saving, hasChanges: entered !== undefined}
}
