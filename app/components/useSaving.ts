import {useId, useRef, useState} from 'react'
import {chooseAmongNew} from '#/components/chooseAmongNew'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {saveOnce} from '#/components/saveOnce'
import type {FormPlace} from '#/components/useForm'
import {useIsLeft} from '#/components/useIsLeft'
import {isAnswered, mayBeLost, noteAnswer, sendOrFind} from '#/session/sendOrFind'
import type {UnsentInput} from '#/session/Unsent'
import {translate} from '#/shell/texts/translate'
import {runInTurn} from '#/state/runSingleFlight'
import {usePage} from '#/state/useHolder'

export interface Row {
  readonly id: string
  readonly created_at?: string
}

/** For a form that adds a record: after a lost answer its user sees in the list whether the school has it. */
export interface Adding<Fields, Made extends Row> {
  /** False where the same form changes a record. */
  isNew: boolean
  /** The rows on the page before the record is sent. */
  shown?: readonly Row[] | undefined
  /** Loads the list, or the part of it in which a record with these fields would be. */
  list: (fields: Fields) => Promise<readonly Made[]>
  /** A row's name, then the details that tell it from others: the amount, the day, the class, who recorded it. */
  describe: (row: NoInfer<Made>) => readonly (string | null | undefined)[]
  /** Whether a row has all sent fields. Only records that reach families are recognised so: see `sendOrFind`. */
  isSame?: (row: NoInfer<Made>, fields: Fields) => boolean
}

/** In milliseconds: clocks may differ by that much. */
const wrongClock = 10 * 60_000

/** Saves a form's input once, and adds no record a second time because an answer was lost. */
export function useSaving<Fields extends object, Made extends Row = Row>(
  [tag, id]: FormPlace,
  unsent: Pick<UnsentInput<unknown, unknown>, 'found' | 'send' | 'doubtfulSince' | 'giveUp'>,
  fields: Fields,
  {isNew, shown = [], list = async () => [], describe = () => [], isSame}: Partial<Adding<Fields, Made>> = {},
) {
  const page = usePage()
  const isLeft = useIsLeft()
  const ownId = useId()
  const [isSaving, setIsSaving] = useState(false)
  const [obstacles] = useState(() => new Set<() => void>())
  const isSettled = useRef(false)
  /**
   * The fields of the first try, also from before the program ended: its user may have chosen another day or class
   * since. Undefined where only the lost answer was remembered.
   */
  const tried = useRef(unsent.found === undefined ? undefined : fields)
  /** The ids of rows that were there before, or that the user has said are others. */
  const known = useRef<ReadonlySet<string>>(new Set())
  const recognized = useRef<Made>(undefined)
  /** The user picked `recognized` from the list, so it may differ from what the form holds. */
  const isChosen = useRef(false)
  const isMadeByAdd = useRef(false)

  const findSame = (rows: readonly Made[], since: number) =>
    rows.find(row => isSame?.(row, fields) && mayBeLost(row, since))

  /** Whether the record is to be saved: where an earlier try may have added it, its user decides. */
  const isStillWanted = async () => {
    recognized.current = undefined
    isChosen.current = false
    const {doubtfulSince} = unsent
    if (doubtfulSince === undefined) {
      tried.current = fields
      known.current = new Set(shown.map(({id}) => id))
      return true
    }
    const isOld = ({created_at}: Made) => !!created_at && Date.parse(created_at) < doubtfulSince - wrongClock
    for (;;) {
      const listed = await list(tried.current ?? fields)
      const rows = listed.filter(row => !known.current.has(row.id) && !isAnswered(row) && !isOld(row))
      recognized.current = findSame(rows, doubtfulSince)
      if (recognized.current || rows.length === 0) return true
      // The input is kept; the question comes when its user opens the form again.
      if (isLeft()) return false
      const answer = await chooseAmongNew(page, rows, describe)
      if (answer !== 'none') {
        recognized.current = answer
        isChosen.current = answer !== undefined
        return isChosen.current
      }
      // The earlier try may have arrived while the question stood open: the list is looked at once more.
      known.current = new Set([...known.current, ...rows.map(({id}) => id)])
    }
  }

  /** Runs `saving` once for a double tap, and after an earlier save of the same record that is still under way. */
  const save = async (saving: () => Promise<unknown>) => {
    if (isLeft()) return
    const [leadToObstacle] = obstacles
    if (leadToObstacle) return leadToObstacle()
    await saveOnce('form', ownId, async () => {
      isSettled.current = false
      isMadeByAdd.current = false
      setIsSaving(true)
      try {
        // An earlier change of the same record may still be on its way, from a form that has been left. A new record
        // does not wait for another.
        const saveInTurn = () => runInTurn(tag, isNew ? ownId : (id ?? ownId), saving)
        let isWanted = true
        const saveIfWanted = async () => {
          isWanted = !isNew || (await isStillWanted())
          if (isWanted) await saveInTurn()
        }
        // A page that stays open may have found something missing.
        const isDone = () => isWanted && (isSettled.current || isLeft())
        await unsent.send(saveIfWanted, isDone)
        // The input has been saved, and is no longer kept.
        if (isWanted && isLeft()) unsent.giveUp()
        if (isChosen.current && isDone()) showAppSnackbar(translate('form.among.asSent'), 'warning')
        if (isNew && isDone() && !isMadeByAdd.current) {
          console.error(`The form "${tag}" has to make what is new by form.add, or a lost answer doubles it.`)
        }
      } finally {
        setIsSaving(false)
      }
    })
  }
  return {
    isSaving,
    obstacles,
    save,
    giveUp: () => unsent.giveUp(),
    /** Adds the record, unless it has just been recognised among the school's. */
    add: async <Answer>(add: () => Promise<Answer>): Promise<Answer | Made> => {
      isMadeByAdd.current = true
      const send = async () => {
        if (recognized.current) return recognized.current
        if (!isSame) return noteAnswer(await add())
        const wanted = (row: Made) => isSame(row, fields)
        return sendOrFind<Answer | Made, Made>(add, () => list(fields), wanted)
      }
      // Once the school has answered nothing waits: its writer may end the program while the page still tells of it.
      return unsent.send(send)
    },
    /** Whether the user has just said that the school has the record. */
    isAdded: () => isChosen.current,
    /** Looks whether the school has the text that came back: the program may have ended before the answer came. */
    findEarlier: async () => {
      const {doubtfulSince} = unsent
      if (doubtfulSince === undefined) return undefined
      const found = findSame(await list(fields), doubtfulSince)
      // The text has its answer now: nobody is asked about it when the next one is sent.
      return found && unsent.send(async () => found)
    },
    /** Call it when all is saved and the page stays open. */
    settle: () => {
      isSettled.current = true
    },
  }
}
