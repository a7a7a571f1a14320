import {useId, useRef, useState} from 'react'
import type {FormPlace} from '#/components/FormEntries'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {doubleTap} from '#/components/floating/TapShield'
import {saveOnce} from '#/components/saveOnce'
import {useFormEntries} from '#/components/useFormEntries'
import {useIsLeft} from '#/components/useIsLeft'
import {runInTurn} from '#/state/runSingleFlight'

/**
 * What the fields of a form tell it through `FormEdited`, what it keeps of them through `FormKept`, and how it is saved:
 * once for a double tap, and after what is still being saved of the same thing.
 */
export function useFormEdits(place: FormPlace, hasChanges = true) {
  const [isEdited, setIsEdited] = useState(false)
  const [isSaving, setIsSaving] = useState(false)
  const ownId = useId()
  const isLeft = useIsLeft()
  const refusals = useRef(new Map<string, string>())
  /** Nobody has read it by the second tap of a double tap. */
  const toldAt = useRef(0)
  const entries = useFormEntries(place, {hasChanges, onBack: () => setIsEdited(true)})
  const note = (field: string, refusal?: string) => {
    setIsEdited(true)
    if (refusal) refusals.current.set(field, refusal)
    else refusals.current.delete(field)
  }
  /** Where a field has refused something, its user is told once more before what is left of it is saved. */
  const isCertain = () => {
    const [refused] = refusals.current
    refusals.current.clear()
    if (!refused) return Date.now() - toldAt.current > doubleTap
    toldAt.current = Date.now()
    showAppSnackbar(refused.join(': '), 'warning')
    return false
  }
  const save = async (saving: () => Promise<unknown>) => {
    if (isLeft() || !isCertain()) return
    const [tag, id] = place
    await saveOnce('form', ownId, async () => {
      setIsSaving(true)
      try {
        // An earlier change of the same thing may still be on its way, from a form that has been left. One new thing
        // does not wait for another.
        await entries.save(() => runInTurn(tag, id ?? ownId, saving))
      } finally {
        setIsSaving(false)
      }
    })
  }
  return {isEdited, isSaving, note, save, entries}
}
