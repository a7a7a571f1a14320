import {useEffect, useReducer, useRef} from 'react'
import {FormEntries, type FormPlace} from '#/components/FormEntries'
import {tellInputIsBack} from '#/components/tellInputIsBack'
import {useIsLeft} from '#/components/useIsLeft'
import {useOwnHolder, usePage} from '#/state/useHolder'

interface Options {
  /** False once the fields hold what is saved, for forms that stay open then. */
  hasChanges?: boolean
  /** Something was entered anew. */
  onBack?: () => void
}

/**
 * Keeps what is typed in the fields within `FormKept`, and enters it anew where it was not saved. `FormScreen` and
 * `FormSheet` do it by themselves; a page without them saves by the answer's `save`.
 */
export function useFormEntries(place: FormPlace, {hasChanges = true, onBack}: Options = {}): FormEntries {
  const [turn, takeTurn] = useReducer((before: number) => before + 1, 0)
  const entries = useOwnHolder(() => new FormEntries(place, takeTurn))
  const isLeft = useIsLeft()
  useEffect(() => {
    if (!isLeft()) entries.noteSeen()
  })
  const page = usePage()
  // A sheet fades away for a moment after its page has gone.
  useEffect(() => page.own(() => entries.close()), [page, entries])
  const isBack = useRef(false)
  useEffect(() => {
    if (turn === 0) return
    if (entries.enterNext() !== undefined) {
      isBack.current = true
      onBack?.()
      return takeTurn()
    }
    if (!isBack.current) return
    isBack.current = false
    tellInputIsBack(entries)
  }, [turn])
  useEffect(() => {
    if (!hasChanges) entries.settle()
  }, [hasChanges])
  return entries
}
